// @vitest-environment happy-dom
import type { TestServer } from '../../../server/testing'
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { beforeAll, expect, it } from 'vitest'
import { push, storage } from '@/kit'
import { planPicks } from '../../../server/data/schema/plan'
import { freshServer } from '../../../server/testing'

/**
 * Follows a chosen plan from the prompt on the home page to the event and its poster, for the
 * author and for strangers. One plan with its pick is seeded for all tests; they differ in who is
 * logged in and in what storage says about when the prompt was last shown.
 */
const eventPage = '/pages/travels/weeklyPicks'
let server: TestServer

beforeAll(async () => {
  server = await freshServer()
  const days = newDays(3)
  for (const [index, day] of days.entries())
    day.componentList = Array.from({ length: 5 }, (_, i) => newItem({ ...blankValue('text'), value: `第${index * 5 + i + 1}句` }))
  days[1]!.componentList[0] = newItem({ ...blankValue('location'), name: '断桥' })
  const planId = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', show_status: 'all', plan_json: { list: days, map: {} } } })).data!
  await server.db.insert(planPicks).values({ planId, note: '慢得刚好' })
})

it('an author is led to the event once in thirty hours, and there to his poster', async () => {
  const page = await mountPage('/pages/index/index', { server, as: 'lin' })
  await page.tap('立即领取')
  await page.until(() => page.path === eventPage && page.text.includes('领取专属海报'))
  expect(page.text).not.toMatch(/未有计划入选|立即领取/)

  for (const [hours, shown] of [[29, false], [31, true]] as const) {
    // The time is kept in whole seconds as a string; 29 and 31 hours lie on either side of the
    // limit of thirty.
    storage.set('weeklyPromotionShow', String(Math.floor(Date.now() / 1000) - hours * 3600))
    await push('/pages/travels/recommend')
    await push(eventPage)
    // Waiting for the poster's button as well keeps a page that is still loading from passing as
    // one without the prompt.
    await page.until(() => page.text.includes('领取专属海报') && page.text.includes('立即领取') === shown, `${shown} after ${hours} hours`)
  }
  // On the event page itself the prompt leads nowhere else, so the path must stay.
  await page.tap('立即领取')
  expect(page.path).toBe(eventPage)
  await page.tap('领取专属海报')
  await page.until(() => page.path.startsWith('/pages/travels/poster?type=recommend'))
})

it('a poster shows the places by day, the first eleven items and the reason; a stranger reads it too', async () => {
  const page = await mountPage('/pages/travels/poster?type=recommend&id=1', { server })
  await page.until(() => page.text.includes('慢得刚好'))
  // Only the second day has a place, so it alone gets a heading.
  expect(page.text).toContain('第2天')
  expect(page.text).not.toContain('第1天')
  // The place counts as the sixth item, which makes 第11句 the eleventh and last one shown.
  expect(page.text).toContain('第11句')
  expect(page.text).not.toContain('第12句')
})

it('a stranger is led to the login by the claim alone', async () => {
  const page = await mountPage(eventPage, { server })
  await page.until(() => page.text.includes('湖边') && page.text.includes('专属海报'))
  await page.tap('领取奖品')
  await page.until(() => page.path === '/pages/login/login')
})
