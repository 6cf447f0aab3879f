import { addComment } from '../../data/comments'
import { author, everybody, testRights, users } from './frame'
import { comment, plan, thing } from './things'

const reply = thing(async (db, { author }) => addComment(db, author, await plan(), { content: '又来了', images: [], mentions: [], parentId: await comment() }))

testRights({
  'plan/Discuss getPlanComment': { who: everybody, needs: [comment], fields: { plan_id: plan } },
  'plan/Discuss getCommentAll': { who: users, needs: [reply], fields: { pid: comment } },
  'plan/Discuss addData': { who: users, fields: { model: { plan_id: plan, pid: plan, group: 'plan', content: '好', images: [], link_user: [] } } },
  'plan/Discuss deleteData': { who: author, fields: { id: comment } },
  'plan/Like like': { who: users, fields: { pid: comment, group: 'comment', type: 1 } },
})
