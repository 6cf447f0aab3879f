import { createStorage } from '../storage'

export type PageQuery = Record<string, unknown>

/** A path may carry its query as text; some stored links join keys with "&&". */
export function splitPath(fullPath: string): { route: string, query: Record<string, string> } {
  const [path = '', search = ''] = fullPath.split(/\?(.*)/s)
  const query: Record<string, string> = {}
  for (const pair of search.split('&').filter(Boolean)) {
    const [key = '', value = ''] = pair.split(/=(.*)/s)
    query[decode(key)] = decode(value)
  }
  return { route: `/${path.replace(/^\/+|\/+$/g, '')}`, query }
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  }
  catch {
    return text
  }
}

/** What a URL can carry; anything else a page is opened with travels as a record beside it. */
const isPlain = (value: unknown) => ['string', 'number', 'boolean'].includes(typeof value) && String(value).length <= 500

export function joinPath(fullPath: string, query: PageQuery): string {
  const { route, query: own } = splitPath(fullPath)
  const pairs = Object.entries({ ...own, ...query })
    .filter(([, value]) => isPlain(value))
    .map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(String(value))}`)
  return pairs.length ? `${route}?${pairs.join('&')}` : route
}

export type RecordName = `page-record:${string}`

declare module '../storage/keys' {
  interface Stored {
    [key: RecordName]: PageQuery
  }
}

/** Beside the browser's history: both last as long as the window. */
const records = createStorage(() => sessionStorage)
const mostUnused = 10

/** The oldest ones make room, except those `inUse`. */
function newRecord(inUse: (string | undefined)[]): RecordName {
  const unused = records.keys().filter((name): name is RecordName => name.startsWith('page-record:') && !inUse.includes(name))
  unused.sort().slice(0, -mostUnused).forEach(records.remove)
  return `page-record:${Date.now()}-${Math.random().toString(36).slice(2)}`
}

/**
 * Keeps a JSON copy of the record that a page is opened with: it survives a reload, and two pages
 * never hold the same object. A page that has one already writes over it.
 */
export function keepRecord(query: PageQuery, inUse: (string | undefined)[], own?: RecordName): RecordName | undefined {
  if (Object.values(query).every(isPlain))
    return undefined
  const name = own ?? newRecord(inUse)
  records.set(name, query)
  return name
}

/** Pages read plain keys, or the whole record as URI-encoded JSON under `query`: both are always there. */
export function queryOf(fullPath: string, record?: RecordName): PageQuery {
  const query: PageQuery = { ...splitPath(fullPath).query, ...(record && (records.get(record) || {})) }
  // Few pages ask for the text, and a whole plan takes its time.
  if (!('query' in query))
    Object.defineProperty(query, 'query', { get: () => encodeURIComponent(JSON.stringify(query)) })
  return query
}
