import type { VNode } from 'vue'
import type { Outcome } from '../outcome'
import { outcome } from '../outcome'
import { ask } from './questions'

interface StandIn {
  title: string
  agree: string
  refuse: string
  head?: () => VNode
}

/** In place of another company's app: the user chooses how that app would have answered. */
export async function standIn({ title, agree, refuse, head }: StandIn): Promise<Outcome<void>> {
  const choice = await ask({ look: 'menu', title: `${title}（本机模拟）`, head, choices: [agree, refuse], cancelText: '取消' })
  if (choice === 0)
    return outcome.done(undefined)
  return choice === 1 ? outcome.refused(refuse) : outcome.cancelled()
}
