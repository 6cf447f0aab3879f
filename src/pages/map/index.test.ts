// @vitest-environment happy-dom
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { it } from 'vitest'
import { freshServer } from '../../../server/testing'

// Opens the map without an account for three ids: a plan shown to all, one behind a password, and
// one that doesn't exist. Each page is unmounted before the next is mounted.
it('shows an open plan to everybody, and leads to the door of a closed one or back', async () => {
  const server = await freshServer()
  // Id -1 creates a plan, and the call answers its new id. Both plans have a password; only
  // show_status decides whether it is asked for.
  async function newPlan(show_status: 'all' | 'pass') {
    const [day] = newDays(1)
    day!.componentList = [newItem({ ...blankValue('location'), name: '断桥', latitude: 30.2, longitude: 120.1 })]
    return (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', pass: '246810', show_status, plan_json: { list: [day!], map: {} } } })).data!
  }
  const closed = await newPlan('pass')
  const open = async (id: number) => mountPage(`/pages/map/index?id=${id}`, { server })

  const page = await open(await newPlan('all'))
  await page.until(() => page.find('.stop-callout')?.textContent?.includes('断桥'))
  page.unmount()
  const locked = await open(closed)
  await locked.until(() => locked.path === `/pages/travels/info?id=${closed}`)
  locked.unmount()
  const unknown = await open(9999)
  // The message has to be confirmed before the page goes home.
  await unknown.tap('我知道了')
  await unknown.until(() => unknown.path === '/pages/index/index')
  unknown.unmount()
})
