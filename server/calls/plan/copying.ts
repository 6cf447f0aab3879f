import type { StoredPlan } from '../../data/plans/plans'

interface Terms {
  copyGroup: string
  isAuthor: boolean
  follows: boolean
  hasPaid: boolean
}

/** Whether somebody may copy on these terms: 1 yes, 3 never, 4 after following the author, 5 after paying. Who has paid may, whatever the terms are by now. */
export function copyCode({ copyGroup, isAuthor, follows, hasPaid }: Terms): 1 | 3 | 4 | 5 {
  if (isAuthor || hasPaid || copyGroup === 'all')
    return 1
  if (copyGroup === 'follow')
    return follows ? 1 : 4
  return copyGroup === 'pay' ? 5 : 3
}

/** What a payment buys: the original, where it is sold, since nobody sells on what is another's. */
export const soldPlan = ({ plan, marks, original }: StoredPlan) => original?.copyGroup === 'pay' ? original : { ...plan, marks }

/** A copy is copied on its own terms, which don't hold for those who write it, and on those of its original, unless its owner does it. What somebody has paid for stays his to copy. */
export function copyCodeOf({ plan, author, original, marks, isMember }: StoredPlan, me: number | undefined): 1 | 3 | 4 | 5 {
  if (marks.includes('paid'))
    return 1
  const isOriginalPaid = original?.marks.includes('paid') ?? false
  const isOriginalAuthor = original?.userId === me
  // What is sold of a copy is its original.
  const hasPaid = plan.copyGroup === 'pay' && (isOriginalPaid || isOriginalAuthor)
  const own = copyCode({ copyGroup: plan.copyGroup, isAuthor: isMember, follows: author.is_follow, hasPaid })
  if (own === 3 || own === 4 || plan.userId === me || !original)
    return own
  // Nobody pays for what he may not copy then.
  const others = copyCode({ copyGroup: original.copyGroup, isAuthor: isOriginalAuthor, follows: original.isFollowed, hasPaid: isOriginalPaid })
  // What its author has closed is for sale to nobody.
  return others === 1 ? own : others === 5 && !original.isOpen ? 3 : others
}
