// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest'
import { storage } from '@/kit'
import { startWith } from '@/utils/core/fun/testing'
import { store } from '.'

const { state: { vendel }, actions, mutations } = store
const config = { payment: ['wallet' as const] }
const popup = (...list: number[]) => ({ popup: [{ content: { list } }] })

beforeEach(() => mutations.SHARE_INFO({}))

it.each([
  ['the configuration is kept and share information built', { code: 1, data: config }, {}, config, true],
  ['no share information for a start with a token', { code: 1, data: config }, { token: 'x' }, config, false],
  ['a refusal keeps the last start\'s', { code: 0, data: {} }, {}, { payment: [] }, false],
])('start: %s', async (_, answer, query, kept, shares) => {
  await startWith('/', { 'common.init': answer })
  mutations.CONFIG({ payment: [] })
  expect(await actions.appInit({ query })).toEqual(answer.data)
  expect([vendel.config, storage.get('config')]).toEqual([kept, kept])
  expect('title' in vendel.shareInfo).toBe(shares)
})

it('without a server the start fails and changes nothing', async () => {
  await startWith('/', {})
  mutations.CONFIG(config)
  await expect(actions.appInit({})).rejects.toThrow('网络异常，请稍后再试')
  await expect(actions.getTemplate()).rejects.toThrow()
  expect([vendel.config, vendel.hasTemplate]).toEqual([config, true])
})

it.each([
  [0, false, popup(1)],
  [2, true, popup(1)],
  [1, true, popup(4, 5, 6)],
])('a template answered with code %i', async (code, has, kept) => {
  await startWith('/', { 'common.template': { code, data: popup(4, 5, 6) } })
  mutations.TEMPLATE(popup(1))
  await actions.getTemplate()
  expect([vendel.hasTemplate, vendel.template]).toEqual([has, kept])
})

it('a popup entry is taken out of the template, on the phone too', () => {
  mutations.TEMPLATE(popup(1, 2, 3))
  mutations.delPopup(1)
  expect([vendel.template, storage.get('template')]).toEqual([popup(1, 3), popup(1, 3)])
})
