// @vitest-environment happy-dom
import type { TestServer } from '../../../server/testing'
import { newDays } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { beforeEach, expect, it, vi } from 'vitest'
import { tellChange } from '@/composables/useChanges'
import { back, bigStorage, push, storage, switchTab } from '@/kit'
import { hold } from '@/store/holds'
import { draftsOf } from '@/store/planDrafts'
import { freshServer } from '../../../server/testing'

const tab = '/pages/index/travels'
let server: TestServer
let ids: Record<string, number>

const lin = () => server.as('lin')

/**
 * The id -1 asks for a new plan. The id that comes back is kept under the plan's name, so tests
 * can address a plan by name; a second plan of the same name would replace the first one's id.
 */
async function makePlan(name: string, as = lin()) {
  ids[name] = (await as.call('plan/Plan editPlan', { model: { id: -1, name, plan_json: { list: newDays(1), map: {} } } })).data!
}

// The tests remove, archive and pin plans, so each starts with a server of its own. The plans are
// made in the order 湖, 山, 海 and the list has the newest first, hence the 海山湖 below.
beforeEach(async () => {
  server = await freshServer()
  ids = {}
  for (const name of ['湖', '山', '海'])
    await makePlan(name)
})

/**
 * Mounts a list as lin and waits until it has plans or says that there are none, so that what
 * follows doesn't act on a page that is still loading.
 */
async function open(path = tab) {
  const page = await mountPage(path, { server, as: 'lin' })
  // Joins the titles in the order in which they stand, so one string such as 海山湖 checks both
  // content and order.
  const names = () => [...page.element.querySelectorAll('li h3')].map(name => name.textContent!.trim()).join('')
  await page.until(() => names() || page.text.includes('创建旅行计划'))
  return {
    page,
    names,
    shows: (wanted: string) => page.until(() => names() === wanted, `${wanted} in place of ${names()}`),
    /** Opens a plan's actions and chooses one. */
    async act(name: string, action: string) {
      // The row is looked up at the moment of the call, since pinning and reloading move the rows.
      // It is found by a part of its text, so a name shouldn't occur in another row.
      const row = [...page.element.querySelectorAll('li')].find(row => row.textContent!.includes(name))!
      row.querySelector<HTMLElement>('[aria-label="更多操作"]')!.click()
      await page.tap(action)
    },
    mark: (name: string) => page.find(`[role="checkbox"][aria-label="${name}"]`)!.click(),
  }
}

it('an action is for the plan that was tapped, wherever it stands by then', async () => {
  const { page, act, shows } = await open()
  await shows('海山湖')
  await act('湖', '置顶计划')
  await shows('湖海山')
  // The question about 山 stays open while the list changes beneath it. 山 is third in 湖海山, and
  // fourth in 湖林海山 once 林 has come. An action that remembered the position would now archive 海.
  await act('山', '归档计划')
  await makePlan('林')
  await push('/pages/public/richtext?id=2')
  // Announced while another page is on top, so the list is fetched anew and 林 comes in.
  tellChange('plan')
  await back()
  await shows('湖林海山')
  await page.tap('确定')
  await shows('湖林海')
})

it('what is refused stays where it is', async () => {
  const { page, act, shows } = await open()
  // Removed directly on the server, so the page still shows the plan and its action is refused.
  await lin().call('plan/Plan removePlan', { plan_id: ids.山! })
  await act('山', '归档计划')
  await page.tap('确定')
  await page.until(() => page.dialogs.includes('没有权限'))
  await shows('海山湖')
})

it('several plans at once: only those that show their mark, and it says how many were refused', async () => {
  const { page, act, mark } = await open()
  await act('湖', '批量模式')
  mark('湖')
  mark('山')
  mark('海')
  await page.until(() => page.text.includes('批量删除(3)'))
  // Archiving one of the three marked plans takes it out of the list and out of the selection, so
  // the count falls from 3 to 2. A mark that stayed behind unseen would have 海 deleted with the
  // others.
  await act('海', '归档计划')
  await page.tap('确定')
  await page.until(() => page.text.includes('批量删除(2)'))

  // Of the two plans still marked, 山 is now gone from the server and 湖 is there, so one deletion
  // fails and one succeeds.
  await lin().call('plan/Plan removePlan', { plan_id: ids.山! })
  await page.tap('批量删除(2)')
  await page.tap('删除')
  await page.until(() => page.dialogs.includes('1个计划删除失败'))
  await page.until(() => page.text.includes('创建旅行计划'))
  // 海 has to be found in the archive, which proves that the deletion didn't reach it.
  const archived = await lin().call('plan/Plan getMyList', { is_finish: 1 })
  expect(archived.data!.map(({ name }) => name)).toEqual(['海'])
})

it('collections narrow the list, and give way to all plans when they are deleted', async () => {
  const { page, act, shows } = await open()
  const name = async (text: string) => {
    // Takes the last field, which belongs to the question opened most recently.
    const field = [...page.element.querySelectorAll<HTMLInputElement>('.question input')].at(-1)!
    field.value = text
    // Setting the value from code fires nothing, so the event is needed for the component to
    // notice the text.
    field.dispatchEvent(new Event('input'))
    await page.tap('保存')
  }
  await page.tap('创建合集+')
  // A name of blanks alone counts as empty and is refused.
  await name(' ')
  await page.until(() => page.dialogs.includes('请输入合集名称'))
  await act('湖', '加入合集')
  await page.tap('新建合集')
  await name('江南')
  await page.until(() => page.text.match(/#江南/g)?.length === 2)
  page.find('.collection')!.click()
  await page.until(() => page.dialogs.includes('添加成功'))
  page.find('.chip:nth-child(2)')!.click()
  await shows('湖')

  page.find('[aria-label="合集列表"]')!.click()
  await page.until(() => page.find('[aria-label="删除江南"]'))
  // The list is narrowed to this very collection when it is deleted. A filter that stayed would
  // leave the user with an empty list.
  page.find('[aria-label="删除江南"]')!.click()
  await page.tap('删除')
  await shows('海山湖')
})

it('a new plan that was never saved goes on with its days', async () => {
  const { id } = (await lin().call('user/Info getUserIndexInfoSelf', {})).data!
  const draft = { id: -1, key: 'draft-of-lin', head: { name: '还没保存' }, days: newDays(4), time: 1 }
  // This draft is the newer one, with time 2 against 1, so picking the latest without regard to
  // who is writing it would offer the wrong plan.
  const elsewhere = { ...draft, key: 'of-another-window', head: { name: '正在写' }, time: 2 }
  // Marks the draft as in use by another window. It has to happen before the page opens and looks
  // for something to offer.
  await hold(elsewhere.key)
  await draftsOf(id).write(draft)
  await draftsOf(id).write(elsewhere)
  const { page } = await open()
  await page.until(() => page.text.includes('您有一条新建的计划未保存'))
  await page.tap('继续编辑')
  await page.until(() => page.path.startsWith('/pages/travels/third') && page.text.includes('第4天'))
  // Four days rather than the usual one show that the draft's content was saved, not just its
  // name.
  await expect.poll(async () => (await lin().call('plan/Plan getMyList', { search: '还没保存' })).data?.map(({ day }) => day)).toEqual([4])
  // The saved draft is cleared away, while the one that is held elsewhere remains untouched.
  await expect.poll(() => draftsOf(id).list()).toEqual([elsewhere])
})

it('a plan that leaves the archive is back on the tab', async () => {
  await lin().call('plan/Plan setPlanFinish', { plan_id: ids.山!, mode: 1 })
  const { page, shows, act } = await open('/pages/user/file')
  await shows('山')
  await act('山', '取消归档')
  await page.tap('确定')
  await page.until(() => page.text.includes('暂无归档计划'))
  // The tab keeps its own list and learns from this announcement that it has to read it again.
  expect(page.told).toContain('plan')
})

it('whose session the server has ended is led to the login, and sees no empty account', async () => {
  const { page, shows } = await open()
  await shows('海山湖')
  storage.set('token', 'ended')
  // Makes the list ask the server again, now with a session that it refuses. That answer must lead
  // to the login and not be taken for a list without plans.
  tellChange('plan')
  await page.until(() => page.path.startsWith('/pages/login/login'))
  expect(page.text).not.toContain('创建旅行计划')
})

it('without a line, trips that were made or joined since the lists were last seen stand there, too', async () => {
  // Taken before the spy is in place; otherwise the replacement would call itself without end.
  const { set } = bigStorage
  // Still stores as before, but reports success whatever the real result was.
  const phone = vi.spyOn(bigStorage, 'set').mockImplementation((...given) => set(...given).then(() => true))
  const { page, shows } = await open()
  await shows('海山湖')
  await makePlan('林')
  await makePlan('友', server.as('mei'))
  // The invitation's id is what lin needs in order to join, so the plan of mei becomes one of
  // lin's shared trips.
  const invitation = await server.as('mei').call('plan/Friend addShareLog', { plan_id: ids['友']!, share_group: 'all' })
  await lin().call('plan/Friend addPlan', { id: invitation.data! })
  for (const name of ['林', '友']) {
    await push(`/pages/travels/info?id=${ids[name]}`)
    // Going back too early could leave the plan unstored, so this waits until it is listed among
    // those at hand.
    await page.until(() => storage.get('atHand').includes(`plan ${ids[name]}`))
    await back()
  }

  const inject = async () => Promise.reject(new Error('no line'))
  // Requests now fail as they do without a line, and the storage of the first page is kept, so
  // whatever shows comes from the phone.
  const later = await mountPage(tab, { server: { ...server, app: { inject } } as never, again: true })
  const names = () => [...later.element.querySelectorAll('li h3')].map(name => name.textContent!.trim()).join('')
  // 林 was made after the list had been seen, yet stands on top as the newest. The joined plan is
  // looked for under 共同游玩.
  await later.until(() => names() === '林海山湖', names())
  await later.tap('共同游玩')
  await later.until(() => names().includes('友'), names())
  phone.mockRestore()
})

it('asks a stranger who he is at every visit', async () => {
  const { page, shows } = await open()
  await shows('海山湖')
  await switchTab('/pages/index/index')
  // The token goes while another tab is shown, so the tab, which has been open before, must check
  // again on its second visit.
  storage.remove('token')
  await switchTab(tab)
  await page.until(() => page.path.startsWith('/pages/login/login'))
})
