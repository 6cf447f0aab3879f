/*
 * Drives the comment calls of a plan against a test server: who is told, who may read, what is
 * hidden, deleted and counted. The database is made once in beforeAll and shared, so the tests
 * build on one another in order. Comments pile up below one plan, and its show status and block
 * rows carry over unless a test puts them back. Figures are therefore compared with a count taken
 * earlier instead of fixed numbers.
 */
import type { TestServer } from '../../testing'
import { readFileSync } from 'node:fs'
import { eq, sql } from 'drizzle-orm'
import { beforeAll, expect, it } from 'vitest'
import { addMember } from '../../data/plans/members'
import { createPlan } from '../../data/plans/plans'
import { comments } from '../../data/schema/comment'
import { notices } from '../../data/schema/notice'
import { plans } from '../../data/schema/plan'
import { blocks, follows, users } from '../../data/schema/user'
import { freshServer } from '../../testing'

const people = ['author', 'mei', 'an', 'bo', 'outsider'] as const
type Who = typeof people[number]

let server: TestServer
let plan_id: number
const ids = {} as Record<Who, number>

beforeAll(async () => {
  server = await freshServer()
  for (const user of await server.db.insert(users).values(people.map(nickname => ({ nickname }))).returning())
    ids[user.nickname as Who] = user.id
  const followed = (user: Who, ...others: Who[]) => others.map(other => ({ userId: ids[user], toUserId: ids[other] }))
  // Of the three people mei names in the first test, an alone is both followed by mei and a
  // follower of the author. Bo fails the first condition, outsider the second.
  await server.db.insert(follows).values([...followed('mei', 'an', 'author', 'outsider'), ...followed('an', 'author'), ...followed('bo', 'author')])
  plan_id = await createPlan(server.db, ids.author, { name: '湖边', show_status: 'follow' })
})

/**
 * Without below the comment hangs on the plan itself, with it on that comment; answer names a
 * reply within the thread. The call must succeed, and the new comment's id comes back for use as
 * below or answer.
 */
async function say(who: Who, content: string, { below, answer, names = [] }: { below?: number, answer?: number, names?: Who[] } = {}) {
  const model = { plan_id, content, images: [], group: below ? 'comment' as const : 'plan' as const, pid: below ?? plan_id, answer_id: answer, link_user: names.map(name => ids[name]) }
  const reply = await server.as(who).call('plan/Discuss addData', { model })
  expect(reply, content).toMatchObject({ code: 1 })
  return reply.data!
}

/** Whom a deed tells of itself, and why. */
async function told(deed: () => Promise<unknown>) {
  // Clearing the table first leaves just the notices of this deed. The result has one entry a
  // person, so a second notice to somebody would overwrite the first.
  await server.db.delete(notices)
  await deed()
  const rows = await server.db.select().from(notices)
  return Object.fromEntries(rows.map(({ userId, group, title }) => [people.find(name => ids[name] === userId), title || group]))
}

const count = async (who: Who = 'author') => (await server.as(who).call('plan/Plan getData', { plan_id, mini: 1 }) as { data: { discuss_count: number } }).data.discuss_count
const threads = async (who: Who = 'mei') => (await server.as(who).call('plan/Discuss getPlanComment', { plan_id })).data!

it('tells the author, whoever is answered, and the friends named who may read the plan', async () => {
  let top = 0
  let reply = 0
  expect(await told(async () => { top = await say('mei', '几点去？', { names: ['an', 'bo', 'outsider'] }) }))
    .toEqual({ author: '评论了你的计划', an: '在评论中提到了你' })
  // Names are checked anew at each reading: once an blocks mei, even the author, who is no party
  // to the block, no longer sees an named.
  const named = async () => (await threads('author'))[0]!.link_user_list
  expect(await named()).toEqual([{ id: ids.an, nickname: 'an' }])
  await server.db.insert(blocks).values({ userId: ids.an, toUserId: ids.mei })
  expect(await named()).toEqual([])
  await server.db.delete(blocks)
  expect(await told(async () => { reply = await say('author', '六点', { below: top }) })).toEqual({ mei: '回复了你的评论' })
  // Bo answers the author's reply inside mei's thread, so the author is told as the one answered,
  // not as the plan's owner, and mei, who began the thread, hears nothing.
  expect(await told(() => say('bo', '早', { below: top, answer: reply }))).toEqual({ author: '回复了你的评论' })
})

it('what was said is told as long as its reader may know it', async () => {
  const top = await say('mei', '几点去？')
  await told(() => say('author', '六点', { below: top }))
  async function heard() {
    const { data } = await server.as('mei').call('notify/Log getList', {})
    // The unread figure has to leave out the same notices as the list, or it would announce
    // something that can't be found.
    expect((await server.as('mei').call('notify/Log getNotMsg', {})).data).toBe(data!.length)
    return data!.map(({ note }) => note)
  }
  const open = (showStatus: 'self' | 'follow') => server.db.update(plans).set({ showStatus })
  expect(await heard()).toEqual(['六点'])
  await open('self')
  expect(await heard()).toEqual([])
  // The notice comes back, so closing the plan had held it back at reading and not deleted it.
  await open('follow')
  expect(await heard()).toEqual(['六点'])
  await server.db.insert(blocks).values({ userId: ids.mei, toUserId: ids.author })
  expect(await heard()).toEqual([])
  await server.db.delete(blocks)
})

it('a comment that is sent twice is one', async () => {
  const before = await count()
  const model = { plan_id, content: '一次', images: [], group: 'plan' as const, pid: plan_id, link_user: [] }
  // Both calls are under way at once with one key, so neither can count on the other having
  // finished.
  const sent = await Promise.all([1, 2].map(() => server.as('mei').call('plan/Discuss addData', { model, key: 'one-of-them' })))
  expect(sent[0]).toEqual(sent[1])
  expect(await count()).toBe(before + 1)
})

it('takes nothing from whom the author has blocked', async () => {
  const block = (action: 'addData' | 'removeData') => server.as('author').call(`friend/Black ${action}`, { to_user_id: ids.bo })
  await server.db.update(plans).set({ showStatus: 'all' })
  await say('bo', '难看')
  const sees = async (who?: Who) => (await server.as(who).call('plan/Discuss getPlanComment', { plan_id })).data!.some(({ content }) => content === '难看')
  const before = await count('an')
  expect(await sees()).toBe(true)
  await block('addData')
  // What he has written stands below her plan for nobody.
  for (const who of ['author', 'an', undefined] as const)
    expect(await sees(who)).toBe(false)
  // No exact figure, since bo's '早' from the first test disappears together with '难看'.
  expect(await count('an')).toBeLessThan(before)
  const model = { plan_id, content: '哼', images: [], group: 'plan' as const, pid: plan_id, link_user: [] }
  expect(await server.as('bo').call('plan/Discuss addData', { model })).toEqual({ code: 0, msg: '对方或你已拉黑，无法评论' })
  await block('removeData')
  expect(await server.as('bo').call('plan/Discuss addData', { model })).toMatchObject({ code: 1 })
})

it('whoever is kept away finds what he said there himself, and takes it back', async () => {
  const top = await say('an', '远吗')
  const own = [await say('mei', '不远', { below: top }), await say('mei', '走路十分钟')]
  // A block shuts mei out whichever side has set it, so each direction is tried alone and lifted
  // before the next.
  for (const [who, whom] of [['mei', 'author'], ['author', 'mei']] as const) {
    await server.as(who).call('friend/Black addData', { to_user_id: ids[whom] })
    // The reply '不远' is listed as an entry of its own, because the comment it hangs on is hidden
    // from mei.
    expect((await threads()).slice(0, 2)).toMatchObject([{ id: own[1], content: '走路十分钟' }, { id: own[0], content: '不远' }])
    expect(new Set((await threads()).map(({ user_id }) => user_id))).toEqual(new Set([ids.mei]))
    await server.as(who).call('friend/Black removeData', { to_user_id: ids[whom] })
  }
  // Below the words of somebody who has blocked him, others still read his.
  await server.as('an').call('friend/Black addData', { to_user_id: ids.mei })
  const said = (await threads()).map(({ id }) => id)
  expect(said.slice(0, 2)).toEqual([own[1], own[0]])
  expect(said).not.toContain(top)
  // An has written just '远吗' on this plan so far, and mei's reply below it still counts, so mei's
  // figure is one short of the author's.
  expect(await count('mei')).toBe(await count('author') - 1)
  await server.as('an').call('friend/Black removeData', { to_user_id: ids.mei })
  expect(await server.as('mei').call('plan/Discuss deleteData', { id: own[0]! })).toMatchObject({ code: 1 })
  await server.as('an').call('plan/Discuss deleteData', { id: top })
})

it('what travellers say of a private plan stays among them when it is opened', async () => {
  const id = await createPlan(server.db, ids.author, { name: '请假去海边', show_status: 'self' })
  await addMember(server.db, id, ids.an)
  const add = async (who: Who, content: string, pid = id) =>
    (await server.as(who).call('plan/Discuss addData', { model: { plan_id: id, pid, group: pid === id ? 'plan' : 'comment', content, images: [], link_user: [] } })).data!
  const heard = async (who?: Who) => {
    const said = (await server.as(who).call('plan/Discuss getPlanComment', { plan_id: id })).data!
    const plan = (await server.as(who).call('plan/Plan getData', { plan_id: id })).data as { discuss_count: number }
    return [said.flatMap(({ content, comment }) => [content, ...comment.list.map(reply => reply.content)]), plan.discuss_count]
  }
  const inner = await add('an', '跟公司说生病了')
  await add('an', '行', await add('author', '别说出去'))
  await server.as('author').call('plan/Plan editPlan', { model: { id, show_status: 'all' } })
  // Written after the opening, but below a travellers' comment, so it stays among them. '水冷吗'
  // begins a new thread and is open.
  await add('author', '好', inner)
  await add('mei', '水冷吗')
  // The author's five are three top comments and two replies, the newest thread first but replies
  // oldest first.
  expect([await heard(), await heard('mei'), await heard('author')]).toEqual([[['水冷吗'], 1], [['水冷吗'], 1], [['水冷吗', '别说出去', '行', '跟公司说生病了', '好'], 5]])
  await server.as('an').call('Plan/plan outPlan', { plan_id: id })
  // Having left, an keeps the open thread and his own two comments. '行' now stands alone, as the
  // author's '别说出去' above it is closed to him.
  expect(await heard('an')).toEqual([['水冷吗', '行', '跟公司说生病了'], 3])
  // Nor does a notice tell him what they say there since.
  await add('author', '他走了也好', inner)
  const notes = async () => (await server.as('an').call('notify/Log getList', {})).data!.map(({ note }) => note)
  expect(await notes()).not.toContain('他走了也好')
  await addMember(server.db, id, ids.an)
  expect(await notes()).toContain('他走了也好')
})

it('of what was said below a plan before it was known to be private, its travellers keep their own threads', async () => {
  const id = await createPlan(server.db, ids.author, { name: '山里', show_status: 'self' })
  // Hides the outer say. Rows go straight into the table with plan, writer, words and parent,
  // without passing through addData.
  const say = async (who: Who, content: string, parentId?: number) =>
    (await server.db.insert(comments).values({ planId: id, userId: ids[who], content, parentId }).returning())[0]!.id
  await addMember(server.db, id, ids.bo)
  await say('author', '好', await say('bo', '请了病假'))
  await say('author', '能停车', await say('mei', '停车方便吗'))
  // Bo has left by the time the migration runs, yet his thread must stay closed; mei was not a
  // member, so that thread opens.
  await server.as('bo').call('Plan/plan outPlan', { plan_id: id })
  // Has to run after the rows exist, as it works on them. The path is relative to the working
  // directory, which must be the folder that holds server.
  await server.db.execute(sql.raw(readFileSync('server/data/database/migrations/0033_open_threads.sql', 'utf8')))
  await server.db.update(plans).set({ showStatus: 'all' }).where(eq(plans.id, id))
  const said = (await server.as('mei').call('plan/Discuss getPlanComment', { plan_id: id })).data!
  expect(said.map(({ content, comment }) => [content, ...comment.list.map(reply => reply.content)])).toEqual([['停车方便吗', '能停车']])
})

it('answers the latest comments with their first replies, and counts what is there', async () => {
  const before = await count()
  const top = await say('an', '带伞吗')
  // '一' goes on the plan itself and the other three below '带伞吗', which makes five new comments but
  // a thread of three replies.
  const replies = [await say('bo', '一'), await say('bo', '二', { below: top }), await say('mei', '三', { below: top }), await say('bo', '四', { below: top })]
  expect(await count()).toBe(before + 5)
  const thread = (await threads()).find(({ id }) => id === top)!
  expect(thread.comment).toMatchObject({ allNumber: 3, list: [{ content: '二' }, { content: '三' }] })
  expect((await server.as('mei').call('plan/Discuss getCommentAll', { pid: top })).data).toHaveLength(3)

  await server.as('mei').call('friend/Black addData', { to_user_id: ids.bo })
  // The short list is filled from what mei may read: with bo's two replies gone, '三' moves up and
  // leaves no gap.
  expect((await threads()).find(({ id }) => id === top)!.comment).toMatchObject({ allNumber: 1, list: [{ content: '三' }] })
  // The figure above them is that of what she finds.
  expect(await count('mei')).toBe((await threads()).reduce((sum, { comment }) => sum + 1 + comment.allNumber, 0))

  // Having begun the thread gives an no right over bo's reply in it. Deleting '带伞吗' takes the
  // thread along, itself and three replies making 4, and '一' is what remains of the five.
  expect(await server.as('an').call('plan/Discuss deleteData', { id: replies[3]! })).toMatchObject({ code: 0 })
  expect(await server.as('an').call('plan/Discuss deleteData', { id: top })).toMatchObject({ code: 1, data: 4 })
  expect(await count()).toBe(before + 1)
  expect(await server.as('bo').call('plan/Discuss addData', { model: { plan_id, pid: top, group: 'comment', content: '还在吗', images: [], link_user: [] } })).toMatchObject({ code: 0, msg: '评论已被删除' })
})
