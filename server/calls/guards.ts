import type { PlanRight } from '../data/plans/rights'
import type { Context } from './handler'
import { allowed } from '../data/plans/rights'

/** Makes the guard of one kind of thing: who lacks the right to it gets the refusal, and the handler never runs. */
function guard<Named, Right>(has: (context: Context, fields: Named, right: Right) => Promise<boolean>) {
  return <Asking extends Context, Fields extends Named, Refusal, Result>(right: Right, refusal: Refusal, handler: (context: Asking, fields: Fields) => Result) =>
    async (context: Asking, fields: Fields): Promise<Refusal | Awaited<Result>> => await has(context, fields, right) ? await handler(context, fields) : refusal
}

/**
 * For what names a plan by `plan_id`, or by `id` alone. Within `signedIn` where only users can have the right.
 * A handler whose own query holds the right, such as a save, needs no look beforehand and goes without.
 */
export const onPlan = guard(({ db, me }, fields: { plan_id: number } | { id: number }, right: PlanRight) =>
  allowed(db, 'plan_id' in fields ? fields.plan_id : fields.id, right(me?.id)))
