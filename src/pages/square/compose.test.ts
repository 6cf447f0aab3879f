// @vitest-environment happy-dom
import type { TestServer } from '../../../server/testing'
import { blankPost } from '@contract/records/post'
import { connect, mountPage } from '@tests/mountPage'
import { beforeAll, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { files, setTransport, storage } from '@/kit'
import { hold, release } from '@/store/holds'
import { postDraftsOf } from '@/store/postDrafts'
import { freshServer } from '../../../server/testing'
import { photo } from '../../../server/testing/photo'

/**
 * The server and its posts outlast each test. The draft test below expects its post to be the only
 * one, so nothing may be published before it.
 */
let server: TestServer
let me: number

beforeAll(async () => {
  server = await freshServer()
  me = (await server.as('lin').call('user/Info getUserIndexInfoSelf', {})).data!.id
})
// Some tests put in a transport that swallows answers and don't take it out again; this reconnects
// the next one.
beforeEach(() => connect(server))

/**
 * Makes a real picture and keeps it as a local file, so that it has to be uploaded like one the
 * user has picked.
 */
const picked = async (colour: string) => files.keep(new Blob([new Uint8Array(await photo({ colour }))], { type: 'image/png' }), 'png')
const posts = async () => (await server.as('lin').call('square/Publish getList', {})).data!
const read = async (id: number) => (await server.as('lin').call('square/Publish getInfo', { id })).data!

async function open(path: string) {
  const page = await mountPage(`/pages/square/public/${path}`, { as: 'lin', server })
  await page.until(() => page.find('[aria-label="标题"]'), 'the form')
  return page
}

type Page = Awaited<ReturnType<typeof open>>

/**
 * Setting the value alone raises no event, so the input event is sent by hand for the form to
 * notice.
 */
function type(page: Page, label: string, text: string) {
  const field = page.find<HTMLInputElement>(`[aria-label="${label}"]`)!
  field.value = text
  field.dispatchEvent(new Event('input'))
}

/** A draft from before, opened anew. */
async function resume(fields: object, query = '') {
  // The first page is there to sign the user in and to have a place for the draft. The stored
  // drafts are read before it is unmounted and put back afterwards, so that its leaving can't
  // change them.
  const page = await open('imageSend')
  // The key follows from the fields, so a test can work it out beforehand: {"title":"那边的湖"} has 16
  // characters and gives of-16-letters. The prefix also tells it from a key the form has made.
  postDraftsOf(me).write({ ...blankPost('image'), ...fields, key: `of-${JSON.stringify(fields).length}-letters` })
  const kept = storage.get('imageUcgCache')
  page.unmount()
  storage.set('imageUcgCache', kept || {})
  return mountPage(`/pages/square/public/imageSend${query}`, { as: 'lin', server, again: true })
}

it('says what is missing, the pictures first', async () => {
  const page = await open('imageSend')
  await page.tap('发布')
  await page.until(() => page.dialogs.includes('请至少上传一张图片'))
})

it('a draft goes on with its pictures once the line is back, and not before, and is sent once though an answer is lost', async () => {
  const [one, two] = [await picked('red'), await picked('blue')]
  // The file in the middle was never kept. Reading it finds nothing, so it is taken out, and two
  // pictures are left to be published.
  const page = await resume({ title: '雾里的湖', images: [one, 'local://lost.png', two], tag_list: ['看湖'] })
  await page.until(() => page.text.includes('看湖'), 'the draft')
  await page.until(() => {
    // The phone is laid aside: all is kept at once.
    document.dispatchEvent(new Event('visibilitychange'))
    // Once no local path is left in the kept draft, both uploads are done and their addresses have
    // been saved, all before anything is published.
    return !JSON.stringify(storage.get('imageUcgCache')).includes('local://')
  }, 'the uploads')

  // The post arrives, its answer doesn't.
  const { app } = server
  let tries = 0
  setTransport(async ({ url, headers, body }) => {
    // Counts the attempts to publish; other requests add 0.
    tries += Number(url.endsWith('square/Publish/addData'))
    // The server really handles the request, and only its answer is withheld.
    await app.inject({ method: 'POST', url, headers, payload: body as object })
    return undefined
  })
  // Only setTimeout is replaced, and it moves on with real time, so waiting still works while a
  // minute can be skipped below.
  vi.useFakeTimers({ toFake: ['setTimeout'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  await page.tap('发布')
  await page.until(() => page.text.includes('等待网络，恢复后自动发布'))
  await vi.advanceTimersByTimeAsync(60_000)
  // A minute without a line has brought no second attempt: the form waits for the line, not for a
  // timer.
  expect(tries).toBe(1)
  // Changed between the two attempts. The second one carries the same key, so the post that the
  // server has already takes the new title instead of getting a twin.
  type(page, '标题', '雾散了')
  connect(server)
  window.dispatchEvent(new Event('online'))
  await page.until(() => page.path.includes('square/info'))

  const [post, ...others] = await posts()
  expect(others).toEqual([])
  expect(post).toMatchObject({ title: '雾散了', images: [expect.stringMatching(/^\/store\//), expect.stringMatching(/^\/store\//)] })
  expect(postDraftsOf(me).list('image')[0]).toBeUndefined()
})

it('a post whose page is left while it is sent is no draft any more', async () => {
  // The picture has a server address already, so nothing has to be uploaded before the post is
  // sent.
  const page = await resume({ title: '湖边的灯', images: ['/pictures/scene/lake.svg'] })
  await page.until(() => page.find<HTMLInputElement>('[aria-label="标题"]')?.value)
  // Stays empty until the request to publish arrives; then it releases the answer to it. Other
  // requests stay open for good.
  let answer = () => {}
  setTransport(({ url }) => new Promise((resolve) => {
    if (url.endsWith('square/Publish/addData'))
      answer = () => resolve({ status: 200, body: { code: 1, msg: '', data: 1 } })
  }))
  await page.tap('发布')
  await page.until(() => page.dialogs.includes('发布中'))
  page.unmount()
  // The success comes after the page has gone, and the draft must be removed all the same.
  answer()
  await vi.waitFor(() => expect(postDraftsOf(me).list('image')[0]).toBeUndefined())
})

it('a post that stands in another window stays there, whatever is written and published here', async () => {
  const other = `of-${JSON.stringify({ title: '那边的湖' }).length}-letters`
  // Holding the key before the form opens plays the other window: the form can't take this draft
  // and starts a blank one under its own key.
  await hold(other)
  const page = await resume({ title: '那边的湖' })
  await page.until(() => page.dialogs.includes('正在另一个窗口中编辑'))
  type(page, '标题', '这边的湖')
  // dispatchEvent answers true unless the event is cancelled, so each round first has the form
  // save and then compares. Both drafts must be there, the foreign one unchanged.
  await page.until(() => document.dispatchEvent(new Event('visibilitychange')) && postDraftsOf(me).list('image').map(({ title }) => title).join() === '那边的湖,这边的湖')
  page.unmount()
  // With the hold gone, the next form may take that draft, and it stands first in the list.
  release(other)
  const again = await mountPage('/pages/square/public/imageSend', { as: 'lin', server, again: true })
  await again.until(() => again.find<HTMLInputElement>('[aria-label="标题"]')?.value === '那边的湖')
})

it('a plan that is passed on names the post, but for whoever has named it anew, and says who can open it', async () => {
  const { data: id } = await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '湖边三天', show_status: 'self' } })
  const titleOf = (page: Page) => page.find<HTMLInputElement>('[aria-label="标题"]')?.value
  // Yesterday's draft has no link to the plan, so the plan makes another post of it, with the
  // plan's name as its title.
  const fresh = await resume({ title: '昨天的草稿' }, `?planId=${id}`)
  await fresh.until(() => titleOf(fresh) === '湖边三天' && fresh.text.includes('私密计划，读者打不开'), 'the plan')
  // The server may have yesterday's post: it stays as it is.
  const isFirst = () => document.dispatchEvent(new Event('visibilitychange')) && postDraftsOf(me).list('image')[0]!.key.startsWith('of-')
  // The draft no longer has the key that resume() gave it: it was saved under a new one.
  expect(isFirst()).toBe(false)
  // This draft links the plan already. Opening it from the plan again must keep both its own title
  // and its key.
  const named = await resume({ title: '我的三天', link_plan_ids: [id] }, `?planId=${id}`)
  await named.until(() => named.text.includes('旅游攻略'), 'the plan')
  expect([titleOf(named), isFirst()]).toEqual(['我的三天', true])
})

it('says that the store refuses a file, and publishes without it', async () => {
  // happy-dom lays nothing out, so elements would have no width; the form is given one here.
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(345)
  // Called a PNG, but its content is no picture, so the store turns it down.
  const noPicture = await files.keep(new Blob(['?'], { type: 'image/png' }), 'png')
  const page = await resume({ title: '拒收的湖', images: [noPicture, await picked('green')] })
  await page.tap('发布')
  await page.until(() => page.dialogs.includes('有文件未能上传，请重试或移除'))
  // Publishing is held back until the refused file is taken out; the green picture then goes
  // alone.
  page.find('[aria-label="删除第1张图片"]')!.click()
  await page.tap('发布')
  await page.until(() => page.path.includes('square/info'))
  expect((await posts())[0]).toMatchObject({ title: '拒收的湖', images: [expect.stringMatching(/^\/store\//)] })
  vi.restoreAllMocks()
})

it('an editor changes what is touched, and keeps the rest', async () => {
  const place = { address: '北山街', address_name: '断桥', province_name: '浙江省', city_name: '杭州市', area_name: '西湖区', latitude: '30.26', longitude: '120.15' }
  const model = { ...blankPost('image'), ...place, title: '湖', content: '早', images: ['/pictures/place/1.svg'], tag_list: ['看湖'] }
  const { data: id } = await server.as('lin').call('square/Publish addData', { model })
  const page = await open(`imageEdit?id=${id}`)
  type(page, '正文', '晚')
  await page.tap('保存')
  await page.until(() => page.path.includes('square/info'))
  // Only the text was typed anew. Place and tags must come back unchanged, so the form has to send
  // along what it doesn't touch.
  expect(await read(id!)).toMatchObject({ ...place, title: '湖', content: '晚', tag_list: ['看湖'] })

  const again = await open(`imageEdit?id=${id}`)
  again.find('[aria-label="不显示地址"]')!.click()
  await again.tap('保存')
  await again.until(() => again.path.includes('square/info'))
  // Hiding the address clears the coordinates too, not just the words.
  expect(await read(id!)).toMatchObject({ address: '', address_name: '', city_name: '', latitude: '' })
})

it('whoever changes his post after somebody else has signed in in another window is told so, and waits for no line', async () => {
  const { data: id } = await server.as('lin').call('square/Publish addData', { model: { ...blankPost('image'), title: '湖', images: ['/pictures/place/1.svg'] } })
  const page = await open(`imageEdit?id=${id}`)
  type(page, '正文', '晚')
  // Another id in the shared storage is what this window would find if somebody else had signed in
  // in a second one. Any id other than `me` would do.
  storage.set('keptFor', me + 1)
  await page.tap('保存')
  await page.until(() => page.dialogs.includes('当前登录的是其他账号'))
  storage.set('keptFor', me)
})
