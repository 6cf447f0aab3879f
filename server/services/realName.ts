import type { Settings } from '../settings'

/** Whether a service confirms that this person has this identity card; nothing where there is none, or no answer. */
export async function confirmName({ realNameUrl, realNameKey }: Settings, name: string, idCard: string): Promise<boolean | undefined> {
  if (!realNameUrl)
    return undefined
  const answer = await fetch(realNameUrl, {
    method: 'POST',
    headers: { 'content-type': 'application/json', 'authorization': `Bearer ${realNameKey}` },
    body: JSON.stringify({ name, idCard }),
    signal: AbortSignal.timeout(10_000),
  }).then(reply => reply.json() as Promise<{ passed?: boolean }>).catch(() => undefined)
  return answer && answer.passed === true
}
