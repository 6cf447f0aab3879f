/*
 * Gives testRights calls on templates, payment, the poster and the author's two tasks. Both tasks
 * come from addTask and differ in kind: the wish is asked for through ai/Journey, the places
 * through the tools calls.
 */
import { addTask } from '../../data/plans/tasks'
import { author, everybody, testRights } from '../../testing/rights/frame'
import { plan, thing } from '../../testing/rights/things'

/**
 * The table needs the task's id alone, so the rest of what addTask returns is dropped.
 */
const trip = thing(async (db, { author }) => (await addTask(db, { userId: author, kind: 'wish', content: '去杭州' })).id)
const note = thing(async (db, { author }) => (await addTask(db, { userId: author, kind: 'places', content: '断桥' })).id)

testRights({
  'common.template': { who: [], fields: { shop_id: 1 } },
  'common.richText': { who: everybody, fields: { id: 1 } },
  'Pay/WxPay miniPayOrder': { who: [], fields: { order_id: 1 } },
  // It shows what everybody reads without an account.
  'share/Poster getPoster': { who: everybody, closed: [], apart: ['blocked'], fields: { group: 'plan', id: plan } },

  'ai/Journey getLogInfo': { who: author, fields: { id: trip } },
  'tools/Xiaohongshu getInfo': { who: author, fields: { id: note } },
  'tools/Xiaohongshu removeData': { who: author, fields: { id: note } },
})
