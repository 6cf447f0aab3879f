import type { z } from 'zod'
import type { Settings } from '../../settings'
import { refused, tellHealth } from '../../services/health'

export type ModelSettings = Pick<Settings, 'aiUrl' | 'aiKey' | 'aiModel'>

export const hasModel = ({ aiUrl, aiModel }: ModelSettings) => Boolean(aiUrl && aiModel)

const SERVICE = 'The language model (AI_URL)'

/** In ms: nobody waits longer for an answer. */
const LONGEST = 180_000
/** A failure that comes sooner holds nobody up. */
const SOON = 5000
/** Whoever has had somebody wait for nothing is left alone for so long. */
const REST = 600_000

let restsUntil = 0
let silence = new AbortController()

const isResting = () => Date.now() < restsUntil

/** Whether it is worth waiting for the model where there is another way. */
export const hasReadyModel = (settings: ModelSettings) => hasModel(settings) && !isResting()

/** Nobody else goes on waiting either, but for those who knew of the silence and have no other way. */
function leaveAlone() {
  restsUntil = Date.now() + REST
  silence.abort()
  silence = new AbortController()
}

/** The model gave no answer at all. */
export class NoAnswer extends Error {}

async function answerTo(task: string, text: string, { aiUrl, aiKey, aiModel }: ModelSettings): Promise<string> {
  const address = `${aiUrl.replace(/\/+$/, '').replace(/\/chat\/completions$/, '')}/chat/completions`
  const began = Date.now()
  try {
    const reply = await fetch(address, {
      method: 'POST',
      headers: { 'content-type': 'application/json', ...aiKey && { authorization: `Bearer ${aiKey}` } },
      body: JSON.stringify({ model: aiModel, messages: [{ role: 'system', content: task }, { role: 'user', content: text }], temperature: 0.6 }),
      signal: AbortSignal.any([AbortSignal.timeout(LONGEST), ...isResting() ? [] : [silence.signal]]),
    })
    const { choices } = await (reply.ok ? reply.json() : refused(reply)) as { choices?: { message?: { content?: string } }[] }
    restsUntil = 0
    tellHealth(SERVICE)
    return choices?.[0]?.message?.content ?? ''
  }
  catch (error) {
    if (Date.now() - began > SOON)
      leaveAlone()
    tellHealth(SERVICE, error as Error)
    throw new NoAnswer()
  }
}

/** Asks a server that speaks the common chat-completions form, and takes nothing but an answer of the given shape. */
export async function ask<Shape extends z.ZodType>(settings: ModelSettings, task: string, text: string, shape: Shape): Promise<z.output<Shape>> {
  return shape.parse(jsonIn(await answerTo(task, text, settings)))
}

/** Models like to wrap their answer in remarks and fences. */
function jsonIn(answer: string): unknown {
  return JSON.parse(answer.slice(answer.indexOf('{'), answer.lastIndexOf('}') + 1))
}
