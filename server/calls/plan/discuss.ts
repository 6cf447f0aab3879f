/*
 * Answers the calls for reading, writing, deleting and liking comments below a plan. Each entry
 * wraps a data function in guards that settle sign-in and the right to the plan first. Reading a
 * plan's comments is the exception: the right is passed on as a value, so that somebody kept away
 * can still be given his own words.
 */
import type { planDiscussCalls } from '@contract/calls/plan/discuss'
import type { Handlers } from '../handler'
import { listReplies } from '../../data/comments'
import { likeComment } from '../../data/marks'
import { allowed, isOpenTo, isWelcome } from '../../data/plans/rights'
import { commentGone, commentsFor, saySomething, takeBack } from '../comments'
import { onPlan, onPlanComment } from '../guards'
import { ok, refuse, signedIn } from '../handler'

/**
 * The guards of addData run from the outside in, so a blocked user hears of the block even where
 * the plan is closed to him as well.
 */
export const planDiscussHandlers: Handlers<typeof planDiscussCalls> = {
  'plan/Discuss getPlanComment': async (context, { plan_id, page }) =>
    commentsFor(context, { about: 'plan', id: plan_id }, await allowed(context.db, plan_id, isOpenTo(context.me?.id)), page),
  'plan/Discuss getCommentAll': signedIn(onPlanComment(isOpenTo, commentGone, async ({ db, me }, { pid }) => ok(await listReplies(db, me.id, pid)))),

  'plan/Discuss addData': signedIn(onPlan(isWelcome, refuse('对方或你已拉黑，无法评论'), onPlan(isOpenTo, refuse('该计划未公开'), (context, { model, key }) => saySomething(context, { about: 'plan', id: model.plan_id }, model, key)))),
  'plan/Discuss deleteData': takeBack,

  'plan/Like like': signedIn(onPlanComment(isOpenTo, commentGone, async ({ db, me }, { pid, type }) =>
    await likeComment(db, me.id, pid, type === 1, 'plan') ? ok(type, type ? '点赞成功' : '已取消点赞') : commentGone)),
}
