import type { z } from 'zod'
import type { Settings } from '../../settings'
import process from 'node:process'
import { isFailure, refused, tellHealth } from '../../services/health'
import { answerStore } from '../../services/online/answers'

export type ModelSettings = Pick<Settings, 'aiUrl' | 'aiKey' | 'aiModel'>

export const hasModel = ({ aiUrl, aiModel }: ModelSettings) => Boolean(aiUrl && aiModel)

const SERVICE = 'The language model (AI_URL)'

/** In ms: nobody waits longer for an answer. */
const LONGEST = 180_000
/** A failure that comes sooner holds nobody up. */
const SOON = 5000
/** Whoever has had somebody wait for nothing is left alone for so long. */
const REST = 600_000

/** All processes know of a silence, which have the same parent; whoever starts the server anew has perhaps ended it. */
const silenceOf = ({ aiUrl }: ModelSettings) => `silence of ${aiUrl} for ${process.ppid}`
const isSilent = (settings: ModelSettings) => answerStore().recall(silenceOf(settings)).then(Boolean, () => false)
const tellSilence = (settings: ModelSettings, ms: number) => answerStore().keep(silenceOf(settings), true, new Date(Date.now() + ms)).catch(() => {})

/** Whether it is worth waiting for the model where there is another way. */
export const hasReadyModel = async (settings: ModelSettings) => hasModel(settings) && !await isSilent(settings)

/** Those who ask without knowing of a silence: they give up with the first of them. */
const hopeful = new Set<AbortController>()

/** The model gave no answer at all. */
export class NoAnswer extends Error {}

async function answerTo(task: string, text: string, settings: ModelSettings): Promise<string> {
  const { aiUrl, aiKey, aiModel } = settings
  const address = `${aiUrl.replace(/\/+$/, '').replace(/\/chat\/completions$/, '')}/chat/completions`
  const wasSilent = await isSilent(settings)
  const began = Date.now()
  const patience = new AbortController()
  const tooLong = setTimeout(() => patience.abort(new Error('no answer for minutes')), LONGEST)
  if (!wasSilent)
    hopeful.add(patience)
  let isRefused = false
  try {
    const reply = await fetch(address, {
      method: 'POST',
      headers: { 'content-type': 'application/json', ...aiKey && { authorization: `Bearer ${aiKey}` } },
      body: JSON.stringify({ model: aiModel, messages: [{ role: 'system', content: task }, { role: 'user', content: text }], temperature: 0.6 }),
      signal: patience.signal,
    })
    isRefused = !reply.ok && !isFailure(reply.status)
    const { choices } = await (reply.ok ? reply.json() : refused(reply)) as { choices?: { message?: { content?: string } }[] }
    if (wasSilent)
      await tellSilence(settings, 0)
    tellHealth(SERVICE)
    return choices?.[0]?.message?.content ?? ''
  }
  catch (error) {
    tellHealth(SERVICE, error as Error)
    if (!isRefused && Date.now() - began > SOON) {
      await tellSilence(settings, REST)
      hopeful.forEach(other => other.abort())
    }
    throw new NoAnswer()
  }
  finally {
    clearTimeout(tooLong)
    hopeful.delete(patience)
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
