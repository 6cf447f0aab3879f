// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it, vi } from 'vitest'
import { h, reactive } from 'vue'
import PellanSharePoster from './pellan-share-poster.vue'

it('a poster that can\'t be loaded leaves none to save, not even the last one', async () => {
  const hidden = vi.fn()
  const bound = reactive({ show: true, posterImage: '/pictures/scene/1.svg' })
  const page = await mountPage('/pages/index/test', { view: () => h('p', h(PellanSharePoster, { ...bound, onHidden: hidden })) })
  await page.until(() => page.find('img[alt="海报"]'))
  bound.posterImage = '/pictures/nowhere/1.svg'
  await page.until(() => page.text.includes('海报加载失败'))
  expect(page.find('img[alt="海报"]')).toBeNull()
  await page.tap('保存到相册')
  await page.until(() => page.dialogs.includes('保存失败，请稍后重试'))
  expect(hidden).not.toHaveBeenCalled()
  page.find('.poster')!.click()
  expect(hidden).toHaveBeenCalledOnce()
})
