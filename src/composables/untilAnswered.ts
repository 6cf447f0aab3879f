import type { Reply } from '@contract/call'
import { lineIsBack } from '@/kit'
import { isLost } from '@/utils/core/fun'

/** Asks for what a form can't do without, such as its choices, and again whenever a lost line is back. */
export async function untilAnswered<Data>(ask: () => Promise<Reply<Data>>): Promise<Reply<Data>> {
  const reply = await ask()
  if (!isLost(reply))
    return reply
  await lineIsBack()
  return untilAnswered(ask)
}
