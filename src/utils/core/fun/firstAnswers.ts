import type { Reply } from '@contract/call'

type Answers = Record<string, Reply<unknown>>

/** Answers that came with the document, for the first screen's calls. Some hold for readers without an account alone. */
const { everybody, strangers }: { everybody: Answers, strangers: Answers }
  = JSON.parse(document.querySelector('#first-answers')?.textContent || '{"everybody":{},"strangers":{}}')

/** In ms since the document was asked for. */
const freshFor = 10_000

/** The answer to the first call of this name, as long as it is fresh. */
export function firstAnswer(name: string, signedIn: boolean): Reply<unknown> | undefined {
  const answers = signedIn || name in everybody ? everybody : strangers
  const answer = answers[name]
  delete answers[name]
  return performance.now() < freshFor ? answer : undefined
}
