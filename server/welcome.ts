import type { Settings } from './settings'
import { networkInterfaces } from 'node:os'
import { toString as drawCode } from 'qrcode'
import { addressesOf, ownAddress } from './addresses'

/** What the terminal says once the server is ready: how to get in, from here and from a phone. `isWatched`: somebody reads it, and it is no log. */
export async function welcome(settings: Settings, isWatched: boolean, networks = networkInterfaces()): Promise<string> {
  const { site, readyPassword, smsUrl, isOpen } = settings
  const lines = [`Lumatra is ready: ${ownAddress(settings)}`]
  if (!isOpen)
    return `${[...lines, ...isWatched ? ['On your phone: HOST=0.0.0.0 npm start'] : []].join('\n')}\n`

  const [first, ...others] = addressesOf(settings, networks)
  if (first) {
    lines.push(`${site ? 'For everybody' : 'On a phone in the same network'}: ${[first, ...others].join(' or ')}`)
    if (isWatched)
      lines.push(await drawCode(first, { type: 'terminal', small: true }))
  }
  if (!smsUrl)
    lines.push(isWatched ? 'Sign-in codes appear here, as no SMS service is set.' : 'No SMS service is set, and this is no terminal to show sign-in codes in: npm run desk users code <number> makes one.')
  if (!readyPassword)
    lines.push('The ready accounts are closed: set READY_PASSWORD to open them.')
  return `${lines.join('\n')}\n`
}
