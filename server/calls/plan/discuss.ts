import type { planDiscussCalls } from '@contract/calls/plan/discuss'
import type { Handlers } from '../handler'
import { addComment, listComments, listReplies, removeComment } from '../../data/comments'
import { likeComment } from '../../data/marks'
import { isWelcome, mayRead } from '../../data/plans/rights'
import { isOwnPicture } from '../../services/bucket'
import { onPlan, onPlanComment } from '../guards'
import { ok, refuse, signedIn } from '../handler'

const gone = refuse('评论已被删除')

export const planDiscussHandlers: Handlers<typeof planDiscussCalls> = {
  'plan/Discuss getPlanComment': onPlan(mayRead, ok([]), async ({ db, me }, { plan_id, page }) => ok(await listComments(db, me?.id, plan_id, page))),
  'plan/Discuss getCommentAll': signedIn(onPlanComment(mayRead, gone, async ({ db, me }, { pid }) => ok(await listReplies(db, me.id, pid)))),

  'plan/Discuss addData': signedIn(onPlan(mayRead, refuse('该计划未公开'), onPlan(isWelcome, refuse('对方或你已拉黑，无法评论'), async ({ db, me, settings }, { model }) => {
    const { plan_id, pid, group, answer_id, link_user, ...comment } = model
    if (!comment.images.every(image => isOwnPicture(settings, image)))
      return refuse('请重新上传图片')
    const parent = group === 'comment' ? { parentId: pid, answerId: answer_id } : {}
    const id = await addComment(db, me.id, plan_id, { ...comment, ...parent, mentions: link_user })
    return id ? ok(id, '评论成功') : gone
  }))),
  'plan/Discuss deleteData': signedIn(async ({ db, me }, { id }) => {
    const removed = await removeComment(db, me.id, id)
    return removed ? ok(removed, '删除成功') : refuse('只能删除自己的评论')
  }),

  'plan/Like like': signedIn(onPlanComment(mayRead, gone, async ({ db, me }, { pid, type }) =>
    await likeComment(db, me.id, pid, type === 1, 'plan') ? ok(type, type ? '点赞成功' : '已取消点赞') : gone)),
}
