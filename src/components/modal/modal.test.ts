// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it, vi } from 'vitest'
import { h } from 'vue'
import Modal from './modal.vue'

it('shows who the user is, stays open below the pages it opens, and tells how it was closed', async () => {
  const close = vi.fn()
  const cancel = vi.fn()
  const page = await mountPage('/pages/index/test', { as: 'lin', view: () => h(Modal, { onClose: close, onCancel: cancel }) })
  // Both texts have to be there before the first tap, so the drawer has been filled by then.
  await page.until(() => page.text.includes('UID:') && page.text.includes('0/9'))
  await page.tap('已归档计划')
  await page.until(() => page.path === '/pages/user/file')
  // Looked up in the whole document, because the drawer belongs to the page underneath the one now
  // shown.
  expect(document.querySelector('.profile-drawer')).not.toBeNull()
  document.querySelector<HTMLElement>('[aria-label="收起"]')!.click()
  // Folding the drawer up reports cancel alone; close has to stay uncalled.
  await page.until(() => cancel.mock.calls.length)
  expect(close).not.toHaveBeenCalled()
  // The page offers its guide to whoever is new there; a step back would only close that.
  await page.tap('我是老手')
  page.history.back()
  await page.until(() => page.path === '/pages/index/test')
  await page.tap('我的好友')
  // Arriving isn't enough: the friends tab has to be the selected one.
  await page.until(() => page.find('.pane[aria-selected=true]')?.textContent?.trim() === '好友')
})
