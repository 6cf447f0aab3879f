/*
 * Takes in feedback and lets people list, read, comment on, like and report it. Reading passes
 * `me?.id` on and so works signed out, while whatever stores something sits behind `signedIn`.
 * Comments and their likes go through functions that are told they are about feedback. Taking a
 * report and listing the reasons are exported apart from the handlers, so that other calls can use
 * them too.
 */
import type { feedbackCalls, report } from '@contract/calls/feedback'
import type { z } from 'zod'
import type { Caller, Context, Handlers } from './handler'
import { addFeedback, addReport, changeFeedback, feedbackComments, listFeedback, mayAnswerFeedback, ownFeedback, readFeedback } from '../data/feedback'
import { likeComment, likeFeedback } from '../data/marks'
import { once } from '../data/once'
import { isOwnPicture } from '../services/bucket'
import { saySomething } from './comments'
import { ok, ownRows, refuse, signedIn } from './handler'
import { isTooFast, tooFast } from './pace'

/**
 * named('a', 'b') gives [{ name: 'a' }, { name: 'b' }].
 */
const named = (...names: string[]) => names.map(name => ({ name }))
const types = named('功能建议', '使用问题', '内容纠错', '开通城市', '其他')
const reasons = named('广告或垃圾信息', '虚假内容', '色情低俗', '人身攻击', '侵犯权益', '违法违规', '其他')

const gone = refuse('反馈不存在或已被删除')
const foreign = refuse('请重新上传图片')

/**
 * The report as it leaves the schema, with defaults and transforms already applied.
 */
type Report = z.output<typeof report>

/** Stores what somebody reports, for the people behind the app. */
export async function takeReport({ db, me, settings }: Context & { me: Caller }, { pid, group, report_text, note, images }: Report) {
  // `every` holds for an empty list, so a report without pictures passes. A single foreign picture
  // refuses the whole report before anything is stored.
  if (!images.every(image => isOwnPicture(settings, image)))
    return foreign
  await addReport(db, { userId: me.id, group, targetId: pid, reason: report_text, note, images })
  return ok(true, '举报成功')
}

export const giveReasons = () => ok(reasons)

export const feedbackHandlers: Handlers<typeof feedbackCalls> = {
  'feedback/Group getList': () => ok(types),
  'feedback/Log addData': signedIn(async ({ db, me, settings }, { model, key }) => {
    // Pictures are checked before the pace, so the database is asked only about feedback that
    // could be stored.
    if (!model.images.every(image => isOwnPicture(settings, image)))
      return foreign
    if (await isTooFast({ db, me }, 'feedback'))
      return tooFast
    // `once` gets two ways to go: store new feedback, or change the record that `first` names. The
    // same key and content sent again give the first id back.
    const id = await once(db, { userId: me.id, kind: 'feedback', key, content: model }, tx => addFeedback(tx, me.id, model), (tx, first) => changeFeedback(tx, first, model))
    return ok(id, '提交成功，感谢您的反馈')
  }),
  'feedback/Log getAllList': async ({ db, me }, { page, type }) => ok(await listFeedback(db, me?.id, { page, acceptedOnly: type === 'yes' })),
  'feedback/Log getMyList': ownRows(({ db, me }, { page }) => ownFeedback(db, me.id, page)),
  'feedback/Log getData': async ({ db, me }, { feedback_id }) => {
    const found = await readFeedback(db, me?.id, feedback_id)
    return found ? ok(found) : gone
  },

  'feedback/Comment getList': async ({ db, me }, { feedback_id, page }) => ok(await readFeedback(db, me?.id, feedback_id) ? await feedbackComments(db, me?.id, feedback_id, page) : []),
  'feedback/Comment addComment': signedIn(async (context, { model: { feedback_id, group, pid, ...said }, key }) => {
    if (!await mayAnswerFeedback(context.db, context.me.id, feedback_id))
      return gone
    // Without a pid the comment is about the feedback itself, so the group is set to 'feedback'
    // and the pid to 0, whatever group was sent. With pid 12 the sent group stays. Nobody can be
    // linked here, hence the empty link_user.
    return saySomething(context, { about: 'feedback', id: feedback_id }, { ...said, group: pid ? group : 'feedback', pid: pid || 0, link_user: [] }, key)
  }),
  'feedback/Like like': signedIn(async ({ db, me }, { pid, group }) => {
    // Feedback and comments are liked through different functions, and a false result from either
    // is answered as gone.
    const done = group === 'feedback' ? await likeFeedback(db, me.id, pid) : await likeComment(db, me.id, pid, true, 'feedback')
    return done ? ok(true, '感谢您的认同') : gone
  }),

  'feedback/Report getConfig': giveReasons,
  'feedback/Report addData': signedIn((context, { model }) => takeReport(context, model)),
}
