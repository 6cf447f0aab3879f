// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import LumatraSelect from './lumatra-select.vue'

it('hands on what was confirmed, and forgets what wasn\'t', async () => {
  const bar = mount(LumatraSelect)
  const tap = (text: string) => bar.findAll('button').find(button => button.text() === text)!.trigger('click')
  const last = () => bar.emitted('changeSelect')!.at(-1)![0]

  await tap('系统推荐')
  await tap('最新发布')
  await tap('筛选')
  await tap('10元以上')
  await tap('1-3天')
  await tap('确定')
  expect(last()).toEqual({ is_recommend: 1, day: [1, 3], show_status: '', copy_group: '', copy_price: [11, 999] })

  await tap('系统推荐')
  await tap('最新发布')
  await tap('确定')
  expect(bar.text()).toContain('最新发布')
  await tap('筛选')
  await tap('重置')
  await tap('确定')
  expect(last()).toEqual({ is_recommend: 0, day: '', show_status: '', copy_group: '', copy_price: '' })
})

it('a tap beside the open panel only closes it', async () => {
  const bar = mount(LumatraSelect)
  await bar.get('[aria-expanded]').trigger('click')
  await bar.get('.beside').trigger('click')
  expect(bar.find('.panel').exists()).toBe(false)
  expect(bar.emitted('changeSelect')).toBeUndefined()
})
