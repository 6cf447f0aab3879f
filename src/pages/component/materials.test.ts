// @vitest-environment happy-dom
import type { PlanItemRecord } from '@contract/records/plan'
import type { TestServer } from '../../../server/testing'
import type { PageQuery } from '@/kit'
import { blankFood, blankValue, newDays, newItem, newSubItem } from '@contract/records/plan'
import { connect, mountPage } from '@tests/mountPage'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { back, push, storage } from '@/kit'
import { services } from '../../../server/services'
import { freshServer } from '../../../server/testing'

/**
 * Takes the other fields from the blank text value and replaces the words alone.
 */
const textItem = (value: string) => ({ ...blankValue('text'), value })

// Stores 茶馆 with 早去 linked below it, edits the lower item through the page, and reads the server
// again. Saving the edited item in place of the whole material would lose 茶馆, which the last check
// would notice.
it('the first item below a material is changed, and the material stays', async () => {
  const server = await freshServer()
  const { call } = server.as('lin')
  const material: PlanItemRecord = { ...newItem(textItem('茶馆')), link: [newSubItem(textItem('早去'))] }
  const { data: materialId } = await call('plan/material/Oneself addData', { group_id: 0, components_type: 'text', components_json: material })
  const page = await mountPage('/pages/index/test', { server, as: 'lin' })
  // linkIndex 0 means link[0], not the material itself, so the field has to begin with 早去 and not
  // with 茶馆.
  await push('/pages/component/text', { groupId: 0, materialId, material, linkIndex: 0 })
  await page.until(() => page.find('textarea'))
  const field = page.find<HTMLTextAreaElement>('textarea')!
  expect(field.value).toBe('早去')
  // Setting a value by script fires no event. The page learns of the new words from the input
  // event sent after it.
  Object.assign(field, { value: '晚去' }).dispatchEvent(new Event('input'))
  // Not awaited, because the question about unsaved words comes up on the way back and is answered
  // further down. Waiting here could mean waiting for that answer.
  void back()
  await page.until(() => page.dialogs.includes('修改的内容还没有保存'))
  await page.tap('取消')
  await page.tap('确认')
  await page.until(() => !page.find('textarea'))
  const { data } = await call('plan/material/Oneself getList', { group_id: 0 })
  // An array has to match in length too, so this also proves that the save changed the one
  // material and added no second one.
  expect(data).toMatchObject([{ components_json: { value: { value: '茶馆' }, link: [{ value: { value: '晚去' } }] } }])
  page.unmount()
})

// Three versions meet in each round: the page is opened with 茶馆, the server already holds 酒馆, and
// the writer types 书店. Taking the words from elsewhere leaves 酒馆; taking his own stores 书店.
it('whoever changes what was changed elsewhere meanwhile chooses which words stay', async () => {
  const server = await freshServer()
  const { call } = server.as('lin')
  const { data: id } = await call('plan/material/Oneself addData', { group_id: 0, components_type: 'text', components_json: newItem(textItem('茶馆')) })
  const stored = async () => (await call('plan/material/Oneself getList', { group_id: 0 })).data![0]!.components_json
  // Read before the first edit and handed to the page in both rounds, so the page starts from 茶馆
  // each time while the server has moved on. That difference is what brings up the question.
  const material = await stored()
  const page = await mountPage('/pages/index/test', { server, as: 'lin' })
  for (const [choice, words] of [['别处写的', '酒馆'], ['我写的', '书店']] as const) {
    // Goes to the server past the page. In the second round it also puts 酒馆 there again, so that
    // round doesn't depend on how the first one ended.
    await call('plan/material/Oneself editData', { id: id!, group_id: 0, components_json: newItem(textItem('酒馆')) })
    await push('/pages/component/text', { groupId: 0, materialId: id, material })
    await page.until(() => page.find('textarea'))
    Object.assign(page.find('textarea')!, { value: '书店' }).dispatchEvent(new Event('input'))
    await page.tap('确认')
    await page.until(() => page.dialogs.includes('已在别处修改过'))
    await page.tap(choice)
    await page.until(() => !page.find('textarea'))
    expect(await stored()).toMatchObject({ value: { value: words } })
  }
  page.unmount()
})

// The list starts as 带上 with 雨伞, a friend makes it 海边带上 with 雨伞 and 泳衣, and the writer wants 山里带上.
// His title must win and 泳衣 must stay, even though the answer to his first save is lost and he
// saves a second time.
it('whoever has chosen his own title and got no answer keeps what a friend has put on the list', async () => {
  const server = await freshServer()
  const { call } = server.as('lin')
  const checklist = (title: string, ...names: string[]) => newItem({ ...blankValue('inventory'), title, list: names.map(name => ({ name, isOk: false })) })
  const { data: id } = await call('plan/material/Oneself addData', { group_id: 0, components_type: 'inventory', components_json: checklist('带上', '雨伞') })
  const stored = async () => (await call('plan/material/Oneself getList', { group_id: 0 })).data![0]!.components_json
  const material = await stored()
  await call('plan/material/Oneself editData', { id: id!, group_id: 0, components_json: checklist('海边带上', '雨伞', '泳衣') })
  const page = await mountPage('/pages/index/test', { server, as: 'lin' })
  await push('/pages/component/inventory', { groupId: 0, materialId: id, material })
  await page.until(() => page.find('input'))
  Object.assign(page.find('input')!, { value: '山里带上' }).dispatchEvent(new Event('input'))
  // Lets every request reach the server and drops just the answer to an edit that was accepted.
  // The words are then stored while the page believes that they aren't. An edit answered with
  // another code gets its answer through, so the question about the other version can still
  // appear.
  const inject = async (request: { url: string }) => {
    const reply = await server.app.inject(request)
    if (request.url.includes('editData') && reply.json().code === 1)
      throw new Error('no line')
    return reply
  }
  // A copy with another inject; the server object itself stays as it was, so stored() still gets
  // its answers.
  connect({ ...server, app: { inject } } as unknown as TestServer)
  await page.tap('确定')
  await page.until(() => page.dialogs.includes('已在别处修改过'))
  await page.tap('我写的')
  // The page can't tell that the save arrived, so the server is asked until the new title is
  // there. Restoring the line earlier could let the answer through and spoil the case.
  await vi.waitUntil(async () => JSON.stringify(await stored()).includes('山里带上'))
  connect(server)
  await page.tap('确定')
  // The second save may ask again or simply close the page. Either will do, as what counts is the
  // list that the server holds.
  await page.until(() => page.dialogs.includes('已在别处修改过') || !page.find('input'))
  expect(await stored()).toMatchObject({ value: { title: '山里带上', list: [{ name: '雨伞' }, { name: '泳衣' }] } })
  page.unmount()
})

// Opens the same untitled list twice: first to leave it untouched, then to paste into it and save.
// The stored list must have the default title and exactly three rows.
it('a checklist without a title gets one, is left without a question when nothing was changed, takes a pasted list line by line, and no row that was left blank', async () => {
  const server = await freshServer()
  const { call } = server.as('lin')
  const material = newItem({ ...blankValue('inventory'), list: [{ name: '身份证', isOk: false }] })
  const { data: materialId } = await call('plan/material/Oneself addData', { group_id: 0, components_type: 'inventory', components_json: material })
  const page = await mountPage('/pages/index/test', { server, as: 'lin' })
  const open = async () => {
    await push('/pages/component/inventory', { groupId: 0, materialId, material })
    // The material was made without a title of its own, so seeing 待办清单 here means that the page
    // has filled it in.
    await page.until(() => page.find<HTMLInputElement>('[aria-label="标题"]')?.value === '待办清单')
  }
  await open()
  // The title that the page filled in must not count as a change. A question would hold the page
  // open, and the wait below would never end.
  void back()
  await page.until(() => !page.find('[aria-label="标题"]'))
  await open()
  // A plain Event has no clipboardData, so it is added by hand. Of the four lines, 、护照 continues
  // the row 身份证, the second loses its dash, the empty one makes no row, and the last loses "2. "
  // but keeps the 1.5 of its own words.
  const pasted = Object.assign(new Event('paste', { cancelable: true }), { clipboardData: { getData: () => '、护照\n- 雨伞\n\n2. 1.5升水' } })
  page.find('[aria-label=事项名称]')!.dispatchEvent(pasted)
  // Adds a row that stays blank. The save has to leave it out, or the check would find four rows.
  await page.tap('添加待办事项')
  await page.tap('确定')
  await page.until(() => !page.find('[aria-label="标题"]'))
  const { data } = await call('plan/material/Oneself getList', { group_id: 0 })
  expect(data).toMatchObject([{ components_json: { value: { title: '待办清单', list: [{ name: '身份证、护照' }, { name: '雨伞' }, { name: '1.5升水' }] } } }])
  page.unmount()
})

it('what was begun for a day of a plan without a number waits there for its writer, and at no other day, plan or library', async () => {
  const server = await freshServer()
  // Days are told apart by their temp_id, which they have before the plan gets a number.
  const [day, next] = newDays(2).map(({ temp_id }) => temp_id)
  const open = async (query: PageQuery) => {
    const page = await mountPage('/pages/index/test', { server, as: 'lin', again: true })
    await push('/pages/component/inventory', query)
    await page.until(() => page.find('[aria-label="标题"]'))
    // Where the title should be empty there is nothing to wait for. The pause gives words that
    // come back late the time to show up, so that an empty field means something.
    await new Promise(resolve => setTimeout(resolve, 50))
    return page.find<HTMLInputElement>('[aria-label="标题"]')!
  }
  const ask = (planId: number, day = '') => ({ request: { planId, day, date: '', items: [], slot: { day } } })
  Object.assign(await open(ask(-1, day)), { value: '爬山' }).dispatchEvent(new Event('input'))
  // Lets the page take in the typed title before it is told that the window goes away.
  await nextTick()
  dispatchEvent(new Event('pagehide'))
  // The other day, the other plan and the library must all be empty. The last case finds 爬山 under
  // plan 7 though it was begun under -1: the words follow the day when its plan gets a number.
  // Coming last, it also shows that the empty answers before it weren't due to lost words.
  for (const [query, title] of [[ask(-1, next), ''], [ask(7, next), ''], [{ planId: 7 }, ''], [ask(7, day), '爬山']] as const)
    expect((await open(query)).value).toBe(title)
})

/**
 * The shop's name is in its card, so finding 楼外楼 in the stored text gives away a card that was
 * left behind.
 */
const shop = { id: 3, name: '楼外楼', address: '孤山路' }
it.each([
  { ...blankValue('location'), name: '楼外楼', latitude: 30.2, longitude: 120.1, storeInfo: shop },
  { ...blankValue('delicacy'), title: '美食', list: [{ ...blankFood(), name: '醋鱼', storeInfo: shop }] },
])('a $type that lies elsewhere now has no card of the shop any more', async (value) => {
  const server = await freshServer()
  const { call } = server.as('lin')
  const material = newItem(value)
  const { data: materialId } = await call('plan/material/Oneself addData', { group_id: 0, components_type: value.type, components_json: material })
  const page = await mountPage('/pages/index/test', { server, as: 'lin' })
  await push(`/pages/component/${value.type}`, { groupId: 0, materialId, material })
  await page.tap('选择地点')
  await page.until(() => page.path.includes('continuous'))
  // Plays the choice of a place: the result is put into the storage, where the editor picks it up
  // after going back.
  storage.set('selectLocation', { title: '灵隐寺', location: { lat: 30.24, lng: 120.09 } })
  await back()
  // One of the two pages has the name in an input, whose value isn't part of the page's text, so
  // both places are looked at.
  await page.until(() => page.text.includes('灵隐寺') || page.find<HTMLInputElement>('[aria-label=地点名称]')?.value === '灵隐寺')
  await page.tap('确认')
  await page.until(() => page.path.includes('test'))
  // The lookahead refuses 楼外楼 anywhere in the text, and the rest demands 灵隐寺. This works on one
  // line, which JSON.stringify gives without an indent.
  expect(JSON.stringify((await call('plan/material/Oneself getList', { group_id: 0 })).data)).toMatch(/^(?!.*楼外楼).*灵隐寺/)
  page.unmount()
})

it.each([
  { ...blankValue('location'), name: '楼外楼', latitude: 30.2, longitude: 120.1, img: '/store/old.jpg' },
  { ...blankValue('delicacy'), title: '美食', list: [{ ...blankFood(), name: '醋鱼', img: '/store/old.jpg' }] },
])('a picture for a $type that is found late doesn\'t undo what its writer has done with the picture meanwhile', async (value) => {
  let find = (_: { url: string, stored: boolean }) => {}
  // A promise runs its function at once, so find is already the resolver when the page asks. The
  // search stays open until the test answers it.
  const asked = vi.spyOn(services.pictures, 'find').mockReturnValue(new Promise((resolve) => { find = resolve }))
  const page = await mountPage('/pages/index/test', { as: 'lin' })
  await push(`/pages/component/${value.type}`, { groupId: 0, materialId: 1, material: newItem(value) })
  await page.tap('一键配图')
  // The picture must be removed after the search has begun and before it is answered; removed
  // earlier, it would not test the late answer.
  await page.until(() => asked.mock.calls.length)
  page.find('[aria-label=删除图片]')!.click()
  await page.until(() => !page.find('[aria-label=删除图片]'))
  find({ url: '/store/lake.jpg', stored: true })
  // Once the notice of the search is gone, the answer has been dealt with. Checked sooner, the
  // missing picture would prove nothing.
  await page.until(() => !page.dialogs.includes('查找中'))
  expect(page.find('[aria-label=删除图片]')).toBeNull()
  // The spy sits on services that other tests share, so the real search is put back.
  asked.mockRestore()
  page.unmount()
})
