/*
 * Turns the written trips into stored plans and gives them a past. `fillPlans` creates the plans
 * first and notes their ids by name; copies, members and marks hang on those ids, so they come
 * after. Cards of stored plans are gathered on the way, because a later trip may show one.
 * `fillMarks` runs last and reckons the counters from the rows in the table.
 */
import type { Database } from '../data/database'
import { eq, sql } from 'drizzle-orm'
import { chance } from '../chance'
import { listCards } from '../data/plans/cards'
import { createPlan } from '../data/plans/plans'
import { planMarks, planMembers, plans } from '../data/schema/plan'
import { people } from './people'
import { toPlan } from './toPlan'
import { trips } from './trips'

const DAY = 86_400_000

/** Plans that somebody took over from another author and made his own. */
const copies = [
  { by: '大熊的周末', of: '西安四天，本地人排法', name: '五一去西安，先抄作业', age: 11 },
  { by: '林小满', of: '大理五日，什么都不做', name: '春天去大理写生', age: 6 },
]

/** Stores the plans with their members, readers and trips under way; answers their ids by name. */
export async function fillPlans(db: Database, authors: Map<string, number>, now: Date): Promise<Map<string, number>> {
  const ids = new Map<string, number>()
  const cards = new Map<string, Awaited<ReturnType<typeof listCards>>[number]>()
  const speaksOfOthers = (trip: typeof trips[number]) => trip.days.some(({ entries }) => entries.some(({ value }) => value.type === 'plan'))

  // A trip with a plan card among its entries needs the card of a plan stored before it, so such
  // trips go last: false counts as 0, true as 1. The sort is stable and keeps the order otherwise.
  for (const trip of trips.toSorted((a, b) => Number(speaksOfOthers(a)) - Number(speaksOfOthers(b)))) {
    const author = authors.get(trip.by)!
    const written = new Date(now.getTime() - trip.age * DAY)
    const { id: _, day: __, ...model } = toPlan(trip, now, cards)
    const id = await createPlan(db, author, model, { createdAt: written, updatedAt: written, isRecommend: trip.recommended ? 8 : 0 })
    ids.set(trip.name, id)
    const [card] = await listCards(db, author, { where: eq(plans.id, id) })
    cards.set(trip.name, card!)
  }

  for (const { by, of, name, age } of copies) {
    const at = new Date(now.getTime() - age * DAY)
    const original = trips.find(trip => trip.name === of)!
    // The copy keeps the original's days but not its name, its sharing or its price. It isn't
    // entered in `ids`, so it gets no members and no marks.
    const { id: _, day: __, ...model } = toPlan({ ...original, name, show: 'self', copy: 'self', copyPrice: '' }, now, cards)
    const writerPlanId = ids.get(of)!
    await createPlan(db, authors.get(by)!, { ...model, get_group: 'copy' }, { createdAt: at, updatedAt: at, writerPlanId, writerUserId: authors.get(original.by)! })
    await db.update(plans).set({ copyNumber: sql`${plans.copyNumber} + 1` }).where(eq(plans.id, writerPlanId))
  }

  // Friends join an hour apart: the second friend of a plan written ten days ago joined two hours
  // after it was written.
  const members = trips.flatMap(({ name, age, with: friends = [] }) => friends.map((friend, i) => ({
    planId: ids.get(name)!,
    userId: authors.get(friend)!,
    at: new Date(now.getTime() - age * DAY + (i + 1) * 3_600_000),
  })))
  await db.insert(planMembers).values(members)
  await fillMarks(db, authors, ids, now)
  return ids
}

/** Who read, liked and collected which plan, who travels one right now; the counters follow the marks. */
async function fillMarks(db: Database, authors: Map<string, number>, ids: Map<string, number>, now: Date) {
  const marks = trips.flatMap(({ name, by, age, show = 'all', recommended, startsIn, with: friends = [] }) => {
    const planId = ids.get(name)!
    const travellers = startsIn === 0 ? [by, ...friends] : []
    // Friends may read whatever `show` says; with 'follow' the author's followers may too, and
    // with 'all' everybody but the author.
    const readers = people.filter(({ nickname, follows }) => nickname !== by
      && (show === 'all' || friends.includes(nickname) || (show === 'follow' && follows.includes(by)))).map(reader => reader.nickname)
    const appeal = recommended ? 0.62 : 0.36
    const mark = (kind: typeof planMarks.$inferInsert['kind'], reader: string) => ({
      kind,
      planId,
      userId: authors.get(reader)!,
      at: new Date(now.getTime() - chance(`${reader} reads ${name}`) * age * DAY),
    })
    return [
      ...travellers.map(traveller => mark('ing', traveller)),
      ...readers.flatMap((reader) => {
        // One draw decides all three marks, so whoever collects has also liked and viewed. At 0.3
        // a plan that isn't recommended (0.56, 0.36, 0.18) gets a view and a like; a recommended
        // one (0.82, 0.62, 0.31) is collected as well.
        const taste = chance(`${reader} likes ${name}`)
        return [
          ...taste < appeal + 0.2 ? [mark('view', reader)] : [],
          ...taste < appeal ? [mark('like', reader)] : [],
          ...taste < appeal / 2 ? [mark('collect', reader)] : [],
        ]
      }),
    ]
  })
  await db.insert(planMarks).values(marks)
  const count = (kind: string) => sql`(select count(*) from ${planMarks} where ${planMarks.planId} = ${plans.id} and ${planMarks.kind} = ${kind})`
  // Readers come back, and many read without an account.
  await db.update(plans).set({ likeNumber: count('like'), collectNumber: count('collect'), viewNumber: sql`${count('view')} * 23 + ${count('like')} * 9 + length(${plans.content}) % 17` })
}
