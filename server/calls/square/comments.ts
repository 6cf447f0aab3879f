/*
 * Lists, adds and deletes comments on posts. Listing and adding depend on the caller's right to
 * the post as its guest, and the comment functions shared with other subjects do the rest.
 */
import type { squareCommentCalls } from '@contract/calls/square/comments'
import type { Handlers } from '../handler'
import { listReplies, subjectOfComment } from '../../data/comments'
import { isPostGuest, postAllowed } from '../../data/posts/rights'
import { commentGone, commentsFor, saySomething, takeBack } from '../comments'
import { onPost } from '../guards'
import { ok, refuse, signedIn } from '../handler'

export const squareCommentHandlers: Handlers<typeof squareCommentCalls> = {
  'square/Comment getSquareComment': async (context, { square_id, page }) =>
    commentsFor(context, { about: 'post', id: square_id }, await postAllowed(context.db, square_id, isPostGuest(context.me?.id)), page),
  'square/Comment getCommentAll': async ({ db, me }, { pid }) => {
    const subject = await subjectOfComment(db, pid)
    // `pid` alone doesn't say what a comment is about, so its subject is looked up first. A
    // missing comment, one on something other than a post and one on a closed post all get the
    // same answer.
    return subject?.about === 'post' && await postAllowed(db, subject.id, isPostGuest(me?.id)) ? ok(await listReplies(db, me?.id, pid)) : commentGone
  },

  'square/Comment addData': signedIn(onPost(isPostGuest, refuse('笔记已被删除，或你与作者之间已拉黑'), (context, { model, key }) => saySomething(context, { about: 'post', id: model.square_id }, model, key))),
  'square/Comment deleteData': takeBack,
}
