import { bigStorage, storage } from '@/kit'

declare module '@/kit/storage/keys' {
  interface Stored {
    /** What `atHand` holds, the latest first. */
    atHand: string[]
  }
  interface BigStored {
    [name: `atHand:${string}`]: unknown
  }
}

/** Names a plan with its days. */
export const wholePlan = (id: number | string) => `plan ${id}`

const MOST = 20
/** In ms. Phones often don't notice that a line is dead, and a call goes on there for more than a minute. */
const PATIENCE = 3000

/** A traveller's plans as the server told them last, for where there is no line. They leave the phone with their reader. */
export const atHand = {
  async keep(name: string, value: unknown): Promise<void> {
    if (!storage.get('token'))
      return
    const names = [name, ...(storage.get('atHand') || []).filter(known => known !== name)]
    names.splice(MOST).forEach(old => void bigStorage.remove(`atHand:${old}`))
    storage.set('atHand', names)
    // A full phone has its room for what somebody writes.
    if (!await bigStorage.set(`atHand:${name}`, value))
      await bigStorage.remove(`atHand:${name}`)
  },
  async find(name: string): Promise<unknown> {
    return storage.get('token') ? await bigStorage.get(`atHand:${name}`) || undefined : undefined
  },
  /** Shows what is at hand when the answer is long in coming. */
  async meanwhile<Answer>(answer: Promise<Answer>, show: () => unknown): Promise<Answer> {
    const timer = setTimeout(show, PATIENCE)
    return answer.finally(() => clearTimeout(timer))
  },
  drop: (name: string) => void bigStorage.remove(`atHand:${name}`),
  clear() {
    for (const name of storage.get('atHand') || [])
      atHand.drop(name)
    storage.remove('atHand')
  },
}
