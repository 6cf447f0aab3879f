// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { accounts, plugAccount } from '.'
import { outcome } from '../outcome'
import { pay } from '../pay'
import { share } from '../share'
import { system } from '../system'
// Compiled before anybody waits for it.
import '../share/CardView.vue'

async function choose(label: string) {
  const button = await vi.waitUntil(() =>
    [...document.querySelectorAll<HTMLElement>('#dialogs button')].find(button => button.textContent?.trim() === label), 20_000)
  button.click()
}

beforeEach(() => { document.body.innerHTML = '' })

it.each([
  ['wechat login', accounts.wechat, '同意并登录', '拒绝授权'],
  ['apple login', accounts.apple, '同意并登录', '拒绝授权'],
  ['payment', () => pay('alipay', { price: 8 }), '确认支付', '支付失败'],
] as const)('a local %s can be agreed to, refused and cancelled', async (_, ask, agree, refuse) => {
  const answers = []
  for (const label of [agree, refuse, '取消']) {
    const answer = ask()
    await choose(label)
    answers.push(await answer)
    document.body.innerHTML = ''
    await nextTick()
  }
  expect(answers).toMatchObject([{ ok: true }, { ok: false, why: 'refused' }, { ok: false, why: 'cancelled' }])
})

describe('a card', () => {
  const card = { title: '一', path: 'pages/a?id=1', imageUrl: '/a.jpg', to: 'chat' } as const
  const link = `${location.origin}/pages/a?id=1`
  afterEach(() => vi.unstubAllGlobals())

  it.each([
    [() => Promise.resolve(), { ok: true }],
    [() => Promise.reject(new DOMException('', 'AbortError')), { ok: false, why: 'cancelled' }],
    // The tap was too long ago: the link is copied.
    [() => Promise.reject(new DOMException('', 'NotAllowedError')), { ok: true }],
  ])('goes by the phone\'s own way of sharing', async (answer, expected) => {
    const send = vi.fn(answer)
    vi.stubGlobal('navigator', { share: send, clipboard: { writeText: async () => {} } })
    expect(await share.card(card)).toMatchObject(expected)
    expect(send).toHaveBeenCalledWith({ title: '一', url: link })
  })

  it('is copied elsewhere, or at least shown with its link', async () => {
    const writeText = vi.fn(async () => {})
    vi.stubGlobal('navigator', { clipboard: { writeText } })
    expect(await share.card(card)).toMatchObject({ ok: true })
    expect(writeText).toHaveBeenCalledWith(link)

    writeText.mockRejectedValue(new Error('no'))
    document.execCommand = () => false
    const answer = share.card(card)
    const shown = await vi.waitUntil(() => document.querySelector<HTMLAnchorElement>('#dialogs a'), 20_000)
    expect(shown.href).toBe(link)
    await choose('取消')
    expect(await answer).toMatchObject({ ok: false, why: 'cancelled' })
  })
})

it('signs in as the same person again, and with Apple on its own phones only', async () => {
  const codes = []
  for (const _ of [1, 2]) {
    const answer = accounts.wechat()
    await choose('同意并登录')
    codes.push(await answer)
    document.body.innerHTML = ''
  }
  expect(codes[0]).toEqual(codes[1])
  expect([accounts.has('wechat'), accounts.has('apple')]).toEqual([true, false])
  system.platform = 'ios'
  expect(accounts.has('apple')).toBe(true)
})

it('asks a real provider once there is one', async () => {
  plugAccount('wechat', { available: () => false, signIn: async () => outcome.done({ code: 'real' }) })
  expect([accounts.has('wechat'), await accounts.wechat()]).toEqual([false, { ok: true, value: { code: 'real' } }])
})
