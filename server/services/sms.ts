import type { Settings } from '../settings'

/** Hands a code to the SMS provider; false when it didn't take it. */
export async function sendSms({ smsUrl, smsKey }: Settings, mobile: string, code: string): Promise<boolean> {
  if (!smsUrl)
    return false
  const reply = await fetch(smsUrl, {
    method: 'POST',
    headers: { 'content-type': 'application/json', 'authorization': `Bearer ${smsKey}` },
    body: JSON.stringify({ mobile, code }),
    signal: AbortSignal.timeout(10_000),
  }).catch(() => undefined)
  return reply?.ok ?? false
}
