/*
 * Fills the database of one test server and checks the result: counters against the rows they
 * count, references against what exists, and who can sign in to the ready accounts. The plans are
 * read once into `stored`, while several tests query the database afresh. The tests share that
 * database, and those about signing in change mobile numbers and start the filling again, so the
 * order of their steps matters.
 */
import type { PlanContent, PlanItemRecord, SubItem } from '@contract/records/plan'
import type { TestServer } from '../testing'
import { blankValue } from '@contract/records/plan'
import { eq, sql } from 'drizzle-orm'
import { beforeAll, describe, expect, it } from 'vitest'
import { findOrAddUser } from '../data/people/users'
import { plans } from '../data/schema/plan'
import { posts } from '../data/schema/post'
import { tokens, users } from '../data/schema/user'
import { dishes, sights } from '../services/gazetteer/tables'
import { LOCAL_PASSWORD } from '../settings'
import { freshServer } from '../testing'
import { fillWhenEmpty } from './fillWhenEmpty'
import { midnight } from './toPlan'

let server: TestServer
let stored: (typeof plans.$inferSelect & { items: PlanItemRecord[] })[]

beforeAll(async () => {
  server = await freshServer()
  await fillWhenEmpty(server.db, { readyPassword: LOCAL_PASSWORD })
  // The stored content is JSON. Its days are flattened into one list, so `items` doesn't tell on
  // which day an item stands.
  stored = (await server.db.select().from(plans)).map(plan => ({ ...plan, items: (JSON.parse(plan.content.toString()) as PlanContent).list.flatMap(day => day.componentList) }))
})

/**
 * The size of this set is the number of different kinds, however often each one occurs.
 */
const kinds = (items: (PlanItemRecord | SubItem)[]) => new Set(items.map(item => item.type))

describe('the first start', () => {
  // Each query selects the rows that break its rule: a plan with `like_number` 5 but four marks of
  // the kind 'like' would be returned. An empty result therefore means that the rule holds.
  it.each([
    ['likes of plans', sql`select id from plans where like_number <> (select count(*) from plan_marks where plan_id = plans.id and kind = 'like')`],
    ['collections of plans', sql`select id from plans where collect_number <> (select count(*) from plan_marks where plan_id = plans.id and kind = 'collect')`],
    ['copies of plans', sql`select id from plans where copy_number <> (select count(*) from plans as copy where copy.writer_plan_id = plans.id)`],
    ['likes of posts', sql`select id from posts where like_number <> (select count(*) from post_marks where post_id = posts.id and kind = 'like')`],
    ['collections of posts', sql`select id from posts where collect_number <> (select count(*) from post_marks where post_id = posts.id and kind = 'collect')`],
    ['comments', sql`select id from posts where comment_number <> (select count(*) from post_comments where post_id = posts.id)`],
    ['comments on plans', sql`select id from plans where discuss_number <> (select count(*) from post_comments where plan_id = plans.id)`],
    ['answers to comments of the same post', sql`select id from post_comments as answer where parent_id is not null and not exists (select 1 from post_comments where id = answer.parent_id and (post_id = answer.post_id or plan_id = answer.plan_id))`],
    ['plans of posts', sql`select posts.id from posts, unnest(plan_ids) as wanted where wanted not in (select id from plans)`],
    ['nothing from tomorrow', sql`select id from posts where created_at > now() union select id from post_comments where created_at > now() union select id from plans where created_at > now()`],
  ])('counts and links what is there: %s', async (_, wrong) => {
    expect((await server.db.execute(wrong) as unknown as { rows: unknown[] }).rows).toEqual([])
  })

  it('speaks of places, dishes and plans that exist', () => {
    // The sub-items linked under an item are checked just like the item itself.
    const values = stored.flatMap(plan => plan.items.flatMap(item => [item.value, ...item.link.map(sub => sub.value)]))
    const strangers = values.filter((value) => {
      if (value.type === 'location')
        return !sights.some(sight => sight.id === value.locationId)
      // One unknown dish is enough to report the whole list.
      if (value.type === 'delicacy')
        return value.list.some(food => !dishes.some(dish => dish.id === food.foodInfo?.id))
      // Values of other types are never strangers. A plan has to match by id and by number of
      // days, so a card that tells of 3 days for a plan of 4 is reported.
      return value.type === 'plan' && !stored.some(plan => plan.id === value.value.id && plan.day === value.value.day)
    })
    expect(strangers).toEqual([])
  })

  it('shows every kind of item, alone and under a place', () => {
    const all = ['location', 'traffic', 'delicacy', 'partition', 'inventory', 'type', 'bigImg', 'smallImg', 'text', 'video', 'plan', 'weather', 'simulatedExpenses'] as const
    // Checks the list above too: `blankValue` has to give back the type that it was asked for.
    expect(all.map(type => blankValue(type).type)).toEqual(all)
    // A single plan must show all thirteen kinds. If none does, `find` gives undefined and the
    // next line throws, which fails the test as well.
    const rich = stored.find(plan => kinds(plan.items).size === all.length)!
    // The sub-items of that same plan are taken together, so the thirteen kinds may be spread over
    // several places.
    expect(kinds(rich.items.flatMap(item => item.link)).size).toBe(all.length)
  })

  // Each row names only the fields that matter, and one matching plan is enough. Two fields in a
  // row have to be met by the same plan.
  it.each([
    ['a password', { showStatus: 'pass' }],
    ['its followers', { showStatus: 'follow', copyGroup: 'follow' }],
    ['its author alone', { showStatus: 'self' }],
    ['buyers', { copyGroup: 'pay' }],
    ['whoever copied it', { getGroup: 'copy' }],
    ['travellers under way today', { startTime: midnight(new Date()) }],
  ])('has a plan for %s', (_, wanted) => {
    expect(stored).toContainEqual(expect.objectContaining(wanted))
  })

  it('opens the ready accounts by the password of the latest start alone, and ends what another one had opened', async () => {
    const account = '13800000001'
    const login = (password: string) => server.call('user/Login accountLogin', { account, password })
    // Starts again with the given password and then tries both passwords in turn: 1 stands for
    // signed in, 0 for refused. Each success leaves a row in `tokens`, which the counts below rely
    // on.
    const opensAfter = async (readyPassword: string) => {
      await fillWhenEmpty(server.db, { readyPassword })
      return [(await login(LOCAL_PASSWORD)).code, (await login('975310')).code]
    }
    const sessions = () => server.db.$count(tokens)
    expect(await opensAfter(LOCAL_PASSWORD)).toEqual([1, 0])
    expect(await opensAfter(LOCAL_PASSWORD)).toEqual([1, 0])
    // Both calls signed in once, and the second start, with an unchanged password, kept the
    // session of the first.
    expect(await sessions()).toBe(2)
    expect(await opensAfter('975310')).toEqual([0, 1])
    // The two older sessions ended with the change of password; the one left comes from the
    // sign-in with the new one.
    expect(await sessions()).toBe(1)
    // Also when the account has got another number meanwhile.
    await server.db.update(users).set({ mobile: '13900000001' }).where(eq(users.mobile, account))
    await fillWhenEmpty(server.db, { readyPassword: '' })
    // The number is put back before the check, so that the sign-in reaches the same user. A
    // refusal and no sessions then show that the start in between closed the account although it
    // had another number.
    await server.db.update(users).set({ mobile: account }).where(eq(users.mobile, '13900000001'))
    expect([(await login('975310')).code, await sessions()]).toEqual([0, 0])
    // A closed account opens again at the next start that has a password for it.
    expect(await opensAfter(LOCAL_PASSWORD)).toEqual([1, 0])
  })

  it('opens by no password the account of a newcomer who has the number that a ready one had', async () => {
    const account = '13800000003'
    // Moves the ready account to another number, so that the next line finds nobody under the old
    // one and adds a new user.
    await server.db.update(users).set({ mobile: '13900000003' }).where(eq(users.mobile, account))
    await findOrAddUser(server.db, 'mobile', account)
    await fillWhenEmpty(server.db, { readyPassword: LOCAL_PASSWORD })
    const login = async (account: string) => (await server.call('user/Login accountLogin', { account, password: LOCAL_PASSWORD })).code
    // The newcomer is refused although his number is one of `readyMobiles`, while the ready
    // account opens under its new number. The number alone thus doesn't make an account a ready
    // one.
    expect([await login(account), await login('13900000003')]).toEqual([0, 1])
  })

  it('says nothing twice', async () => {
    // Plans and posts go into one list, so a post may not bear the title of a plan either. Copied
    // plans count here as well.
    const titles = [...stored.map(plan => plan.name), ...(await server.db.select().from(posts)).map(post => post.title)]
    // Copied plans are left out here, and so are places with an empty note.
    const remarks = stored.filter(plan => plan.getGroup !== 'copy').flatMap(plan => plan.items.flatMap(({ value }) => value.type === 'location' && value.note ? [value.note] : []))
    // A set drops repeats, so equal sizes mean that nothing occurs twice.
    expect(new Set(titles).size).toBe(titles.length)
    expect(new Set(remarks).size).toBe(remarks.length)
  })
})
