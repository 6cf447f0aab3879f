import type { Reply } from '@contract/call'

/** What a call with these fields is answered. */
interface Answer { fields: Record<string, unknown>, reply: Reply<unknown> }
type Answers = Record<string, Answer>

/** Answers that came with the document, for the first screen's calls. Some hold for readers without an account alone. */
const { everybody, strangers }: { everybody: Answers, strangers: Answers }
  = JSON.parse(document.querySelector('#first-answers')?.textContent || '{"everybody":{},"strangers":{}}')

/** In ms since the document was asked for. */
const freshFor = 10_000

/** The answer to the first call of this name, if it asks for just that and in time. */
export function firstAnswer(name: string, fields: Record<string, unknown>, signedIn: boolean): Reply<unknown> | undefined {
  const answers = signedIn || name in everybody ? everybody : strangers
  const answer = answers[name]
  delete answers[name]
  const asksForIt = Object.entries(fields).every(([field, value]) => value === '' || value === answer?.fields[field])
  return asksForIt && performance.now() < freshFor ? answer?.reply : undefined
}
