// @vitest-environment happy-dom
import { blankValue, newDays, newItem, newSubItem } from '@contract/records/plan'
import { connect, mountPage } from '@tests/mountPage'
import { beforeAll, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { nextTick } from 'vue'
import { bigStorage, clipboard } from '@/kit'
import { freshServer } from '../../../server/testing'
// Loaded before a page waits for them.
import './components/info/ViewerSheets.vue'
import './components/info/tools.vue'
import './components/info/more.vue'

let server: Awaited<ReturnType<typeof freshServer>>
/**
 * Set anew before each test, while the server and its accounts stay the same for the whole file.
 */
let id: number

const call = (who: string) => server.as(who).call
const idOf = async (who: string) => (await call(who)('user/Info getUserIndexInfoSelf', {})).data!.id
/**
 * What the server holds, as opposed to what a page shows. By default it is read as the author, who
 * may see his plan under any status.
 */
const read = async (who = 'author') => (await call(who)('plan/Plan getData', { plan_id: id })).data as { show_status: string, name: string, pass: string, discuss_count: number }

beforeAll(async () => {
  server = await freshServer()
  const [author, member] = [await idOf('author'), await idOf('member')]
  await call('author')('friend/Follow editFollow', { to_user_id: member, type: 1 })
  await call('member')('friend/Follow editFollow', { to_user_id: author, type: 1 })
})

// Each test gets a plan of its own, so one that is deleted, closed or renamed doesn't disturb the
// next. Copying it costs 6.6, and the member belongs to it from the start.
beforeEach(async () => {
  id = (await call('author')('plan/Plan editPlan', { model: { id: -1, name: '湖边三天', copy_group: 'pay', copy_price: '6.6' } })).data!
  await call('author')('plan/Friend addFriend', { plan_id: id, add_user_id: await idOf('member') })
})

/**
 * The taps follow one another in the given order, and only once the plan is shown, so a test can
 * begin deep inside a sheet.
 */
async function open(as: string | undefined, ...taps: string[]) {
  const page = await mountPage(`/pages/travels/info?id=${id}`, { as, server })
  await page.until(() => page.find('#allView'), 'the plan')
  for (const text of taps)
    await page.tap(text)
  return page
}

type Page = Awaited<ReturnType<typeof open>>

/**
 * Doesn't wait for the page to react, so whoever needs the result has to wait for it himself.
 */
function type(page: Page, placeholder: string, text: string) {
  const field = page.find<HTMLInputElement>(`[placeholder="${placeholder}"]`)!
  field.value = text
  field.dispatchEvent(new Event('input'))
}

it('no trip has cost 0 because there is no line', async () => {
  const page = await open('author')
  // The line is cut after the plan has loaded and before the tools ask for their numbers. What is
  // unknown has to appear as a dash, since a 0 would pass for a real amount.
  connect({ ...server, app: { inject: () => Promise.reject(new Error('offline')) } as never })
  await page.tap('工具栏')
  await page.until(() => page.text.includes('花费-预算-游记-'))
  page.find('[aria-label="更多"]')!.click()
  await page.until(() => page.text.includes('-上传游记-行程花费-同行人数'))
  connect(server)
  page.unmount()
})

it.each([
  ['author', ['删除', '邀请好友', '素材库', '快速排序', '记录第一条游记'], ['退出', '分享好友', '可解锁全部模块']],
  ['member', ['退出', '素材库', '快速排序', '记录第一条游记'], ['删除', '邀请好友', '分享好友', '可解锁全部模块']],
  ['stranger', ['可解锁全部模块', '分享好友', '￥6.6'], ['删除', '退出', '邀请好友', '素材库', '快速排序', '花费']],
  [undefined, ['可解锁全部模块', '分享好友'], ['删除', '退出', '素材库']],
])('offers %s his tools', async (who, seen, hidden) => {
  const page = await open(who, '工具栏')
  // Read afresh at each call, because the pane changes while it loads; as long as there is none,
  // its text is empty.
  const pane = () => page.find('.tools-pane')?.textContent ?? ''
  // Waits for everything that belongs there before looking for what doesn't: in a pane still
  // loading, the hidden tools would be missing for the wrong reason.
  await page.until(() => seen.every(text => pane().includes(text)), seen.join())
  expect(hidden.filter(text => pane().includes(text))).toEqual([])
  page.unmount()
})

it('changes who may see the plan, and nothing else of it', async () => {
  const page = await open('author', '工具栏', '访问权限', '仅密码可见')
  // The open page still has the old name. If its save sent more than the access rule, 湖边三天 would
  // come back and the new name would be lost.
  await call('member')('plan/Plan editPlan', { model: { id, name: '改名了' } })
  expect(page.text).toContain('名称和封面仍然所有人可见')
  // The letter is dropped on the way, so the server is to hold 246810.
  type(page, '填写密码', '24x6810')
  await page.tap('确定')
  await page.until(() => page.find('.access')!.textContent!.includes('仅密码'), 'the new rule')
  expect(await read()).toMatchObject({ show_status: 'pass', pass: '246810', name: '改名了' })
  // A password closes the plan's contents but doesn't take it out of the search: its name finds
  // it, and its cover comes along, as the sheet has said.
  expect((await call('stranger')('plan/plan searchPlan', { search: '改名了' })).data).toMatchObject([{ image: expect.any(String) }])

  // Removed behind the page's back, so the next change is refused. The page must then go on
  // showing the password rule that was in force, not the one that was tapped.
  await call('author')('plan/Plan removePlan', { plan_id: id })
  await page.tap('访问权限')
  await page.tap('仅自己可见')
  // What somebody has paid for stays open to him.
  expect(page.text).toContain('付费购买过的人仍能查看')
  await page.tap('确定')
  await page.until(() => page.dialogs.includes('您没有权限修改该计划'), 'the refusal')
  expect(page.find('.access')!.textContent).toContain('仅密码')
  page.unmount()
})

it('a plan whose opening got no answer shows that it is open, and what a slow line still brings of that never opens it again', async () => {
  await call('author')('plan/Plan editPlan', { model: { id, show_status: 'self' } })
  const page = await open('author', '工具栏')
  // Holds every editPlan request so that it can be delivered a second time. The first one does
  // reach the server, but its answer is thrown away: push gives the new length, which is 1 for
  // that request alone.
  const late: (() => unknown)[] = []
  const inject = async (request: { url: string }) => {
    const reply = await server.app.inject(request)
    if (request.url.includes('editPlan') && late.push(() => server.app.inject(request)) === 1)
      throw new Error('no line')
    return reply
  }
  connect({ ...server, app: { inject } } as unknown as typeof server)
  await page.tap('访问权限')
  await page.tap('所有人可见')
  await page.tap('确定')
  await page.until(() => page.dialogs.includes('网络异常'))
  // The app can't know whether the opening arrived. It shows the plan as open, so that its author
  // sees a reason to close it again.
  await expect.poll(() => page.text).toContain('访问权限所有人')
  await page.tap('仅自己可见')
  await page.tap('确定')
  await expect.poll(async () => (await read()).show_status).toBe('self')
  // The first request, the opening, arrives once more after the closing. The plan has to stay
  // closed.
  await late[0]!()
  expect((await read()).show_status).toBe('self')
  page.unmount()
})

it('a plan that was closed elsewhere stays so when a slow line brings the opening that was sent from its page before', async () => {
  await call('author')('plan/Plan editPlan', { model: { id, show_status: 'self' } })
  const page = await open('author', '工具栏')
  // Unlike in the test before, the request doesn't reach the server at all when it is sent. A copy
  // of it is kept and delivered when this is called.
  let bring: (() => unknown) | undefined
  const inject = async (request: { url: string }) => {
    if (!request.url.includes('editPlan'))
      return server.app.inject(request)
    const sent = structuredClone(request)
    bring = () => server.app.inject(sent)
    throw new Error('no line')
  }
  connect({ ...server, app: { inject } } as unknown as typeof server)
  await page.tap('访问权限')
  await page.tap('所有人可见')
  await page.tap('确定')
  await page.until(() => page.dialogs.includes('网络异常'))
  // With its page gone, nothing on the phone can correct the late opening any more; it is left to
  // the server to turn it away.
  page.unmount()
  // The plan was closed all along, so this save changes no status. Even so, the opening sent
  // before it must not count afterwards.
  await call('author')('plan/Plan editPlan', { model: { id, show_status: 'self' } })
  await bring!()
  expect((await read()).show_status).toBe('self')
})

it.each(['self', 'follow'] as const)('a plan for %s with tickets opens to others once its author agrees that they see them', async (before) => {
  // An item of the traffic kind with a picture is what counts as a ticket here, and brings up the
  // question.
  const list = newDays(1).map(day => ({ ...day, componentList: [newItem({ ...blankValue('traffic'), images: ['/store/ticket.jpg'] })] }))
  await call('author')('plan/Plan editPlan', { model: { id, show_status: before, plan_json: { list, map: {} } } })
  const page = await open('author', '工具栏')
  // Both answers are given on the same page: 取消 has to leave the status as it was, and the next
  // try must ask again before 仍然公开 opens the plan.
  for (const [answer, after] of [['取消', before], ['仍然公开', 'all']] as const) {
    await page.tap('访问权限')
    await page.tap('所有人可见')
    await page.tap('确定')
    await page.until(() => page.dialogs.includes('票根可能写着姓名'), 'the question')
    await page.tap(answer)
    // The question has to be gone before the next round, or its waiting would be satisfied by the
    // old one.
    await page.until(() => !page.dialogs.includes('票根可能写着姓名'), 'no question')
    await expect.poll(async () => (await read()).show_status).toBe(after)
  }
  page.unmount()
})

it('a ticket that a friend adds while its author opens a plan to all is asked about, too', async () => {
  await call('author')('plan/Plan editPlan', { model: { id, show_status: 'self' } })
  // The opening is chosen but not yet confirmed, so the ticket saved next is one that this page
  // has never loaded.
  const page = await open('author', '工具栏', '访问权限', '所有人可见')
  const list = newDays(1).map(day => ({ ...day, componentList: [newItem({ ...blankValue('traffic'), images: ['/store/ticket.jpg'] })] }))
  await call('member')('plan/Plan editPlan', { model: { id, plan_json: { list, map: {} } } })
  await page.tap('确定')
  await page.until(() => page.dialogs.includes('计划已被其他成员修改'))
  // The first confirmation only tells that the plan was changed, and opens nothing. The second one
  // goes by the newer plan and therefore asks about the ticket.
  expect((await read()).show_status).toBe('self')
  await page.tap('确定')
  await page.until(() => page.dialogs.includes('票根可能写着姓名'), 'the question')
  await page.tap('仍然公开')
  await expect.poll(async () => (await read()).show_status).toBe('all')
  page.unmount()
})

it('a checklist that its reader keeps for other trips comes without what he has packed for this one', async () => {
  const checklist = newSubItem({ ...blankValue('inventory'), list: [{ name: '雨伞', isOk: false }] })
  const list = newDays(1).map(day => ({ ...day, componentList: [{ ...newItem({ ...blankValue('location'), name: '断桥' }), link: [checklist] }] }))
  await call('author')('plan/Plan editPlan', { model: { id, plan_json: { list, map: {} } } })
  // The tick is saved through plan/Cache, apart from the plan's days, where the umbrella remains
  // unpacked. The page shows both together.
  await call('author')('plan/Cache editInventory', { plan_id: id, change: { temp_id: checklist.temp_id, index: 0, name: '雨伞', isOk: true } })
  const page = await open('author')
  // The checklist hangs on the place as a link and appears only after its head has been opened.
  page.find('.linked > .head')!.click()
  const row = () => page.find(`[data-item="${checklist.temp_id}"]`)
  await page.until(() => row()?.querySelector('[aria-checked=true]'), 'the tick')
  // A plain event dressed up with the fields of a pointer. No pointerup follows, so the press is
  // held until the menu appears.
  row()!.dispatchEvent(Object.assign(new Event('pointerdown', { bubbles: true }), { pointerId: 1, isPrimary: true, button: 0 }))
  await page.tap('放入我的素材库')
  await page.tap('默认')
  await page.until(() => page.dialogs.includes('添加成功'))
  // The page showed the tick when the checklist was kept, yet the copy among the materials has to
  // begin with isOk false again.
  expect((await call('author')('plan/material/Oneself getList', { group_id: 0 })).data).toMatchObject([{ components_json: { value: { list: [{ name: '雨伞', isOk: false }] } } }])
  page.unmount()
})

it.each([['author', '删除', '删除成功'], ['member', '退出', '已退出计划']])('%s leaves it for good', async (who, way, told) => {
  const { set } = bigStorage
  // The writing really takes place; only its result is replaced, so that it counts as done
  // whatever the storage of the test environment answers.
  const phone = vi.spyOn(bigStorage, 'set').mockImplementation((...given) => set(...given).then(() => true))
  onTestFinished(() => phone.mockRestore())
  const page = await open(who, '工具栏', way)
  await page.until(() => page.dialogs.includes('提示'), 'the question')
  const kept = () => bigStorage.get(`atHand:plan ${id}`)
  // The plan has to be on the phone before it is left. Otherwise finding nothing there at the end
  // would prove nothing.
  await expect.poll(kept).toMatchObject({ id })
  await page.tap(way)
  await page.until(() => page.dialogs.includes(told), told)
  await page.until(() => !page.path.startsWith('/pages/travels/info'), 'another page')
  expect(page.told).toContain('plan')
  // Without a line, too, it is among his plans no more.
  expect(await kept()).toBe('')
  page.unmount()
})

it('sells a copy: a refused payment takes nothing, and who has paid keeps his right', async () => {
  const page = await open('buyer', '复制本计划', '确认')
  await page.until(() => page.dialogs.includes('¥6.6'), 'the price')
  await page.tap('支付失败')
  await page.tap('我知道了')
  // Tried past the page: code 5 shows that the server still asks for the payment after the failed
  // one.
  expect(await call('buyer')('plan/Plan copyPlan', { plan_id: id })).toMatchObject({ code: 5 })

  await page.tap('复制本计划')
  await page.tap('确认')
  await page.tap('确认支付')
  await page.until(() => page.dialogs.includes('复制成功请选择操作'), 'the copy')
  // A second copy right after the paid one goes through with code 1 and without another payment,
  // so it is the right to copy that was bought, not a single copy.
  expect(await call('buyer')('plan/Plan copyPlan', { plan_id: id })).toMatchObject({ code: 1 })
  page.unmount()
})

it('asks who isn\'t signed in before he writes; what others write is answered, liked and taken away', async () => {
  // With the group plan, pid is the plan's own id, which makes this a comment of its own rather
  // than an answer to another.
  await call('member')('plan/Discuss addData', { model: { plan_id: id, pid: id, group: 'plan', content: '几点去？', images: [], link_user: [] } })
  const guest = await open(undefined)
  guest.find('[aria-label^=评论]')!.click()
  await guest.until(() => guest.text.includes('几点去？'), 'the comment')
  await guest.tap('几点去？')
  await guest.until(() => guest.path === '/pages/login/login', 'the login')
  guest.unmount()

  const page = await open('author')
  page.find('[aria-label^=评论]')!.click()
  await page.tap('几点去？')
  // The placeholder names whom the answer goes to, and the typing below finds its field by it.
  await page.until(() => page.find<HTMLTextAreaElement>('textarea')?.placeholder === '回复@member', 'the field')
  type(page, '回复@member', '六点')
  await page.until(() => page.find('[aria-label=发送]'), 'the button')
  page.find('[aria-label=发送]')!.click()
  await page.until(() => page.text.includes('六点') && page.find('[aria-label="评论 2"]'), 'the answer')

  page.find('[aria-label="赞 0"]')!.click()
  await page.until(() => page.find('[aria-label="赞 1"]'), 'the like')
  page.find('.delete')!.click()
  await page.tap('确定')
  // Of the two comments one is left, and the number on the page and the server's discuss_count
  // have to agree on that.
  await page.until(() => page.find('[aria-label="评论 1"]'), 'one comment less')
  expect((await read()).discuss_count).toBe(1)
  page.unmount()
})

it('whose own answers were the first ones still finds the others after he has taken them away', async () => {
  // For the group plan, pid stays the plan's id; for an answer, the id of the comment is given
  // together with the group comment.
  const say = (who: string, content: string, pid = id, group: 'plan' | 'comment' = 'plan') => call(who)('plan/Discuss addData', { model: { plan_id: id, pid, group, content, images: [], link_user: [] } })
  const { data: first } = await say('member', '几点去？')
  // Sent one after the other, so the order is certain: the author's two answers come before the
  // member's.
  for (const [who, words] of [['author', '六点'], ['author', '或者七点'], ['member', '那就七点']] as const)
    await say(who, words, first!, 'comment')
  const page = await open('author')
  page.find('[aria-label^=评论]')!.click()
  for (const words of ['六点', '或者七点']) {
    await page.until(() => page.text.includes(words), words)
    page.find('.replies .delete')!.click()
    await page.tap('确定')
    // The next round takes the first delete button it finds. Were the old answer still there, that
    // would be the wrong one.
    await page.until(() => !page.text.includes(words), `${words} gone`)
  }
  // Three answers less the two that were taken away leave 1. The member's has not been opened yet,
  // and must still be offered although the ones before it are gone.
  await page.tap('查看全部1条回复')
  await page.until(() => page.text.includes('那就七点'), 'the other\'s answer')
  page.unmount()
})

it('a comment that was begun waits below its plan, by whatever way that is opened', async () => {
  const page = await open('author')
  page.find('[aria-label^=评论]')!.click()
  await page.tap('爱评论的人运气都不会差~')
  await page.until(() => page.find('textarea'), 'the field')
  Object.assign(page.find('textarea')!, { value: '带伞吗' }).dispatchEvent(new Event('input'))
  // Gives the page a moment to take in the typed text before the second one is mounted. The
  // comment is never sent.
  await nextTick()
  // The same plan under a differently written address: a draft kept by address instead of by plan
  // wouldn't be found here.
  const again = await mountPage(`/pages/travels/info?new=1&id=${id}`, { server, as: 'author', again: true })
  await again.until(() => again.find('[aria-label^=评论]'), 'the plan')
  again.find('[aria-label^=评论]')!.click()
  await again.until(() => again.text.includes('带伞吗'), 'the comment')
  again.unmount()
})

it('an invitation leads through the login into the plan', async () => {
  const page = await open('author', '工具栏', '邀请好友', '仅密码可加入')
  type(page, '填写数字密码', '1234')
  await page.tap('确定')
  await page.until(() => page.dialogs.includes('快去邀请你的好友加入吧~'), 'the invitation')
  await page.tap('邀请')
  await page.until(() => page.dialogs.includes('链接已复制'), 'the word that it was copied')
  // The link comes from the clipboard, as a friend would get it. Its host is dropped, since pages
  // are mounted by path and query.
  const { pathname, search } = new URL(await clipboard.read())
  page.unmount()

  const guest = await mountPage(pathname + search, { server })
  await guest.until(() => guest.text.includes('湖边三天'), 'the plan\'s name')
  await guest.tap('加入计划')
  await guest.until(() => guest.dialogs.includes('请输入加入密码'), 'the question for the password')
  // The password is typed before the login is asked for, so it has to outlast the change of pages.
  type(guest, '填写加入密码', '1234')
  await guest.tap('加入计划')
  await guest.until(() => guest.path === '/pages/login/login', 'the login')
  guest.unmount()

  connect(server)
  // The same link after signing in. The password is waiting in its field without being typed
  // again, and the next tap leads straight into the plan.
  const friend = await mountPage(pathname + search, { as: 'friend', server })
  await friend.until(() => friend.find<HTMLInputElement>('[placeholder=填写加入密码]')?.value === '1234', 'the typed password')
  await friend.tap('加入计划')
  await friend.until(() => friend.path === `/pages/travels/info?id=${id}`, 'the plan')
  friend.unmount()
})
