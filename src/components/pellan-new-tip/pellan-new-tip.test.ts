// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it } from 'vitest'
import { h, ref } from 'vue'
import { launchOptions, storage } from '@/kit'
import PellanNewTip from './pellan-new-tip.vue'

it('invites once for each feature, until it is answered', async () => {
  const mode = ref('')
  const page = await mountPage('/pages/index/test', { view: () => h('p', h(PellanNewTip, { mode: mode.value, key: mode.value })) })
  const invites = async (feature: string) => {
    mode.value = ''
    await page.until(() => !page.text.includes('功能指引'))
    mode.value = feature
    await page.until(() => true)
    return page.text.includes('功能指引')
  }
  expect(await invites('elsewhere')).toBe(false)
  expect(await invites('log')).toBe(true)
  page.find('.mask')!.click()
  expect(await invites('log')).toBe(true)
  await page.tap('我是老手')
  expect(await invites('log')).toBe(false)
  expect(storage.get('log_tip')).toBe('ok')

  launchOptions.scene = 1154
  expect(await invites('index')).toBe(false)
  launchOptions.scene = 0
  expect(await invites('index')).toBe(true)
  await page.tap('让我康康')
  await page.until(() => page.path === '/pages/public/guide')
  expect(storage.get('index_tip')).toBe('ok')
})
