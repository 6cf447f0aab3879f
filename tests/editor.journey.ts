/*
 * Drives the plan editor on a phone in the browser, from the choice of days to a saved plan,
 * against one app that is started once for these tests. `makePlan` leaves a new, still unsaved
 * plan open in the editor; `add`, `addText` and `save` then work on whatever plan the given phone
 * shows, so a test has to open the editor first. Cards are found through lazy locators, which
 * follow the list as it changes. What was saved is judged from the page after a reload, from a
 * second phone or from the server's own answer.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { button, pickPhoto, startLumatra } from './browser'

let lumatra: Awaited<ReturnType<typeof startLumatra>>
beforeAll(async () => void (lumatra = await startLumatra()))
afterAll(() => lumatra.stop())

/** From the chooser of everything that a plan can hold. */
async function add(phone: Page, kind: string) {
  await button(phone, '更多').last().tap()
  // The exact match keeps a kind from being taken for a longer label that contains its word.
  await phone.getByRole('dialog').getByText(kind, { exact: true }).tap()
}

async function addText(phone: Page, words: string) {
  await add(phone, '文本')
  await phone.getByPlaceholder('请输入文本内容').fill(words)
  await button(phone, '收起').tap()
}

/** An impatient finger taps twice, and is asked once. */
async function save(phone: Page) {
  // Both clicks happen in one script run, so the second comes before any promise of the first can
  // settle. Two taps from the test would leave time between them.
  await button(phone, '保存').first().evaluate((key: HTMLElement) => [1, 2].forEach(() => key.click()))
  await button(phone, '继续编辑').tap()
}

/** A plan of two days with two places and the way between them. */
async function makePlan(phone: Page, name: string) {
  // The later choice holds: one day, to which 加天 adds the second further down.
  for (const days of ['2天', '1天'])
    await phone.getByText(days, { exact: true }).tap()
  await button(phone, '下一步').tap()
  await phone.getByPlaceholder('计划名称').fill(name)
  await button(phone, '封面图').tap()
  await pickPhoto(phone)
  // The button bears this name once there is a cover, so the plan isn't created before the picture
  // has arrived.
  await button(phone, '更换封面图').waitFor()
  await button(phone, '开始创建').tap()
  await phone.getByText('自主创作').tap()
  await button(phone, '加天').tap()

  await phone.getByText('把你想去的地方一口气加进来').tap()
  await phone.getByPlaceholder('搜索地点', { exact: true }).fill('杭州')
  await button(phone, '选择断桥残雪').tap()
  // On a small phone it may come to lie where the first one was: at once that would be a double tap.
  await phone.waitForTimeout(500)
  await button(phone, '选择灵隐寺').tap()
  await phone.getByRole('button', { name: /^完成/ }).tap()
  await button(phone, '算步行').tap()
  // The way is calculated by now, so callers find three cards: a place, the walk and another
  // place.
  await phone.getByText('耗时').waitFor()
}

it('a plan is made, arranged and saved; a reload loses nothing, and an invited friend edits it at the same time', async () => {
  const phone = await lumatra.phoneOf('13800000001', '/pages/travels/first')
  await makePlan(phone, '湖边两天')
  await addText(phone, '先去喝茶')
  const cards = phone.locator('.editable')
  // The text was added behind 灵隐寺 and moves in front of it, the order that the last line of this
  // test expects.
  await cards.last().getByRole('button', { name: '上移' }).tap()
  await add(phone, '大图')
  await pickPhoto(phone)
  // Two places, the walk, the text and the picture.
  await expect.poll(() => cards.count()).toBe(5)
  // The picture moves to the second day. The list shows the first day only, so four of its five
  // cards remain.
  await cards.last().getByRole('button', { name: '第1天' }).tap()
  await phone.getByRole('dialog').getByText('第2天').tap()
  await button(phone, '确定').tap()
  await expect.poll(() => cards.count()).toBe(4)

  // What was typed two seconds ago outlives a dead line and reloads. Once it is saved, nobody is asked about it again.
  await phone.context().setOffline(true)
  await button(phone, '保存').tap()
  await phone.getByText('网络异常，请稍后再试').waitFor()
  await phone.waitForTimeout(2000)
  await phone.context().setOffline(false)
  // The second round shows that loading the unsaved plan once doesn't use it up.
  for (const _reload of [1, 2]) {
    await phone.reload()
    await button(phone, '加载').tap()
    await phone.waitForTimeout(2500)
  }
  await save(phone)
  await phone.reload()
  await phone.getByText('加天').waitFor()
  // `count` doesn't wait. Without the wait for 加天 before it, a page that is still empty would
  // pass.
  expect(await phone.getByText('记录未保存').count()).toBe(0)

  await button(phone, '设置').tap()
  await button(phone, '邀请好友共创').tap()
  await button(phone, '确定').tap()
  await button(phone, '邀请').tap()
  await phone.getByText('链接已复制').waitFor()
  await phone.context().grantPermissions(['clipboard-read'])
  const invitation = await phone.evaluate(() => navigator.clipboard.readText())
  // The clipboard holds a whole link, while `phoneOf` is given a path.
  const friend = await lumatra.phoneOf('13800000002', invitation.slice(lumatra.address.length))
  await button(friend, '加入计划').tap()
  await friend.waitForURL(/travels\/info/)
  await friend.goto(phone.url())
  await addText(friend, '我带伞')
  await save(friend)

  // What both have added stays.
  await button(phone, '编辑').tap()
  // This phone hasn't reloaded since the friend saved. Its own change and save must neither
  // overwrite 我带伞 nor leave it out of the list here.
  await button(phone, '加天').tap()
  await save(phone)
  // Comparing the whole array checks number and order too: a fifth card has joined the four, at
  // the end.
  await expect.poll(() => cards.allInnerTexts()).toEqual([/断桥残雪\s+景点/, /步行/, /先去喝茶/, /灵隐寺/, /我带伞/].map(words => expect.stringMatching(words)))
})

it('the smallest phone reaches every button on the way to a saved plan', async () => {
  const phone = await lumatra.phoneOf('13800000003', '/pages/travels/first')
  await phone.setViewportSize({ width: 375, height: 553 })
  await makePlan(phone, '小屏两天')
  const cards = phone.locator('.editable')
  await cards.last().getByRole('button', { name: '更多功能' }).tap()
  await phone.getByText('移至顶部').tap()
  // The card that was last is now the first one.
  await cards.first().getByText('文本', { exact: true }).tap()
  await phone.getByPlaceholder('请输入文本内容').fill('到得早')
  await button(phone, '收起').tap()
  await button(phone, '保存').first().tap()
  await button(phone, '查看计划').tap()
  await phone.waitForURL(/travels\/info/)
  // Asks the server, so a text that only the page remembers wouldn't pass.
  const plan = await lumatra.call(phone, 'plan/Plan/getData', { plan_id: new URL(phone.url()).searchParams.get('id') })
  expect(JSON.stringify(plan.plan_json)).toContain('到得早')
})

it('a place is picked for a sheet of the plan that the phone has closed meanwhile', async () => {
  const phone = await lumatra.phoneOf('13800000001', '/pages/travels/third?id=5')
  await phone.locator('.editable').getByText('拙政园', { exact: true }).first().tap()
  await button(phone, '选择地点').tap()
  await button(phone, '全国').tap()
  await phone.getByText('杭州市', { exact: true }).first().tap()
  await phone.waitForURL(/continuous/)
  // The reload drops the editor and its open sheet from memory. The place picked next must still
  // reach the field of that sheet.
  await phone.reload()
  await phone.getByPlaceholder('搜索地点', { exact: true }).fill('灵隐寺')
  await button(phone, '选择灵隐寺').tap()
  await expect.poll(() => phone.getByRole('textbox', { name: '地点名称' }).inputValue()).toBe('灵隐寺')
})

it('another day begins at its top, also when it was chosen on the map', async () => {
  const phone = await lumatra.phoneOf('13800000001', '/pages/travels/third?id=5')
  const pane = phone.locator('.pane').first()
  // Answers where the pane really stands, since a short one can't reach 600. More than 50 proves
  // that the 0 awaited later is a change.
  const scrolledDown = async () => {
    await pane.evaluate(area => area.scrollTo(0, 600))
    return pane.evaluate(area => area.scrollTop)
  }
  // Looked up anew at each use, so the same locator means the days of the editor first and those
  // of the map later.
  const days = phone.locator('.day[aria-pressed]').filter({ visible: true })
  await days.nth(1).waitFor()
  expect(await scrolledDown()).toBeGreaterThan(50)
  await days.nth(1).tap()
  await expect.poll(() => pane.evaluate(area => area.scrollTop)).toBe(0)
  expect(await scrolledDown()).toBeGreaterThan(50)
  await button(phone, '地图').tap()
  await days.first().tap()
  await button(phone, '编辑').tap()
  await expect.poll(() => pane.evaluate(area => area.scrollTop)).toBe(0)
})
