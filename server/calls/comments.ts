import type { commentFields } from '@contract/commentFields'
import type { z } from 'zod'
import type { Subject } from '../data/commentSubjects'
import type { Database } from '../data/database'
import type { Caller, Context } from './handler'
import { addComment, changeComment, listComments, ownComments, removeComment, subjectOfComment } from '../data/comments'
import { once } from '../data/once'
import { isOwnPicture } from '../services/bucket'
import { ok, refuse, signedIn } from './handler'
import { isTooFast, tooFast } from './pace'

export const commentGone = refuse('评论已被删除')

/** What is said about a thing; where that is closed to the reader, what he has said there himself: he may take it back. */
export async function commentsFor({ db, me }: Context, subject: Subject, isOpen: boolean, page?: number) {
  if (isOpen)
    return ok(await listComments(db, me?.id, subject, page))
  return ok(me ? await ownComments(db, me.id, subject, page) : [])
}

type Written = z.output<z.ZodObject<typeof commentFields>> & { group: string }

/** Stores what somebody says about a thing; whether he may is for its call to ask first. */
export async function saySomething({ db, me, settings }: Context & { me: Caller }, subject: Subject, { group, pid, answer_id, content, images, link_user }: Written, key?: string) {
  if (!images.every(image => isOwnPicture(settings, image)))
    return refuse('请重新上传图片')
  if (!content && !images.length)
    return refuse('请填写内容')
  if (await isTooFast({ db, me }, 'comment'))
    return tooFast
  const parent = group === 'comment' ? { parentId: pid, answerId: answer_id } : {}
  const comment = { content, images, mentions: link_user, ...parent }
  const add = (tx: Database) => addComment(tx, me.id, subject, comment)
  const id = await once(db, { userId: me.id, kind: 'comment', key, content: { ...comment, subject } }, add, async (tx, first) =>
    // The same below another thing is another comment.
    await changeComment(tx, me.id, first, subject, comment) ?? add(tx))
  // The first one's answer may have been lost, and its writer has taken it back since.
  return id && await subjectOfComment(db, id) ? ok(id, '评论成功') : commentGone
}

export const takeBack = signedIn(async ({ db, me }, { id }: { id: number }) => {
  const removed = await removeComment(db, me.id, id)
  return removed ? ok(removed, '删除成功') : refuse('只能删除自己的评论')
})
