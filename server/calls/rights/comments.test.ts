/*
 * States who may read, write, like and delete comments on plans and on posts. Comments and replies
 * are built on each other: a reply first awaits the comment it answers, which belongs to the same
 * plan or post.
 */
import { addComment } from '../../data/comments'
import { author, everybody, testRights, users } from '../../testing/rights/frame'
import { comment, plan, post, thing } from '../../testing/rights/things'

/**
 * Its id is never sent, it only has to be there, so a missing result isn't ruled out here as it is
 * for postComment.
 */
const reply = thing(async (db, { author }) => addComment(db, author, { about: 'plan', id: await plan() }, { content: '又来了', images: [], mentions: [], parentId: await comment() }))
const postComment = thing(async (db, { author }) => (await addComment(db, author, { about: 'post', id: await post() }, { content: '蓝', images: [], mentions: [] }))!)
/**
 * Gives the list of replies under postComment something to show.
 */
const postReply = thing(async (db, { author }) => addComment(db, author, { about: 'post', id: await post() }, { content: '又来了', images: [], mentions: [], parentId: await postComment() }))

// The two kinds differ in one place: replies on a plan are for users, those on a post for
// everybody, signed in or not.
testRights({
  'plan/Discuss getPlanComment': { who: everybody, needs: [comment], fields: { plan_id: plan } },
  'plan/Discuss getCommentAll': { who: users, needs: [reply], fields: { pid: comment } },
  'plan/Discuss addData': { who: users, fields: { model: { plan_id: plan, pid: plan, group: 'plan', content: '好', images: [], link_user: [] } } },
  'plan/Discuss deleteData': { who: author, fields: { id: comment } },
  'plan/Like like': { who: users, fields: { pid: comment, group: 'comment', type: 1 } },

  'square/Comment getSquareComment': { who: everybody, needs: [postComment], fields: { square_id: post } },
  'square/Comment getCommentAll': { who: everybody, needs: [postReply], fields: { pid: postComment } },
  'square/Comment addData': { who: users, fields: { model: { square_id: post, pid: post, group: 'square', content: '好', images: [], link_user: [] } } },
  'square/Comment deleteData': { who: author, fields: { id: postComment } },
})
