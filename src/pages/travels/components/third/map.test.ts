// @vitest-environment happy-dom
import type { PlanContent } from '@contract/records/plan'
import type { TestServer } from '../../../../../server/testing'
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { beforeEach, expect, it, onTestFinished } from 'vitest'
import { freshServer } from '../../../../../server/testing'
// Loaded before a page waits for it.
import '../../tools/selectSorting.vue'

let server: TestServer
let id: number

/**
 * Places differ by latitude alone unless told otherwise, which keeps the distances between them
 * easy to foresee.
 */
const place = (name: string, latitude: number | '' = 30.2, longitude: number | '' = 120.1) => newItem({ ...blankValue('location'), name, latitude, longitude })

beforeEach(async () => {
  server = await freshServer()
  const [first, day] = newDays(2)
  // The first day stays empty, so the places can only come from the second. 旅店 stands here twice,
  // to show that items are told apart by more than their names, and a text lies between the
  // places.
  day!.componentList = [place('旅店'), newItem({ ...blankValue('text'), value: '吃饭' }), place('湖', 30.3), place('塔', 30.4), place('旅店')]
  id = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '周末', plan_json: { list: [first!, day!], map: {} } } })).data!
})

async function openMap(again?: true) {
  const page = await mountPage(`/pages/travels/third?id=${id}`, { server, as: 'lin', again })
  onTestFinished(page.unmount)
  await page.tap('第2天')
  await page.tap('地图')
  await page.until(() => page.text.includes('塔'))
  return page
}

async function stored() {
  const { data } = await server.as('lin').call('plan/Plan getData', { plan_id: id }) as { data: { plan_json: PlanContent } }
  // An item without a name is given by its type, so the text shows up as `text`.
  return data.plan_json.list[1]!.componentList.map(({ value }) => 'name' in value ? value.name : value.type)
}

it('shows the day of the edit tab, and puts its places into the order in which they are tapped', async () => {
  let page = await openMap()
  const openOrder = async () => {
    await page.tap('选点排序')
    await page.until(() => page.text.includes('未设置') && page.find('.stop-callout'))
  }
  await openOrder()
  const callout = (name: string, nth = 0) => [...page.element.querySelectorAll<HTMLElement>('.stop-callout')].filter(found => found.textContent!.includes(name))[nth]!
  // Column 0 holds the places without a number, column 1 those in their new order. The first
  // `.name` of each is left out.
  const list = (column: number) => [...page.element.querySelectorAll('.column')[column]!.querySelectorAll('.name')].slice(1).map(name => name.textContent!.trim())

  // Nothing has a number yet, so saving is turned down with a message.
  await page.tap('保存')
  await page.until(() => page.dialogs.includes('存在未设置的地点'))
  callout('塔').click()
  callout('湖').click()
  const isNumbered = () => list(1).join() === '塔,湖'
  await page.until(isNumbered)
  // The phone closes the app, which has the numbers again later.
  page = await openMap(true)
  await openOrder()
  await page.until(isNumbered)
  // The one that was first goes back to the others, and the next ones move up.
  callout('塔').click()
  await page.until(() => list(1).join() === '湖')
  expect(list(0)).toEqual(['旅店', '旅店', '塔'])
  callout('旅店', 1).click()
  callout('塔').click()
  // The last one has its number by itself.
  await page.until(() => !list(0).length)
  expect(list(1)).toEqual(['湖', '旅店', '塔', '旅店'])

  await page.tap('保存')
  await page.tap('确认')
  await page.until(() => page.dialogs.includes('选点排序已完成~'))
  await page.tap('保存')
  await page.until(() => page.dialogs.includes('保存成功'))
  // Only the places change places: 湖, 旅店, 塔, 旅店 fill the four positions that held places before,
  // and the text stays second.
  expect(await stored()).toEqual(['湖', 'text', '旅店', '塔', '旅店'])
})

// A tenth of a degree of latitude is about 11.12 km: from 30.2 to 30.3 at first, then from 30.2 to
// 30.4 without 湖, which makes 22.24 km.
it('takes a place out of the plan, and tells how far it is to the next one', async () => {
  const page = await openMap()
  await page.tap('连线')
  await page.until(() => page.text.includes('下一站11.12km'))
  page.find('[aria-label=删除湖]')!.click()
  await page.tap('删除')
  // 塔 and the last 旅店 are 22.24 km apart from the beginning, so the distance alone wouldn't prove
  // that 湖 is gone.
  await page.until(() => page.text.includes('下一站22.24km') && !page.text.includes('湖'))
})
