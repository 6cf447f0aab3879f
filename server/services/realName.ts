import type { Settings } from '../settings'
import { ask } from './health'

/** Whether a service confirms that this person has this identity card; nothing where there is none, or no answer. */
export async function confirmName({ realNameUrl, realNameKey }: Settings, name: string, idCard: string): Promise<boolean | undefined> {
  if (!realNameUrl)
    return undefined
  const answer = await ask('Real names (REAL_NAME_URL)', realNameUrl, {
    method: 'POST',
    headers: { 'content-type': 'application/json', 'authorization': `Bearer ${realNameKey}` },
    body: JSON.stringify({ name, idCard }),
  }, reply => reply.json() as Promise<{ passed?: boolean }>)
  return answer && answer.passed === true
}
