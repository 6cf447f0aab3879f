import type { Outcome } from '../outcome'
import { standIn } from '../dialogs/standIn'
import { outcome } from '../outcome'
import { storage } from '../storage'
import { system } from '../system'

/** What each provider hands over for the server to check. */
interface Proofs {
  wechat: { code: string }
  apple: Record<string, unknown>
}

export interface AccountProvider<Proof> {
  /** Whether this phone can ask the provider at all. */
  available: () => boolean
  signIn: () => Promise<Outcome<Proof>>
}

/** Stands for one person at the providers' side: the same phone signs in to the same account again. */
function localPerson(): string {
  const known = storage.get('localPerson')
  if (known)
    return known
  const person = Array.from(crypto.getRandomValues(new Uint8Array(16)), byte => byte.toString(16).padStart(2, '0')).join('')
  storage.set('localPerson', person)
  return person
}

async function askLocally<Proof>(title: string, proof: () => Proof): Promise<Outcome<Proof>> {
  const answer = await standIn({ title, agree: '同意并登录', refuse: '拒绝授权' })
  return answer.ok ? outcome.done(proof()) : answer
}

const providers: { [Name in keyof Proofs]: AccountProvider<Proofs[Name]> } = {
  wechat: {
    available: () => true,
    signIn: () => askLocally('微信登录', () => ({ code: `local-${localPerson()}` })),
  },
  apple: {
    available: () => system.platform === 'ios',
    signIn: () => askLocally('Apple 登录', () => ({ openId: `local-${localPerson()}`, fullName: {}, email: '' })),
  },
}

export const accounts = {
  has: (name: keyof Proofs) => providers[name].available(),
  wechat: () => providers.wechat.signIn(),
  apple: () => providers.apple.signIn(),
}

/** Puts a real provider in place of the local one. */
export function plugAccount<Name extends keyof Proofs>(name: Name, provider: AccountProvider<Proofs[Name]>) {
  Object.assign(providers, { [name]: provider })
}
