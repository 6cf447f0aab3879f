/*
 * Checks what users send when they give feedback, comment on it, like it or report something, and
 * types the answers. Likes and reports carry a `pid` beside a `group` that tells which kind of
 * record it belongs to. Feedback, comments and reports share one limit on pictures.
 */
import type { Feedback, FeedbackComment } from '../records/feedback'
import { z } from 'zod'
import { call, id, page, search, sendKey } from '../call'

const pictures = z.array(z.string().max(1000)).max(9, '最多上传9张图片')
/**
 * An empty text passes, but the key itself must be sent.
 */
const contact = z.string().max(100)

/**
 * A plain object of schemas rather than a `z.object`, so that single fields can go into another
 * shape under another name: `report` takes `name` as its `report_text`.
 */
export const reportFields = { name: z.string().max(50), note: z.string().max(200), images: pictures }

/** A report of anything but a user, who has a call of his own. */
export const report = z.object({ pid: id, group: z.enum(['square', 'user', 'feedback']), report_text: reportFields.name, note: reportFields.note, images: pictures })

export interface Reason { name: string }

export const feedbackCalls = {
  'feedback/Group getList': call({}).answers<Reason[]>(),
  'feedback/Log addData': call({
    model: z.object({ group: z.string().max(50), content: z.string().min(1, '请填写反馈描述').max(1000), images: pictures, wechat: contact, phone: contact, qq: contact }),
    key: sendKey,
  }).answers<number>(),
  /** All of them, or the accepted ones. */
  'feedback/Log getAllList': call({ page, search, type: z.enum(['all', 'yes']) }).answers<Feedback[]>(),
  'feedback/Log getMyList': call({ page, search, type: z.enum(['all', 'yes']).optional() }).answers<Feedback[]>(),
  'feedback/Log getData': call({ feedback_id: id }).answers<Feedback>(),

  'feedback/Comment getList': call({ page, feedback_id: id }).answers<FeedbackComment[]>(),
  /** `pid` counts for answers to a comment alone. */
  'feedback/Comment addComment': call({
    model: z.object({ feedback_id: id, pid: z.union([z.literal(''), id]), group: z.enum(['feedback', 'comment']), content: z.string().trim().min(1, '请填写内容').max(990), images: pictures }),
    key: sendKey,
  }).answers<number>(),
  'feedback/Like like': call({ pid: id, group: z.enum(['feedback', 'comment']), type: z.literal(1) }).answers<boolean>(),

  'feedback/Report getConfig': call({}).answers<Reason[]>(),
  'feedback/Report addData': call({ model: report }).answers<boolean>(),
}
