// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it } from 'vitest'
import { system } from '@/kit'
import { VERSION } from '@/utils/core/fun'
import { startWith } from '@/utils/core/fun/testing'
import UpdateDetection from './update-detection.vue'

const apk = 'https://a/app.apk'

/**
 * Sets the platform before mounting and asks for the version itself. `sent` lets a test see which
 * requests went out.
 */
async function check(version_number: string | number, platform: typeof system.platform = 'android') {
  const sent = await startWith('/', { 'web/Info/getVersion': { code: 1, msg: '', data: { version_number, android_apk: apk } } })
  system.platform = platform
  const view = mount(UpdateDetection)
  await view.vm.getVersion()
  await flushPromises()
  // The sheet can be in the document and yet hidden, so its inline style is looked at too.
  return { view, sent, isOpen: () => view.find('.update').exists() && view.find('.sheet').attributes('style')?.includes('display: none') !== true }
}

// Vitest runs a function returned from `beforeEach` after the test, so the platform goes back to
// 'web' each time.
beforeEach(() => () => { system.platform = 'web' })

it.each([
  [`${VERSION}1`, true],
  [VERSION, false],
  ['', false],
])('version "%s" is offered: %s', async (version, offered) => expect((await check(version)).isOpen()).toBe(offered))

// The reply holds a version that would be offered on Android; here not even the request is made.
it('other phones don\'t ask', async () => expect((await check('9', 'ios')).sent).toEqual([]))

it('after a failed download the popup closes, and can be used when it opens again', async () => {
  const { view, isOpen } = await check('9')
  await view.find('.primary').trigger('click')
  await flushPromises()
  expect(isOpen()).toBe(false)
  expect(document.querySelector('#dialogs')?.textContent).toContain('下载失败')
  view.vm.open()
  await flushPromises()
  expect(view.text()).toContain('暂不更新')
})
