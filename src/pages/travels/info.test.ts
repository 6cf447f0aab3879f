// @vitest-environment happy-dom
import type { ShowStatus } from '@contract/records/plan'
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { connect, mountPage } from '@tests/mountPage'
import { beforeAll, describe, expect, it, vi } from 'vitest'
import { h } from 'vue'
import PellanWaterfallFlow1 from '@/components/pellan-waterfall-flow-1/pellan-waterfall-flow-1.vue'
import { back, bigStorage, lineReturns, push, relaunch, storage } from '@/kit'
import { enterAccount, leaveAccount, wayBack } from '@/utils/core/fun'
import { freshServer } from '../../../server/testing'
// Loaded before a page waits for it.
import './components/info/ViewerSheets.vue'

/**
 * Undefined stands for somebody who isn't signed in; the names are accounts on the test server.
 */
type Reader = 'author' | 'member' | 'follower' | 'stranger' | 'newcomer' | undefined

let server: Awaited<ReturnType<typeof freshServer>>
/**
 * The ids are filled in by beforeAll. The tables of it.each are built before that, while all of
 * these are still 0, so they carry the keys and the tests look the ids up when they run.
 */
const plans = { all: 0, pass: 0, follow: 0, self: 0, deleted: 0 }

/**
 * The id -1 makes the server create a plan, and its new id is answered. The given fields are
 * spread last, so they win over the name and the settings here. The password 246810 is set on
 * every plan, whatever its show_status.
 */
async function newPlan(fields: { show_status?: ShowStatus, copy_group?: 'follow' | 'self', name?: string, plan_type?: '9' } = {}, as = 'author') {
  const [day] = newDays(1)
  day!.componentList = [newItem({ ...blankValue('location'), name: '断桥', data: { province: '浙江省', city: '杭州市', name: '断桥' } })]
  const { data } = await server.as(as).call('plan/Plan editPlan', { model: { id: -1, name: '湖边三天', pass: '246810', plan_json: { list: [day!], map: {} }, ...fields } })
  return data!
}

beforeAll(async () => {
  server = await freshServer()
  // Promise.all keeps the order of the names, so the first id is the author's and the second the
  // member's, whichever answer comes first.
  const ids = await Promise.all(['author', 'member'].map(async who => (await server.as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id))
  const [author, member] = ids as [number, number]
  // Author and member follow each other, while the follower follows the author without being
  // followed. The stranger and the newcomer are left out on purpose: for them the doors must be
  // closed.
  await Promise.all([
    server.as('follower').call('friend/Follow editFollow', { to_user_id: author, type: 1 }),
    server.as('member').call('friend/Follow editFollow', { to_user_id: author, type: 1 }),
    server.as('author').call('friend/Follow editFollow', { to_user_id: member, type: 1 }),
  ])
  // The member joins each of these four plans, which makes him an insider whatever the status is.
  for (const show_status of ['all', 'pass', 'follow', 'self'] as const) {
    plans[show_status] = await newPlan({ show_status })
    await server.as('author').call('plan/Friend addFriend', { plan_id: plans[show_status], add_user_id: member })
  }
  // It is created first and then removed, so its id did belong to a plan, unlike the 99999 used
  // below.
  plans.deleted = await newPlan()
  await server.as('author').call('plan/Plan removePlan', { plan_id: plans.deleted })
})

const open = (as: Reader, id: number | string) => mountPage(`/pages/travels/info?id=${id}`, { as, server })
/**
 * The element is there only once the plan itself is shown, so a closed door or a page still
 * loading counts as not open.
 */
const isOpen = (page: Awaited<ReturnType<typeof open>>) => page.find('#allView') !== null

describe('what a reader finds', () => {
  const insiders: Reader[] = ['author', 'member']
  // What a closed door says for each status. The one for all is empty because that plan has no
  // door; as every text includes an empty one, the waiting below checks for it first.
  const doors = { all: '', pass: '请输入访问密码', follow: '该计划仅追踪者可见', self: '该计划仅作者可见' }

  it.each<[keyof typeof doors, Reader[]]>([
    ['all', [...insiders, 'follower', 'stranger', undefined]],
    ['pass', insiders],
    ['follow', [...insiders, 'follower']],
    ['self', insiders],
  ])('a plan for "%s" is open to %o', async (status, readers) => {
    // All five kinds of reader are tried with each status, not just those who may enter: whoever
    // is missing from the row must stand before the door.
    for (const reader of [...insiders, 'follower', 'stranger', undefined] as Reader[]) {
      const page = await open(reader, plans[status])
      // Waits for either outcome, so a plan open to the wrong reader fails at the expectation that
      // names him instead of running into a timeout.
      await page.until(() => isOpen(page) || (doors[status] && page.text.includes(doors[status])), `the plan or its door for ${reader}`)
      expect(isOpen(page), String(reader)).toBe(readers.includes(reader))
      // The door is shown at the plan's own address; nobody is sent elsewhere for being refused.
      expect(page.path).toBe(`/pages/travels/info?id=${plans[status]}`)
      page.unmount()
    }
  })

  it('a deleted plan and one that never was lead back', async () => {
    for (const [id, text] of [[plans.deleted, '计划已被删除'], [99999, '内存不存在']] as const) {
      const page = await open('stranger', id)
      await page.until(() => page.dialogs.includes(text), text)
      await page.until(() => page.path === '/pages/index/index', 'home')
      page.unmount()
    }
  })

  it('a lost connection is no deleted plan: the page offers to load again', async () => {
    // Everything of the server is kept but its way in: each request fails as it would without a
    // line, before any answer is there.
    const silent = { ...server, app: { inject: () => Promise.reject(new Error('offline')) } as never }
    const page = await mountPage(`/pages/travels/info?id=${plans.all}`, { server: silent })
    await page.until(() => page.text.includes('网络异常'))
    // Puts the working server behind the page that is already mounted, so the tap on 重新加载 is what
    // brings the plan.
    connect(server)
    await page.tap('重新加载')
    await page.until(() => isOpen(page), 'the plan')
    page.unmount()
  })
})

describe('a closed door', () => {
  it.each(['self', 'pass'] as const)('of a plan for "%s" leads members to the login', async (status) => {
    const page = await open(undefined, plans[status])
    await page.tap('已是成员？去登录')
    await page.until(() => page.path === '/pages/login/login', 'the login')
    page.unmount()
  })

  it('opens by the right password, of which only digits are taken', async () => {
    const page = await open('stranger', plans.pass)
    await page.tap('确认')
    await page.until(() => page.dialogs.includes('密码不得为空'))
    // The wrong password comes first, since the right one opens the plan and takes the field away.
    // 24 68x10 loses its space and its letter and becomes 246810, the password that newPlan sets.
    for (const [typed, answer] of [['1111', '密码错误'], ['24 68x10', '验证成功']] as const) {
      const field = page.find<HTMLInputElement>('.password')!
      field.value = typed
      field.dispatchEvent(new Event('input'))
      // The confirmation must wait until the field has been corrected, or it might send what was
      // typed.
      await page.until(() => field.value === typed.replace(/\D/g, ''), 'digits alone')
      await page.tap('确认')
      await page.until(() => page.dialogs.includes(answer), answer)
    }
    await page.until(() => isOpen(page), 'the plan')
    page.unmount()
  })

  it('opens to a new follower', async () => {
    // The newcomer follows nobody until this tap. The server is shared by the whole file, so he
    // remains a follower of the author in the tests after this one.
    const page = await open('newcomer', plans.follow)
    await page.tap('追踪')
    await page.until(() => isOpen(page), 'the plan')
    page.unmount()
  })
})

describe('what a reader does with a plan', () => {
  // Asks the server directly, past any page. A refusal gives undefined instead of a plan.
  async function read(who: string, id: number) {
    const reply = await server.as(who).call('plan/Plan getData', { plan_id: id })
    return reply.code === 1 ? reply.data! : undefined
  }

  it('likes, collects and travels it: the server keeps it, and the feed below shows the same', async () => {
    const id = await newPlan({ name: '雪后断桥', plan_type: '9' })
    const view = () => h(PellanWaterfallFlow1, { routeName: 'plan/Common', methodName: 'getPlanHot', type: 'plan', search: '雪后' })
    // The feed is the page at the bottom and the plan opens above it, so going back at the end
    // shows the very feed that was loaded before anything was liked.
    const page = await mountPage('/pages/index/test', { as: 'stranger', server, view })
    await page.tap('雪后断桥')
    await page.tap('点赞')
    await page.until(() => page.dialogs.includes('点赞成功'))
    await page.tap('收藏')
    await page.until(() => page.text.includes('已添加到“我收藏的计划”'))
    // Watched only from here on, so what is found below was written after the trip had begun and
    // not when the plan was opened.
    const kept = vi.spyOn(bigStorage, 'set')
    await page.tap('开始执行')
    await page.until(() => page.text.includes('正在进行的计划:1篇'))
    // He reads it on the way, where there may be no line.
    expect(kept).toHaveBeenCalledWith(`atHand:plan ${id}`, expect.objectContaining({ is_ing: true }))
    kept.mockRestore()
    expect(await read('stranger', id)).toMatchObject({ is_like: true, like_number: 1, is_collect: true, collect_number: 1, is_ing: true })

    // The way back is tried as well: the like goes from 1 to 0 and the trip ends, while the
    // collecting, which nobody touched, has to stay.
    page.find('[aria-label="点赞 1"]')!.click()
    await page.until(() => page.find('[aria-label="点赞 0"]'))
    await page.tap('结束行程')
    await page.until(() => page.text.includes('开始执行'))
    expect(await read('stranger', id)).toMatchObject({ is_like: false, like_number: 0, is_collect: true, is_ing: false })
    // Liked once more, so the card has to differ from what the feed first loaded: 0 then, 1 now.
    page.find('[aria-label="点赞 0"]')!.click()
    await page.until(() => page.find('[aria-label="点赞 1"]'))
    await back()
    await page.until(() => page.find('.likes')?.textContent === '1' && page.find('.likes')?.getAttribute('aria-pressed') === 'true', 'the like on the card')
    page.unmount()
  })

  it('signed out, is led to the login and back', async () => {
    const page = await open(undefined, plans.all)
    await page.tap('复制本计划')
    await page.until(() => page.path === '/pages/login/login')
    // What is remembered for the time after the login is the plan's address, not the login page's.
    expect(wayBack.take()).toBe(`/pages/travels/info?id=${plans.all}`)
    page.unmount()
  })

  it('finds what was saved while another page lay above', async () => {
    const id = await newPlan()
    const page = await open('author', id)
    await page.until(() => page.text.includes('断桥'))
    // The plan stays mounted below this page. Nothing loads it anew by itself, so it has to look
    // for changes when it is shown again.
    await push('/pages/public/richtext?id=2')
    const saved = (await read('author', id))!
    saved.plan_json.list[0]!.name = '雨天改道'
    // Saves are told apart by the second.
    await new Promise(resolve => setTimeout(resolve, 1000))
    // Saved past the page, as from another device: the open plan isn't told of it.
    await server.as('author').call('plan/Plan editPlan', { model: { id, plan_json: saved.plan_json } })
    await back()
    await page.until(() => page.text.includes('雨天改道'))
    page.unmount()
  })

  it('goes with him with the places marked where he has been', async () => {
    const page = await mountPage('/pages/index/test', { as: 'author', server })
    // Answers the question where he has been by marking every place that was asked about. All
    // other requests go on to the test server with the token that is stored at that moment.
    const been = ({ url, payload }: { url: string, payload: { location_list: object[] } }) => url.includes('userIsCommentList')
      ? { statusCode: 200, headers: { 'content-type': 'application/json' }, json: () => ({ code: 1, msg: '', data: payload.location_list.map(place => ({ ...place, is_comment: true })) }) }
      : server.app.inject({ method: 'POST', url, payload, headers: { token: storage.get('token') } })
    connect({ ...server, app: { inject: async (call: never) => been(call) } as never })
    const kept = vi.spyOn(bigStorage, 'set')
    await push(`/pages/travels/info?id=${plans.all}`)
    await page.until(() => page.text.includes('已打卡'))
    // The plan may be written more than once while it opens, first without the marks. The last
    // writing is what he takes along, so only that one is looked at.
    expect(JSON.stringify(kept.mock.calls.findLast(([name]) => name === `atHand:plan ${plans.all}`))).toContain('"is_comment":true')
    kept.mockRestore()
    page.unmount()
  })

  it('that comes when another has signed in on his phone leaves nothing there', async () => {
    const idOf = async (who: string) => (await server.as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id
    const page = await mountPage('/pages/index/test', { as: 'author', server })
    enterAccount(await server.tokenOf('author'), await idOf('author'))
    // Holds the key to the delayed answer. The server has already answered for the author, but the
    // page gets nothing until this is called.
    let arrive: (() => void) | undefined
    connect({ ...server, app: { inject: async (call: { url: string }) => {
      const answer = await server.app.inject(call as never)
      if (call.url.includes('getData'))
        await new Promise<void>((resolve) => { arrive = resolve })
      return answer
    } } as never })
    await push(`/pages/travels/info?id=${plans.self}`)
    // Once this is set, the plan has been asked for and its answer is being held back; switching
    // accounts sooner would test nothing.
    await page.until(() => arrive)
    const kept = vi.spyOn(bigStorage, 'set')
    await relaunch('/pages/login/login')
    leaveAccount()
    enterAccount(await server.tokenOf('stranger'), await idOf('stranger'))
    // The author's plan, visible to him alone, arrives only now that the stranger is signed in.
    // Kept on the phone, it would be among the stranger's things.
    arrive!()
    // There is no sign to wait for when nothing should happen, so the late answer simply gets time
    // to do its harm.
    await new Promise(resolve => setTimeout(resolve, 300))
    expect(kept.mock.calls.filter(([name]) => name.startsWith('atHand'))).toEqual([])
    kept.mockRestore()
    page.unmount()
  })

  it('finds what was saved elsewhere as soon as there is a line for it, where only the short answer came through', async () => {
    const id = await newPlan()
    const page = await open('author', id)
    await page.until(() => page.text.includes('断桥'))
    const saved = (await read('author', id))!
    saved.plan_json.list[0]!.name = '雨天改道'
    await new Promise(resolve => setTimeout(resolve, 1000))
    await server.as('author').call('plan/Plan editPlan', { model: { id, plan_json: saved.plan_json } })
    let lost = 0
    // Only the full answer is lost; requests with mini come through. So the page can learn that
    // there is a newer version without getting it, and the count tells when that has happened.
    const weak = (call: { url: string, payload?: { mini?: number } }) => call.url.includes('getData') && !call.payload?.mini ? Promise.reject(new Error(`lost ${++lost}`)) : server.app.inject(call as never)
    connect({ ...server, app: { inject: weak } as never })
    await push('/pages/public/richtext?id=2')
    await back()
    await page.until(() => lost)
    connect(server)
    // Tells the app that the line is back. The server has to be connected before, or the renewed
    // attempt would be lost like the first one.
    lineReturns.value++
    await page.until(() => page.text.includes('雨天改道'))
    page.unmount()
  })
})

describe('copying', () => {
  // Goes through the dialog up to its confirmation. isFound says whether it must warn that others
  // can find the copy; the field has to begin with the name of the original.
  async function copy(page: Awaited<ReturnType<typeof open>>, name: string, isFound = false) {
    await page.tap('复制本计划')
    expect(page.text.includes('别人能搜到')).toBe(isFound)
    const field = page.find<HTMLInputElement>('[role=dialog] input')!
    expect(field.value).toBe('湖边三天')
    field.value = name
    field.dispatchEvent(new Event('input'))
    await page.tap('确认')
  }

  it('an open plan becomes the reader\'s own, under his name for it, once', async () => {
    const page = await open('stranger', plans.all)
    await copy(page, '我的湖边', true)
    // The same copy is asked for a second time. The list below must still hold one plan of this
    // name, not two.
    await copy(page, '我的湖边', true)
    await page.tap('查看计划')
    await page.until(() => page.text.includes('我的湖边') && page.text.includes('计划创建成功'))
    expect(page.told).toContain('plan')
    const own = await server.as('stranger').call('plan/Plan getMyList', { search: '我的湖边' })
    expect(own.data).toHaveLength(1)
    // Somebody else finds the copy by searching, just as the dialog has warned: a copy of an open
    // plan is open, too.
    expect((await server.as('newcomer').call('plan/plan searchPlan', { search: '我的湖边' })).data).toHaveLength(1)
    page.unmount()
  })

  it('is refused, or asks to follow the author first and then goes on', async () => {
    const refused = await open('stranger', await newPlan({ copy_group: 'self' }))
    await copy(refused, '我的湖边')
    await refused.until(() => refused.dialogs.includes('原始作禁止复制'))
    refused.unmount()

    const page = await open('stranger', await newPlan({ copy_group: 'follow' }))
    // The stranger doesn't follow the author yet, so the first try ends in the question. After
    // following, the copy is made under the name typed before, without asking for it again.
    await copy(page, '跟着去')
    await page.until(() => page.dialogs.includes('追踪作者后才可复制'))
    await page.tap('复制计划')
    await page.tap('查看计划')
    await page.until(() => page.text.includes('跟着去'))
    // Here the dialog gave no warning, and accordingly the search of another reader finds nothing.
    expect((await server.as('newcomer').call('plan/plan searchPlan', { search: '跟着去' })).data).toEqual([])
    page.unmount()
  })
})
