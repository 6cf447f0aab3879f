// @vitest-environment happy-dom
import type { VueWrapper } from '@vue/test-utils'
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import { topCover } from '@/kit/pages/covers'
import { createPage, pageKey } from '@/kit/pages/page'
import LumatraSelect from './lumatra-select.vue'

it('hands on what was confirmed, and forgets what wasn\'t', async () => {
  const bar = mount(LumatraSelect)
  // The whole text has to match, so '1-3天' can't hit a longer label; a missing button makes the
  // test fail at once.
  const tap = (text: string) => bar.findAll('button').find(button => button.text() === text)!.trigger('click')
  const last = () => bar.emitted('changeSelect')!.at(-1)![0]

  // The first tap opens the order panel and the second picks in it. Moving on to '筛选' without '确定'
  // drops that pick, which is why is_recommend is still 1 below.
  await tap('系统推荐')
  await tap('最新发布')
  await tap('筛选')
  await tap('10元以上')
  await tap('1-3天')
  await tap('确定')
  expect(last()).toEqual({ is_recommend: 1, day: [1, 3], show_status: '', copy_group: '', copy_price: [11, 999] })

  // This time the pick is confirmed, so it shows in the bar and outlasts the reset of the other
  // panel: is_recommend ends as 0 while the four filters are empty again.
  await tap('系统推荐')
  await tap('最新发布')
  await tap('确定')
  expect(bar.text()).toContain('最新发布')
  await tap('筛选')
  await tap('重置')
  await tap('确定')
  expect(last()).toEqual({ is_recommend: 0, day: '', show_status: '', copy_group: '', copy_price: '' })
})

// Both ways out have to lead to the same state; topCover returns the function that the phone's
// back would run, and the second pair of brackets calls it.
it.each([
  ['a tap beside it', (bar: VueWrapper) => bar.get('.beside').trigger('click')],
  ['the phone\'s back', () => topCover()!()],
])('%s closes the open panel and does nothing else', async (_, leave) => {
  const page = createPage({ path: 'pages/some', title: '' }, '/pages/some', {}, 1)
  page.visible.value = true
  const bar = mount(LumatraSelect, { global: { provide: { [pageKey as symbol]: page } } })
  await bar.get('[aria-expanded]').trigger('click')
  await leave(bar)
  await nextTick()
  expect(bar.find('.panel').exists()).toBe(false)
  expect(bar.emitted('changeSelect')).toBeUndefined()
  // A cover left behind would still be there to take the next step back, though nothing is open.
  expect(topCover()).toBeUndefined()
})
