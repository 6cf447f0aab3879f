import type { StoredPlan } from '../../data/plans/plans'

interface Terms {
  copyGroup: string
  isAuthor: boolean
  follows: boolean
  hasPaid: boolean
}

/** Whether somebody may copy on these terms: 1 yes, 3 never, 4 after following the author, 5 after paying. */
export function copyCode({ copyGroup, isAuthor, follows, hasPaid }: Terms): 1 | 3 | 4 | 5 {
  if (isAuthor || copyGroup === 'all')
    return 1
  if (copyGroup === 'follow')
    return follows ? 1 : 4
  if (copyGroup === 'pay')
    return hasPaid ? 1 : 5
  return 3
}

/** What a payment buys: the original, where it is sold, since nobody sells on what is another's. */
export const soldPlan = ({ plan, marks, original }: StoredPlan) => original?.copyGroup === 'pay' ? original : { ...plan, marks }

/** A copy is copied on its own terms and on those of its original, unless its owner does it. */
export function copyCodeOf(stored: StoredPlan, me: number | undefined): 1 | 3 | 4 | 5 {
  const { plan, author, original } = stored
  const sold = soldPlan(stored)
  const isAuthor = plan.userId === me
  const hasPaid = sold.userId === me || sold.marks.includes('paid')
  const own = copyCode({ copyGroup: plan.copyGroup, isAuthor, follows: author.is_follow, hasPaid })
  if (own !== 1 || isAuthor || !original)
    return own
  return copyCode({ copyGroup: original.copyGroup, isAuthor: original.userId === me, follows: original.isFollowed, hasPaid })
}
