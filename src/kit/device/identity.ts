import type { Outcome } from '../outcome'
import { outcome } from '../outcome'

/** Whether the phone has any network at all. */
export const isOnline = () => navigator.onLine !== false

/** Model and operating system, as far as the browser tells them. */
export function phoneModel({ userAgent }: Pick<Navigator, 'userAgent'> = navigator): { model: string, system: string } {
  const [, inner = ''] = /\(([^)]*)\)/.exec(userAgent) ?? []
  const parts = inner.split(';').map(part => part.trim())
  const apple = /(?:iPhone )?OS (\d+(?:_\d+)*) like Mac/.exec(inner)
  if (apple)
    return { model: parts[0] ?? '', system: `iOS ${apple[1]!.replaceAll('_', '.')}` }
  const android = parts.findIndex(part => part.startsWith('Android'))
  if (android >= 0)
    return { model: parts[android + 1]?.replace(/ Build.*/, '') ?? '', system: parts[android]! }
  return { model: '', system: parts.at(-1) ?? '' }
}

export interface PushService {
  /** The id under which the service reaches this phone. */
  clientId: () => Promise<Outcome<string>>
}

/** A browser alone has no push service. */
let service: PushService = { clientId: async () => outcome.failed('no push service') }

export const pushService = { clientId: () => service.clientId() }

export function plugPush(provider: PushService) {
  service = provider
}
