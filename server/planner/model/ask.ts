import type { z } from 'zod'
import type { Settings } from '../../settings'

export type ModelSettings = Pick<Settings, 'aiUrl' | 'aiKey' | 'aiModel'>

export const hasModel = ({ aiUrl, aiModel }: ModelSettings) => Boolean(aiUrl && aiModel)

const LONGEST = 180_000

/** Asks a server that speaks the common chat-completions form, and takes nothing but an answer of the given shape. */
export async function ask<Shape extends z.ZodType>({ aiUrl, aiKey, aiModel }: ModelSettings, task: string, text: string, shape: Shape): Promise<z.output<Shape>> {
  const address = `${aiUrl.replace(/\/+$/, '').replace(/\/chat\/completions$/, '')}/chat/completions`
  const reply = await fetch(address, {
    method: 'POST',
    headers: { 'content-type': 'application/json', ...aiKey && { authorization: `Bearer ${aiKey}` } },
    body: JSON.stringify({ model: aiModel, messages: [{ role: 'system', content: task }, { role: 'user', content: text }], temperature: 0.6 }),
    signal: AbortSignal.timeout(LONGEST),
  })
  if (!reply.ok)
    throw new Error(`The language model answered ${reply.status}`)
  const { choices } = await reply.json() as { choices?: { message?: { content?: string } }[] }
  return shape.parse(jsonIn(choices?.[0]?.message?.content ?? ''))
}

/** Models like to wrap their answer in remarks and fences. */
function jsonIn(answer: string): unknown {
  return JSON.parse(answer.slice(answer.indexOf('{'), answer.lastIndexOf('}') + 1))
}
