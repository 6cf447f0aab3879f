import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { Buffer } from 'node:buffer'
import { randomUUID } from 'node:crypto'
import { LONG } from './longBodies'

/** Texts above about 64,000 letters leave the engine's quick memory and take ten times their share to make. */
const LARGE = 60_000
/** More parts than this cost more than they save; no plan has so many days. */
const MOST = 1000
/** Several times as many values as the largest plan has. Texts cost little, but each value has to be made and checked. */
const MOST_VALUES = 250_000
/** Far more than any record nests. Endless lists in lists would keep whatever walks through them busy for seconds. */
const DEEPEST = 64

const [quote, backslash, comma, openList, closeList, openObject, closeObject] = Array.from('"\\,[]{}', sign => sign.charCodeAt(0))
const mark = randomUUID()

interface Part { start: number, end: number }

class TooDeep extends Error {
  readonly statusCode = 400
}

class TooMany extends Error {
  readonly statusCode = 413
}

/** Where the objects stand that are the entries of the outermost lists, such as the days of a plan. Refuses what nests too deeply or holds too much. */
function findEntries(json: Buffer): Part[] {
  const entries: Part[] = []
  let depth = 0
  /** The depth inside of the outermost list; 0 outside of any. */
  let list = 0
  let start = 0
  let values = 0
  for (let i = 0; i < json.length; i++) {
    const sign = json[i]
    if (sign === quote) {
      while (++i < json.length && json[i] !== quote) {
        if (json[i] === backslash)
          i++
      }
    }
    else if (sign === comma) {
      values++
    }
    else if (sign === openObject || sign === openList) {
      values++
      if (depth === list)
        start = i
      if (++depth > DEEPEST)
        throw new TooDeep()
      if (!list && sign === openList)
        list = depth
    }
    else if (sign === closeObject || sign === closeList) {
      if (depth === list)
        list = 0
      depth--
      if (list && depth === list && sign === closeObject && entries.length <= MOST)
        entries.push({ start, end: i + 1 })
    }
    if (values > MOST_VALUES)
      throw new TooMany()
  }
  return entries
}

/** Reads a long text entry by entry, each of which a mark stands for in the text around them. */
export function parseInParts(json: Buffer, parse: (text: string) => unknown, entries = findEntries(json)): unknown {
  if (entries.length > MOST)
    return parse(json.toString())

  const values = new Map<unknown, unknown>()
  let around = ''
  let read = 0
  for (const { start, end } of entries) {
    const entry = `${mark}${values.size}`
    values.set(entry, parse(json.toString('utf8', start, end)))
    around += `${json.toString('utf8', read, start)}"${entry}"`
    read = end
  }

  function complete(value: unknown): unknown {
    if (Array.isArray(value))
      return value.map(entry => values.get(entry) ?? entry)
    if (value && typeof value === 'object')
      return Object.fromEntries(Object.entries(value).map(([key, inner]) => [key, complete(inner)]))
    return value
  }
  return complete(parse(around + json.toString('utf8', read)))
}

/**
 * Reads the bodies of requests as the server does by itself, but large ones in a fraction of the time. Those that keep it
 * busy wait for their turn: in place of their content comes a function that reads it.
 */
export function readJsonBodies(app: FastifyInstance): void {
  const readText = app.getDefaultJsonParser('error', 'error')

  function read(request: FastifyRequest, body: Buffer): unknown {
    function parse(text: string) {
      let parsed: unknown
      readText(request, text, (error, value) => {
        if (error)
          throw error
        parsed = value
      })
      return parsed
    }
    const entries = findEntries(body)
    return body.length < LARGE ? parse(body.toString()) : parseInParts(body, parse, entries)
  }

  app.removeContentTypeParser('application/json')
  app.addContentTypeParser('application/json', { parseAs: 'buffer' }, async (request: FastifyRequest, body: Buffer) => body.length > LONG ? () => read(request, body) : read(request, body))
}
