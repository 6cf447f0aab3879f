// @vitest-environment happy-dom
import { blankValue, newItem } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { expect, it } from 'vitest'
import { h, ref } from 'vue'
import { materialGroups } from '../../../server/data/schema/material'
import AddMaterial from './addMaterial.vue'

/**
 * The ref is filled while the page is mounted, so `sheet.value` can be read only after the wait.
 * Without `as` the page opens for somebody with no account.
 */
async function open(as?: string) {
  const sheet = ref<InstanceType<typeof AddMaterial>>()
  const page = await mountPage('/pages/index/test', { as, view: () => h('p', h(AddMaterial, { ref: sheet, longData: newItem(blankValue('text')) })) })
  return { page, sheet: sheet.value! }
}

it('stores an item in a new group; a refusal is shown and leaves the sheet open', async () => {
  const { page, sheet } = await open('小林')
  sheet.isShow = true
  await page.tap('新建分类')
  const field = page.find<HTMLInputElement>('input')!
  field.value = '海边'
  field.dispatchEvent(new Event('input'))
  await page.tap('保存')
  await page.tap('海边')
  await page.until(() => page.dialogs.includes('添加成功'))
  expect(sheet.isShow).toBe(false)

  // The group vanishes on the server alone while the page still shows it, so that the tap below
  // meets a refusal.
  await page.server.db.delete(materialGroups)
  sheet.isShow = true
  await page.tap('海边')
  await page.until(() => page.dialogs.includes('分类不存在'))
  expect(sheet.isShow).toBe(true)
})

it('leaves a reader without an account where he is', async () => {
  const { page } = await open()
  // That nothing happens can't be waited for, so a redirect gets 600 ms in which it would show.
  await new Promise(resolve => setTimeout(resolve, 600))
  expect(page.path).toBe('/pages/index/test')
})
