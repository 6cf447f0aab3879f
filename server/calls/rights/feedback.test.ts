/*
 * States who may read and answer feedback, and who may like or report things. Reading is for
 * everybody, while whatever writes needs a user. The feedback and the comment on it are both the
 * author's.
 */
import { addComment } from '../../data/comments'
import { addFeedback } from '../../data/feedback'
import { everybody, testRights, users } from '../../testing/rights/frame'
import { authorId, thing } from '../../testing/rights/things'

const said = thing(async (db, { author }) => addFeedback(db, author, { group: '其他', content: '好' }))
/**
 * Awaits the feedback it is about, so needing the comment brings the feedback along.
 */
const comment = thing(async (db, { author }) => (await addComment(db, author, { about: 'feedback', id: await said() }, { content: '是', images: [], mentions: [] }))!)

// Any user may report, whoever owns the thing. The report on a post sends a plain 1 as pid, since
// no post is made here.
testRights({
  'feedback/Log getData': { who: everybody, fields: { feedback_id: said } },
  'feedback/Comment getList': { who: everybody, needs: [comment], fields: { feedback_id: said } },
  'feedback/Comment addComment': { who: users, fields: { model: { feedback_id: said, pid: '', group: 'feedback', content: '好', images: [] } } },
  'feedback/Like like': { who: users, fields: { pid: said, group: 'feedback', type: 1 } },
  'feedback/Report addData': { who: users, fields: { model: { pid: said, group: 'feedback', report_text: '其他', note: '', images: [] } } },
  'square/Report addData': { who: users, fields: { model: { pid: 1, group: 'square', report_text: '其他', note: '', images: [] } } },
  'user/Examine addLog': { who: users, fields: { pid: authorId, mode: 'user', name: '其他', note: '', images: [] } },
})
