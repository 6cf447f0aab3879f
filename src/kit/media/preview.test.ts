// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it } from 'vitest'
import { h } from 'vue'
import { back, previewImages, push } from '@/kit'

it('a picture that was slow to come opens on the page where it was tapped, and on no other', async () => {
  const page = await mountPage('/pages/index/test', { view: () => h('p') })
  const viewer = () => document.querySelector('.van-image-preview')
  // The top page is noted at this call; the push changes it before the pictures are awaited, so no
  // viewer opens. The second call shows that one does once the page is back.
  const coming = previewImages(['/a.svg'])
  await push('/pages/public/richtext?id=2')
  await coming
  expect(viewer()).toBeNull()
  await back()
  await previewImages(['/a.svg'])
  await page.until(viewer)
})
