/*
 * Checks on a fresh server that plans stored without their provinces are found by them once the
 * naming has run, even if a first run was stopped.
 */
import { expect, it } from 'vitest'
import { freshServer } from '../../testing'
import { brought } from '../schema/brought'
import { plans } from '../schema/plan'
import { EMPTY_CONTENT } from './content'
import { createPlan } from './plans'
import { nameProvinces } from './provinces'

it('plans that were saved before are found by the provinces of their cities, however many there are', async () => {
  const { db, as, call } = await freshServer()
  const { id: userId } = (await as('阿山').call('user/Info getUserIndexInfoSelf', {})).data!
  await createPlan(db, userId, { name: '空白' })
  await db.insert(plans).values(Array.from({ length: 60 }, () => ({ userId, content: EMPTY_CONTENT, day: 2, itemCount: 1, placeCount: 1, cities: ['泉州', '杭州'], keywords: '泉州 杭州 开元寺' })))
  // Ten stand on a page, so the sixth is full only when all 60 match; the first part of 50 alone
  // leaves it empty.
  const count = async (search: string) => (await call('plan/plan searchPlan', { search, page: 6 })).data!.length
  expect(await count('福建')).toBe(0)

  // The process ends on its way, and the next one goes on.
  const stopping = new AbortController()
  const underWay = nameProvinces(db, stopping.signal)
  // The first part has begun by now: it's still stored, and the signal ends the loop before the
  // second.
  stopping.abort()
  await underWay
  expect(await count('福建')).toBe(0)
  await nameProvinces(db)
  // Once all are done, another run changes nothing.
  await nameProvinces(db)
  expect([await count('福建'), await count('福建省 浙江 开元寺'), await count('四川')]).toEqual([10, 10, 0])
  expect((await db.select().from(plans).orderBy(plans.id)).at(-1)!.keywords.split(' ').sort()).toEqual(['开元寺', '杭州', '泉州', '浙江省', '福建省'])
  // A space would mean that the id of a last plan still follows, and plans may be left.
  expect(await db.select().from(brought)).toMatchObject([{ name: 'plans', mark: expect.not.stringContaining(' ') }])
})
