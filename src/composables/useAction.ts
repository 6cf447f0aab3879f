import type { Reply } from '@contract/call'
import { confirm, toast } from '@/kit'
import { useBusy } from './useBusy'

type Question = Parameters<typeof confirm>[0]

interface Options<Given extends unknown[], Data> {
  /** What the user is asked beforehand, if anything. */
  ask?: Question | ((...given: Given) => Question | undefined | Promise<Question | undefined>)
  /** What follows once the server has done it. */
  done?: (data: Data, ...given: Given) => unknown
  /** Said in place of the server's own word; an empty text says nothing. */
  word?: string
}

/**
 * Something that the server does for a tap: asks first, sends once however often it is tapped, shows the
 * server's word and goes on. Answers whether it was done; what was changed elsewhere since (code 6) wasn't.
 */
export function useAction<Given extends unknown[], Data>(send: (...given: Given) => Promise<Reply<Data, 6, unknown>>, { ask, done, word }: Options<Given, Data> = {}) {
  return useBusy(async (...given: Given): Promise<boolean> => {
    const question = typeof ask === 'function' ? await ask(...given) : ask
    if (question && !await confirm(question))
      return false
    const reply = await send(...given)
    const isDone = reply.code === 1
    // Whoever isn't signed in is on the way to the login page.
    const said = isDone ? word ?? reply.msg : reply.code === 401 ? '' : reply.msg || '网络异常，请稍后再试'
    if (said)
      toast(said)
    if (reply.code === 1)
      await done?.(reply.data, ...given)
    return isDone
  })
}
