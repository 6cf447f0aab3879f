// @vitest-environment happy-dom
import { categoryIcons } from '@contract/icons'
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import AppIcon from '@/kit/ui/AppIcon.vue'
import { glyphName } from '@/kit/ui/icons/glyphName'
import { glyphs } from '@/kit/ui/icons/glyphs'

it('has a drawing of its own for every icon that can be chosen', () => {
  expect(categoryIcons.filter(code => !glyphs[glyphName(code)])).toEqual([])
})

it('draws stored codes, old names and, for an unknown code, a neutral icon', async () => {
  const draw = async (code: string) => {
    const icon = mount(AppIcon, { props: { code } })
    await expect.poll(() => icon.find('svg').exists()).toBe(true)
    await flushPromises()
    return icon.find('svg').html()
  }
  const unknown = await draw('unknown')
  expect(await draw('no-such-icon')).toBe(unknown)
  expect(await draw('vuesax-bold-car')).toBe(await draw('car'))
  expect(await draw('jisuanqi_o')).toBe(await draw('calculator'))
  expect(await draw('car')).not.toBe(unknown)
})
