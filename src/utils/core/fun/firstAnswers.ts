import type { OverMark, Reply } from '@contract/call'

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

declare global {
  interface Window {
    /** The document of a plan's page asks for the plan before any code of the app is there. */
    earlyPlan?: { id: string, token: string, reply: Promise<Reply<unknown> & OverMark | undefined> }
  }
}

/** The plan that is on its way already, for the first call that asks for just that. */
export function planOnItsWay(name: string, { plan_id, mini }: Record<string, unknown>, token: string): Window['earlyPlan'] {
  const early = window.earlyPlan
  if (!early || name !== 'plan/Plan getData')
    return undefined
  delete window.earlyPlan
  return !mini && early.id === String(plan_id) && early.token === token ? early : undefined
}
