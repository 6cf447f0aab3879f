// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it } from 'vitest'
import { switchTab } from '@/kit'

// Scene user-7 leads to the page of user 7, unless the user has switched to a tab first.
it('a scanned code opens its page, but not over one that the user has gone on to', async () => {
  const page = await mountPage('/pages/share?scene=user-7', { as: 'lin' })
  await page.until(() => page.path === '/pages/public/userPage?id=7')

  const left = await mountPage('/pages/share?scene=user-7', { as: 'lin' })
  await switchTab('/pages/index/user')
  // Waits in real time, so that a late redirect would show.
  await new Promise(resolve => setTimeout(resolve, 1200))
  expect(left.path).toBe('/pages/index/user')
})
