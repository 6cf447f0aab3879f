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

/** A copy is copied on its own terms and on those of its original, unless its owner does it. */
export function copyCodeOf({ plan, author, marks, original }: StoredPlan, me: number | undefined): 1 | 3 | 4 | 5 {
  const isAuthor = plan.userId === me
  const hasPaid = (original?.marks ?? marks).includes('paid')
  const own = copyCode({ copyGroup: plan.copyGroup, isAuthor, follows: author.is_follow, hasPaid })
  if (own !== 1 || isAuthor || !original)
    return own
  return copyCode({ copyGroup: original.copyGroup, isAuthor: original.userId === me, follows: original.isFollowed, hasPaid })
}
