import type { Settings } from '../settings'
import process from 'node:process'
import { ask, refused } from './health'

/** Without a provider, codes appear before whoever runs the server, as long as somebody sits there: a log never gets one. */
const isWatched = () => Boolean(process.stdout.isTTY)

export const canSendCodes = ({ smsUrl }: Settings) => Boolean(smsUrl) || isWatched()

/** Hands a code to the SMS provider, or shows it in the server's terminal; answers what to tell its user, or nothing when it went nowhere. */
export async function sendCode({ smsUrl, smsKey }: Settings, mobile: string, code: string): Promise<string | undefined> {
  if (!smsUrl) {
    if (!isWatched())
      return undefined
    process.stdout.write(`Code for ${mobile}: ${code}\n`)
    return '验证码已显示在服务器的终端'
  }
  const isSent = await ask('Sign-in codes (SMS_URL)', smsUrl, {
    method: 'POST',
    headers: { 'content-type': 'application/json', 'authorization': `Bearer ${smsKey}` },
    body: JSON.stringify({ mobile, code }),
  }, async reply => reply.ok || refused(reply))
  return isSent ? '验证码已发送' : undefined
}
