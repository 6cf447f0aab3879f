// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it, vi } from 'vitest'
import { h, reactive } from 'vue'
import PlanSimulatedExpenses from './plan-simulated-expenses.vue'

it('takes out what was asked about, also when the list has changed since', async () => {
  const item = reactive({ title: '', list: [{ name: '酒店', price: 300 }, { name: '门票', price: 100 }, { name: '高铁', price: 200 }] })
  const change = vi.fn()
  const page = await mountPage('/pages/index/test', { view: () => h('p', h(PlanSimulatedExpenses, { item, onBackData: change })) })
  // When the question is asked, 门票 is at index 1.
  page.find('[aria-label=删除门票]')!.click()
  await page.until(() => page.dialogs.includes('确定删除这条消费记录吗'))
  // While the dialog is open the first entry goes and the others are replaced by copies. Neither
  // the old index 1, which is now 高铁, nor the old object would lead to 门票.
  item.list = item.list.slice(1).map(entry => ({ ...entry }))
  await page.tap('确定')
  // The index is the one in the new list: 门票 has moved from 1 to 0.
  expect(change).toHaveBeenCalledWith({ currentEditIndex: 0, value: { name: '门票', price: 100 }, mode: 'del' })
})
