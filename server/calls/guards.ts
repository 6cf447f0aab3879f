import type { Database } from '../data/database'
import type { PlanRight } from '../data/plans/rights'
import type { PostRight } from '../data/posts/rights'
import type { Context } from './handler'
import { subjectOfComment } from '../data/comments'
import { planOfBill } from '../data/plans/bills'
import { planOfTransfer } from '../data/plans/billTransfers'
import { allowed } from '../data/plans/rights'
import { postAllowed } from '../data/posts/rights'

/** Makes the guard of one kind of thing: who lacks the right to it gets the refusal, and the handler never runs. */
function guard<Named, Right>(has: (context: Context, fields: Named, right: Right) => Promise<boolean>) {
  return <Asking extends Context, Fields extends Named, Refusal, Result>(right: Right, refusal: Refusal, handler: (context: Asking, fields: Fields) => Result) =>
    async (context: Asking, fields: Fields): Promise<Refusal | Awaited<Result>> => await has(context, fields, right) ? await handler(context, fields) : refusal
}

type NamesPlan = { plan_id: number } | { id: number } | { model: { plan_id: number } }

function planOf(fields: NamesPlan): number {
  if ('model' in fields)
    return fields.model.plan_id
  return 'plan_id' in fields ? fields.plan_id : fields.id
}

/**
 * For what names a plan by `plan_id`, its own or its model's, or by `id` alone. Within `signedIn` where only users can have the right.
 * A handler whose own query holds the right, such as a save, needs no look beforehand and goes without.
 */
export const onPlan = guard(({ db, me }, fields: NamesPlan, right: PlanRight) => allowed(db, planOf(fields), right(me?.id)))

/** For what belongs to a plan and is named by an id of its own: the right is one to that plan. */
function onPartOfPlan<Named>(planOfPart: (db: Database, fields: Named) => Promise<number | undefined>) {
  return guard(async ({ db, me }, fields: Named, right: PlanRight) => {
    const planId = await planOfPart(db, fields)
    return planId !== undefined && allowed(db, planId, right(me?.id))
  })
}

export const onPlanComment = onPartOfPlan(async (db, { pid }: { pid: number }) => {
  const subject = await subjectOfComment(db, pid)
  return subject?.about === 'plan' ? subject.id : undefined
})
export const onBill = onPartOfPlan((db, { id }: { id: number }) => planOfBill(db, id))
export const onTransfer = onPartOfPlan((db, { id }: { id: number }) => planOfTransfer(db, id))

/** For what names a post by `square_id`, its own or its comment's. */
export const onPost = guard(({ db, me }, fields: { square_id: number } | { model: { square_id: number } }, right: PostRight) =>
  postAllowed(db, 'model' in fields ? fields.model.square_id : fields.square_id, right(me?.id)))
