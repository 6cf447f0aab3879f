// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it } from 'vitest'
import { push } from '@/kit'
import { pageTable } from '@/pages'

// Holds the page table against itself, against the page files, and against a path that it lacks,
// which must end on the not-found page with a way home.
it('lists every page once, and the tabs among them', () => {
  const paths = pageTable.pages.map(page => page.path)
  expect(new Set(paths).size).toBe(paths.length)
  expect(paths).toEqual(expect.arrayContaining([...pageTable.tabs.map(tab => tab.path), pageTable.home, pageTable.notFound]))
})

it('has a file for every page', () => {
  const files = import.meta.glob('./**/*.vue')
  // For example, pages/public/faq becomes ./public/faq.vue, a key of the glob; what remains after
  // filtering are pages without a file.
  expect(pageTable.pages.filter(({ path }) => !files[`${path.replace('pages', '.')}.vue`])).toEqual([])
})

it('answers for paths that lead nowhere', async () => {
  const page = await mountPage('/pages/public/faq')
  await push('/pages/nowhere')
  await page.until(() => page.text.includes('404,页面走丢了~'))
  await page.tap('去首页逛逛')
  await page.until(() => page.path === '/pages/index/index')
})
