import type { TestServer } from '..'
import type { Database } from '../../data/database'
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { addComment } from '../../data/comments'
import { addPlace } from '../../data/places/places'
import { addMember } from '../../data/plans/members'
import { createPlan } from '../../data/plans/plans'
import { planMarks } from '../../data/schema/plan'
import { posts } from '../../data/schema/post'

/** Something that a row speaks of, known by its id mostly: made once for each row that names it. */
export type Thing<Value = unknown> = () => Promise<Value>

/** Where the rows are tried. Of all these people, the friend alone is nobody who calls. */
export const world = {
  server: undefined as unknown as TestServer,
  ids: { stranger: 0, blocked: 0, buyer: 0, member: 0, author: 0, friend: 0 },
  /** Who may read the author's plan. */
  showStatus: 'all' as 'all' | 'self',
}

let made = new Map<Thing, Promise<unknown>>()

export const isMade = (thing: Thing) => made.has(thing)

export function beginAnew(showStatus: typeof world.showStatus) {
  made = new Map()
  world.showStatus = showStatus
}

export function thing<Value>(make: (db: Database, ids: typeof world.ids) => Promise<Value>): Thing<Value> {
  const get: Thing<Value> = () => {
    const value = made.get(get) as Promise<Value> | undefined ?? make(world.server.db, world.ids)
    made.set(get, value)
    return value
  }
  return get
}

// What several families speak of. What one family alone needs stands in its own file.

export const member = thing(async (_, ids) => ids.member)
export const authorId = thing(async (_, ids) => ids.author)
export const friend = thing(async (_, ids) => ids.friend)

/** The author's, who shares it; with a place in it, and with a member. */
export const plan = thing(async (db, { author, member, buyer }) => {
  const [day] = newDays(1)
  day!.componentList = [newItem({ ...blankValue('location'), name: '断桥', data: { city: '杭州市' } })]
  const id = await createPlan(db, author, { name: '湖边', plan_type: '9', pass: '246810', show_status: world.showStatus, plan_json: { list: [day!], map: {} } })
  await addMember(db, id, member)
  await db.insert(planMarks).values({ kind: 'paid', planId: id, userId: buyer })
  return id
})

/** The author's, on his plan. */
export const comment = thing(async (db, { author }) => (await addComment(db, author, { about: 'plan', id: await plan() }, { content: '雾散了', images: [], mentions: [] }))!)

export const post = thing(async (db, { author }) => {
  const [added] = await db.insert(posts).values({ userId: author, type: 'image', title: '湖' }).returning()
  return added!.id
})

export const place = thing(db => addPlace(db, { name: '断桥', province: '浙江省', city: '杭州市', latitude: 30.26, longitude: 120.15, hot: 50 }))
