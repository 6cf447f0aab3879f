// @vitest-environment happy-dom
import type { TestServer } from '../../../../server/testing'
import { connect, mountPage } from '@tests/mountPage'
import { beforeAll, expect, it, onTestFinished, vi } from 'vitest'
import { back, push, setTransport, storage } from '@/kit'
import { enterAccount } from '@/utils/core/fun'
import { freshServer } from '../../../../server/testing'

let server: TestServer
let plan_id = 0

beforeAll(async () => {
  server = await freshServer()
  plan_id = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', comment_show_auth: 'follow' } })).data!
})

async function open(path: string, as = 'lin') {
  const page = await mountPage(path, { server, as })
  onTestFinished(page.unmount)
  return page
}

const picture = '/static/images/logo.svg'
const posts = async () => (await server.as('lin').call('plan/Comment getList', { plan_id })).data!

it('writes down a place of the plan once, with pictures that were picked for this plan', async () => {
  const page = await open(`/pages/tools/timerShaft/index?planId=${plan_id}`)
  storage.set('timeImgCache', { plan_id: plan_id + 1, title: '别处', upImg: [picture], data: { latitude: 30.2, longitude: 120.1, name: '别处' } } as never)
  await push(`/pages/tools/timerShaft/send?plan_id=${plan_id}&addImg=1`)
  await page.tap('记录一下')
  await page.until(() => page.dialogs.includes('请至少上传一张图片'))
  await push(`/pages/tools/timerShaft/index?planId=${plan_id}`)

  storage.set('timeImgCache', { plan_id, title: '断桥', upImg: [picture], data: { latitude: 30.26, longitude: 120.15, name: '断桥' } } as never)
  await push(`/pages/tools/timerShaft/send?plan_id=${plan_id}&addImg=1`)
  await page.until(() => page.text.includes('断桥'))
  void page.tap('记录一下')
  await page.tap('记录一下')
  await page.until(() => page.path.includes('/index') && page.text.includes('断桥'))
  expect(await posts()).toMatchObject([{ title: '断桥', images: [picture], address_name: '断桥', to_bill: 0 }])
})

it('says that a moment has a place also where nobody knows its name, and its writer can take it out', async () => {
  const getCurrentPosition = (found: (place: GeolocationPosition) => void) => found({ coords: { latitude: 35.68, longitude: 139.76 } } as GeolocationPosition)
  const geolocation = vi.spyOn(navigator, 'geolocation', 'get').mockReturnValue({ getCurrentPosition } as never)
  onTestFinished(() => geolocation.mockRestore())
  const trip = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '东京', comment_show_auth: 'in_user' } })).data!
  const page = await open(`/pages/tools/timerShaft/index?planId=${trip}`)
  const pins = async () => (await server.as('lin').call('plan/Comment getListMini', { plan_id: trip })).data!.length
  const write = async (deed: () => unknown) => {
    storage.set('imagesFor', trip)
    storage.set('imagesCache', [{ path: picture, size: 1 }])
    await push(`/pages/tools/timerShaft/send?plan_id=${trip}`)
    await page.until(() => page.text.includes('已定位'))
    deed()
    await page.tap('记录一下')
    await page.until(() => page.path.includes('/index'))
    return pins()
  }
  expect([await write(() => {}), await write(() => page.find('[aria-label="清除位置"]')!.click())]).toEqual([1, 1])
})

it('opens to whoever follows the author, from its beginning', async () => {
  const page = await open(`/pages/tools/timerShaft/index?planId=${plan_id}`, 'mei')
  await page.until(() => page.text.includes('作者设置了仅粉丝可见~'))
  expect(page.text).not.toContain('游记地图')
  await page.tap('追踪作者')
  await page.until(() => page.text.includes('断桥'))
  expect(page.text).not.toContain('编辑')
})

it('a diary whose opening got no answer shows that it is open, and what a slow line still brings of that never opens it again', async () => {
  const id = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '海边', comment_show_auth: 'in_user' } })).data!
  const readers = async () => (await server.as('lin').call('plan/Plan getData', { plan_id: id })).data
  const page = await open(`/pages/tools/timerShaft/index?planId=${id}`)
  await page.tap('仅计划人员可见')
  const late: (() => unknown)[] = []
  const inject = async (request: { url: string }) => {
    const reply = await server.app.inject(request)
    if (request.url.includes('editPlanAuth') && late.push(() => server.app.inject(request)) === 1)
      throw new Error('no line')
    return reply
  }
  connect({ ...server, app: { inject } } as unknown as TestServer)
  await page.tap('所有人可见')
  await expect.poll(() => page.find('.readers')?.textContent).toContain('所有人可见')
  await page.tap('所有人可见')
  await page.tap('仅计划人员可见')
  await expect.poll(readers).toMatchObject({ comment_show_auth: 'in_user' })
  await late[0]!()
  expect(await readers()).toMatchObject({ comment_show_auth: 'in_user' })
})

it('who opens a diary whose readers were changed on another page sees that first, and isn\'t held up by friends who write in the plan', async () => {
  const lin = server.as('lin')
  const id = (await lin.call('plan/Plan editPlan', { model: { id: -1, name: '海边', comment_show_auth: 'follow' } })).data!
  const page = await open(`/pages/tools/timerShaft/index?planId=${id}`)
  const choose = async (now: string, next: string) => {
    await page.tap(now)
    await page.tap(next)
  }
  await page.until(() => page.text.includes('粉丝可见'))
  await lin.call('plan/Comment editPlanAuth', { id, mode: 'in_user' })
  await choose('粉丝可见', '所有人可见')
  await page.until(() => page.find('.readers')?.textContent?.includes('仅计划人员可见'))
  await lin.call('plan/Plan editPlan', { model: { id, note: '带伞' } })
  await choose('仅计划人员可见', '所有人可见')
  await page.until(() => page.find('.readers')?.textContent?.includes('所有人可见'))
})

it('doesn\'t turn a post that can\'t be loaded into a new one', async () => {
  const page = await open('/pages/tools/timerShaft/send?id=9999')
  await page.until(() => page.text.includes('该游记已被删除'))
  expect(page.text).not.toContain('保存修改')
})

it('shows photos in the square by itself only where everybody reads plan and diary', async () => {
  const newPlan = async (fields: object) => (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '海边', ...fields } })).data!
  const [open_plan, closed_plan] = [await newPlan({}), await newPlan({ show_status: 'self' })]
  const page = await open(`/pages/tools/timerShaft/send?plan_id=${open_plan}`)
  const toggle = () => page.find<HTMLInputElement>('[aria-label="同步到动态"]')
  await page.until(() => toggle()?.checked)

  for (const id of [closed_plan, plan_id]) {
    await push(`/pages/tools/timerShaft/send?plan_id=${id}`)
    await page.until(toggle)
    // By then the page knows the plan too.
    await server.as('lin').call('plan/Comment getList', { plan_id: id })
    await new Promise(resolve => setTimeout(resolve, 100))
    expect(toggle()!.checked).toBe(false)
    toggle()!.click()
    expect(storage.get('toSquare')).toBe('')
  }
})

it('says of a post that stands in the square whether changes go there too: by themselves only where everybody reads plan and diary', async () => {
  const lin = server.as('lin')
  const trip = (await lin.call('plan/Plan editPlan', { model: { id: -1, name: '山里' } })).data!
  const nowhere = { province_name: '', city_name: '', area_name: '', address: '', address_name: '', latitude: '' as const, longitude: '' as const }
  const model = { id: -1, plan_id: trip, title: '日落', content: '', images: [picture], ...nowhere, to_bill: 0 as const, buy_price: 0, buy_name: '', group_icon: 'a', group_name: '其他', user_ing_time: 1_780_000_000 }
  const id = (await lin.call('plan/Comment addData', { model: { ...model, to_square: 1 } })).data!
  const shown = async () => (await lin.call('square/Publish getList', {})).data!.map(({ title }) => title)
  const page = await open(`/pages/tools/timerShaft/index?planId=${trip}`)
  const toggle = () => page.find<HTMLInputElement>('[aria-label="同步到动态"]')
  const write = (title: string) => Object.assign(page.find<HTMLInputElement>('[aria-label="标题"]')!, { value: title }).dispatchEvent(new Event('input'))
  await push(`/pages/tools/timerShaft/send?id=${id}`)
  await page.until(() => toggle()?.checked)
  write('海边的日落')
  await page.tap('保存修改')
  await page.until(() => page.path.includes('/index'))
  expect(await shown()).toEqual(['海边的日落'])

  await lin.call('plan/Plan editPlan', { model: { id: trip, show_status: 'self' } })
  await push(`/pages/tools/timerShaft/send?id=${id}`)
  await page.until(() => toggle() && !toggle()!.checked)
  write('我们住1203')
  await page.tap('保存修改')
  await page.until(() => page.path.includes('/index') && page.text.includes('我们住1203'))
  expect(await shown()).toEqual(['海边的日落'])
})

it('fills the form once the line is back', async () => {
  const [post] = await posts()
  const page = await open(`/pages/tools/timerShaft/index?planId=${plan_id}`)
  setTransport(async () => undefined)
  await push(`/pages/tools/timerShaft/send?id=${post!.id}`)
  await page.until(() => page.text.includes('重新加载'))
  connect(server)
  await page.tap('重新加载')
  await page.until(() => document.querySelector<HTMLInputElement>('[aria-label="标题"]')?.value === post!.title)
})

it('fills the form once its writer has signed in again', async () => {
  const [post] = await posts()
  const page = await open(`/pages/tools/timerShaft/index?planId=${plan_id}`)
  await page.until(() => storage.get('keptFor'))
  const [token, user] = [storage.get('token'), storage.get('keptFor')]
  storage.remove('token')
  await push(`/pages/tools/timerShaft/send?id=${post!.id}`)
  await page.until(() => page.text.includes('手机号登陆'))
  enterAccount(token, Number(user))
  await back()
  await page.until(() => document.querySelector<HTMLInputElement>('[aria-label="标题"]')?.value === post!.title)
})
