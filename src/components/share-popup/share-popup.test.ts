// @vitest-environment happy-dom
import type { Component } from 'vue'
import type { Shared } from './shared'
import { mountPage } from '@tests/mountPage'
import { beforeEach, expect, it, vi } from 'vitest'
import { h, reactive, ref } from 'vue'
import { plugShare } from '@/kit'
import { addMember } from '../../../server/data/plans/members'
import { createPlan } from '../../../server/data/plans/plans'
import { messages } from '../../../server/data/schema/chat'
import { blocks, follows } from '../../../server/data/schema/user'
import { freshServer } from '../../../server/testing'
import SharePopup from './share-popup.vue'

const plan = { id: 7, name: '环岛三日', image: '/pictures/scene/7.svg', note: '', timeStr: '刚刚', show_status: 'all' as const }
const user = { id: 0, avatar: '', nickname: '阿川', bio: null, is_in_you_black: false }
/**
 * Takes the place of the phone's sharing and always succeeds. It is plugged in once for all tests,
 * so its calls are cleared before each.
 */
const shared = vi.fn(async () => ({ ok: true as const, value: undefined }))
plugShare(shared)
beforeEach(() => shared.mockClear())

type Props = Shared & { userId?: number, posterImage?: string, onBlackChange?: () => void }

/**
 * Mounts the popup on a fresh server and opens it. Without `as` the reader is signed out; friends
 * need `as`, because they are tied to that reader's id.
 */
async function open(props: Props, as?: string, friends: string[] = []) {
  const server = await freshServer()
  const ids: Record<string, number> = {}
  // 阿川 is there in every test, so that his id can be used as that of a shared user.
  for (const name of [as, ...friends, '阿川']) {
    if (name)
      ids[name] = (await server.as(name).call('user/Info getUserIndexInfoSelf', {})).data!.id
  }
  // Friends are two users who follow each other, hence a row for each direction.
  for (const name of friends)
    await server.db.insert(follows).values([{ userId: ids[as!]!, toUserId: ids[name]! }, { userId: ids[name]!, toUserId: ids[as!]! }])
  // Reactive, so that a test can change the props of the mounted popup through `bound`.
  const bound = reactive(props)
  const sheet = ref<InstanceType<typeof SharePopup>>()
  const page = await mountPage('/pages/index/test', { as, server, view: () => h('p', h(SharePopup as Component, { ref: sheet, ...bound })) })
  sheet.value!.controlShow(true)
  await page.until(() => page.text.includes('分享至'))
  return { page, ids, bound, sheet: sheet.value! }
}

it('sends the card, then the words, to each chosen friend, and says who did not get them', async () => {
  const { page, ids, sheet } = await open({ type: 'plan', contentData: plan }, '小林', ['苏苏', '老周'])
  await page.tap('苏苏')
  await page.tap('老周')
  // The block comes after 老周 has been chosen, so it is the sending that meets it.
  await page.server.db.insert(blocks).values({ userId: ids.老周!, toUserId: ids.小林! })
  const words = page.find<HTMLTextAreaElement>('textarea')!
  words.value = '一起去？'
  // Setting `value` from a script fires no event, and the component would not learn of the words.
  words.dispatchEvent(new Event('input'))
  await page.tap('发送')
  await page.until(() => page.dialogs.includes('老周：对方暂时无法接收消息'))
  expect(page.dialogs).not.toContain('苏苏')
  expect(sheet.isShow).toBe(true)
  // Both rows are what 苏苏 got, the card before the words. Nothing was stored for 老周.
  expect(await page.server.db.select().from(messages)).toMatchObject([
    { userId: ids.小林, type: 'plan', subjectId: plan.id },
    { userId: ids.小林, type: 'text', value: '一起去？' },
  ])
  await page.tap('我知道了')

  await page.server.db.delete(blocks)
  await page.tap('发送')
  await page.until(() => page.dialogs.includes('发送成功'))
  expect(sheet.isShow).toBe(false)
  // Two messages from the first round and two from this one. Had 苏苏 been sent both again, there
  // would be six.
  expect(await page.server.db.$count(messages)).toBe(4)

  sheet.isShow = true
  await page.until(() => page.text.includes('分享微信'))
  expect(page.find('textarea')).toBeNull()
})

it('sends the words alone to whom the line has brought the card already', async () => {
  const { page } = await open({ type: 'plan', contentData: plan }, '小林', ['苏苏'])
  await page.tap('苏苏')
  const words = page.find<HTMLTextAreaElement>('textarea')!
  words.value = '一起去？'
  words.dispatchEvent(new Event('input'))
  // The real method, kept before the spy replaces it, so that other requests still get through.
  const inject = page.server.app.inject.bind(page.server.app) as (asked: { payload?: object }) => unknown
  // Just the requests that carry the words fail; the card before them arrives.
  const line = vi.spyOn(page.server.app, 'inject').mockImplementation(((asked: { payload?: object }) =>
    JSON.stringify(asked.payload)?.includes('一起去') ? Promise.reject(new Error('no line')) : inject(asked)) as never)
  await page.tap('发送')
  await page.until(() => page.dialogs.includes('苏苏：网络异常'))
  line.mockRestore()
  await page.tap('我知道了')
  await page.tap('发送')
  await page.until(() => page.dialogs.includes('发送成功'))
  // One card and one text: the second try did not repeat the card. Sorting by id gives the order
  // in which they were stored.
  expect(await page.server.db.select().from(messages).orderBy(messages.id)).toMatchObject([{ type: 'plan' }, { type: 'text' }])
})

it('asks before it sends a private plan to friends who can\'t open it', async () => {
  const { page, bound, ids } = await open({ type: 'plan', contentData: plan }, '小林', ['苏苏', '老周'])
  // The plan has to exist on this server, since who may open it depends on its owner and members
  // there.
  const id = await createPlan(page.server.db, ids.小林!, { name: '环岛三日', show_status: 'self' })
  await addMember(page.server.db, id, ids.老周!)
  bound.contentData = { ...plan, id, show_status: 'self' }
  // Reads the conversation as the friend, and so sees what the server lets that friend see.
  const read = async (who: string) => (await page.server.as(who).call('chat/Log getFriendLog', { msg_user_id: ids.小林! })).data!.map(({ msg_json }) => msg_json)
  await page.tap('老周')
  await page.tap('发送')
  await page.until(() => page.dialogs.includes('发送成功'))
  // As a member 老周 can open the plan, so it went out without a question.
  expect(await read('老周')).toMatchObject([{ value: { name: '环岛三日' } }])

  await page.tap('老周')
  await page.tap('苏苏')
  await page.tap('发送')
  // Of the two chosen, 苏苏 alone is no member, hence 1.
  await page.until(() => page.dialogs.includes('其中1人打不开'))
  // Nothing may reach her before the question is answered.
  expect(await read('苏苏')).toEqual([])
  await page.tap('仍然发送')
  // The message arrives, but without the plan's content. It is polled for, as the sending may
  // still be going on after the tap.
  await expect.poll(() => read('苏苏')).toMatchObject([{ value: null, isPrivate: true }])
})

it('a link to a private plan says first that others can\'t open it', async () => {
  const { page } = await open({ type: 'plan', contentData: { ...plan, show_status: 'self' } })
  await page.tap('分享微信')
  await page.until(() => page.dialogs.includes('其他人打不开'))
  await page.tap('取消')
  // Cancelling must leave the phone's sharing untouched; the second try below goes through with
  // it.
  expect(shared).not.toHaveBeenCalled()
  await page.tap('分享微信')
  await page.tap('仍然分享')
  await page.until(() => shared.mock.calls.length)
})

it('a signed-out reader can pass on, and goes nowhere by himself', async () => {
  const { page, sheet } = await open({ type: 'plan', contentData: plan })
  await page.until(() => page.text.includes('暂无好友~'))
  await page.tap('分享微信')
  await page.until(() => shared.mock.calls.length)
  expect(shared).toHaveBeenCalledWith({ title: '环岛三日', path: 'pages/travels/info?id=7', imageUrl: plan.image, to: 'chat' })
  expect(sheet.isShow).toBe(false)
  // Sharing needs no account, so the reader must still be on the page where he began.
  expect(page.path).toBe('/pages/index/test')
})

it('the card is that of the plan shared now', async () => {
  const { page, bound, sheet } = await open({ type: 'plan', contentData: plan })
  // The plan changes while the popup is closed but stays mounted, so anything remembered from the
  // first opening would show up as id 7.
  sheet.controlShow(false)
  bound.contentData = { ...plan, id: 8, name: '古镇' }
  sheet.controlShow(true)
  await page.tap('分享微信')
  await page.until(() => shared.mock.calls.length)
  expect(shared).toHaveBeenCalledWith(expect.objectContaining({ title: '古镇', path: 'pages/travels/info?id=8' }))
})

it('the poster is that of the user shared now, also when the page brings none', async () => {
  const { page, bound, ids } = await open({ type: 'user', contentData: { ...user, id: 99 }, posterImage: '/share/poster/user/99.svg' })
  // A spy without a replacement: requests still reach the server and are recorded.
  const asked = vi.spyOn(page.server.app, 'inject')
  // `posterImage` still names user 99, so the right address can come just from the new id.
  bound.contentData = { ...user, id: ids.阿川! }
  await page.tap('生成海报')
  await page.until(() => page.find('img[alt="海报"]'))
  expect(asked).toHaveBeenCalledWith(expect.objectContaining({ url: `/share/poster/user/${ids.阿川}.svg` }))
})

it('says why there is no poster', async () => {
  const { page } = await open({ type: 'plan', contentData: plan })
  await page.tap('领码海报')
  await page.until(() => page.dialogs.includes('该计划未公开'))
  // Without a poster there must be no button to save one.
  expect(page.text).not.toContain('保存到相册')
})

it('blocks a user; a refused block changes nothing', async () => {
  const blackChange = vi.fn()
  const { page, bound, ids, sheet } = await open({ type: 'user', contentData: user, onBlackChange: blackChange }, '小林', ['苏苏'])
  // The user to block is the reader himself, which is refused.
  bound.userId = ids.小林
  await page.tap('拉黑')
  await page.tap('确认')
  await page.until(() => page.dialogs.includes('不能拉黑自己'))
  await page.tap('我知道了')
  expect(blackChange).not.toHaveBeenCalled()

  bound.userId = ids.苏苏
  await page.tap('拉黑')
  await page.tap('确认')
  await page.until(() => blackChange.mock.calls.length)
  // The list must have exactly this one row, so the refused try has left nothing behind.
  expect(await page.server.db.select().from(blocks)).toMatchObject([{ userId: ids.小林, toUserId: ids.苏苏 }])
  expect(sheet.isShow).toBe(false)
})
