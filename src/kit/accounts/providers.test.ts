// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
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
    [...document.querySelectorAll<HTMLElement>('#dialogs button')].find(button => button.textContent?.trim() === label))
  button.click()
}

beforeEach(() => { document.body.innerHTML = '' })

it.each([
  ['wechat login', accounts.wechat, '同意并登录', '拒绝授权'],
  ['apple login', accounts.apple, '同意并登录', '拒绝授权'],
  ['payment', () => pay('alipay', { price: 8 }), '确认支付', '支付失败'],
  ['card', () => share.card({ title: '一', path: 'pages/a?id=1', imageUrl: '', to: 'chat' }), '发送', '拒绝授权'],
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

it('a shared card links to its page', async () => {
  const answer = share.card({ title: '一', path: 'pages/a?id=1', imageUrl: '/a.jpg', to: 'moments' })
  const link = await vi.waitUntil(() => document.querySelector<HTMLAnchorElement>('#dialogs a'))
  expect([link.href, link.querySelector('img')?.getAttribute('src')]).toEqual([`${location.origin}/pages/a?id=1`, '/a.jpg'])
  await choose('取消')
  await answer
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
