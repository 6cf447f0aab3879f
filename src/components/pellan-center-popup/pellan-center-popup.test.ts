// @vitest-environment happy-dom
import type { FieldType } from './fields'
import { mountPage } from '@tests/mountPage'
import { beforeEach, expect, it, vi } from 'vitest'
import { h, reactive, ref } from 'vue'
import PellanCenterPopup from './pellan-center-popup.vue'

const confirm = vi.fn()
const cancel = vi.fn()
beforeEach(() => vi.clearAllMocks())

async function open(type: FieldType, as?: string, inputData = '') {
  const popup = ref<InstanceType<typeof PellanCenterPopup>>()
  const bound = reactive({ type, inputData })
  const page = await mountPage('/pages/index/test', { as, view: () => h('p', h(PellanCenterPopup, { ref: popup, ...bound, onConfirm: confirm, onCancel: cancel })) })
  const field = () => page.find<HTMLInputElement>('.question :is(input, textarea)')!
  async function type_(text: string) {
    field().value = text
    field().dispatchEvent(new Event('input'))
    await page.until(() => true)
  }
  popup.value!.controlShow(true)
  await page.until(field)
  return { page, popup: popup.value!, bound, field, type: type_ }
}

it.each<[FieldType, string, string]>([
  ['number', '1a2', '12'],
  ['price', '12.3.456', '12.34'],
  ['price', '007', '7'],
  ['text', '环岛 3 日', '环岛 3 日'],
])('a field for a %s makes "%s" "%s"', async (kind, typed, held) => {
  const { page, field, type } = await open(kind)
  await type(typed)
  expect(field().value).toBe(held)
  await page.tap('确认')
  expect(confirm).toHaveBeenCalledWith(held)
})

it('opens with what the page has set at that moment, and forgets what was typed', async () => {
  const { page, popup, bound, field, type } = await open('text', undefined, '旧名')
  expect(field().value).toBe('旧名')
  await type('新名')
  await page.tap('取消')
  expect(cancel).toHaveBeenCalledOnce()
  bound.inputData = ''
  popup.controlShow(true)
  await page.until(() => field().value === '')
  await page.tap('确认')
  expect(confirm).toHaveBeenCalledWith('')
})

it('brings back what its page could not store', async () => {
  confirm.mockResolvedValueOnce(false)
  const { page, popup, field, type } = await open('text', undefined, '旧名')
  await type('新名')
  await page.tap('确认')
  await page.until(() => popup.isShow && field().value === '新名')
  await page.tap('确认')
  await page.until(() => !popup.isShow)
  expect(confirm.mock.calls).toEqual([['新名'], ['新名']])
})

it('takes only the number of a user', async () => {
  const { page, popup, type } = await open('userId', '小林')
  const { id } = (await page.server.as('小林').call('user/Info getUserIndexInfoSelf', {})).data!
  await page.tap('确认')
  await page.until(() => page.dialogs.includes('请输入内容'))
  await type(String(id + 1))
  await page.tap('确认')
  await page.until(() => page.dialogs.includes('请填写正确的id'))
  await type('99999999999999999999')
  await page.tap('确认')
  await page.until(() => page.dialogs.includes('找不到相关内容'))
  await page.tap('我知道了')
  expect([popup.isShow, confirm.mock.calls]).toEqual([true, []])

  await type(String(id))
  await page.tap('确认')
  await page.until(() => confirm.mock.calls.length)
  expect([popup.isShow, confirm.mock.calls]).toEqual([false, [[String(id)]]])
})
