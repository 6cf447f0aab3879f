// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import { useMakeWay } from './useMakeWay'

it('makes way for a finger that reads on, not for the app\'s own scrolling', async () => {
  const page = mount({ setup: useMakeWay, template: '<main :class="{ away }" @scroll="scrolled" />' })
  const area = page.element
  Object.defineProperties(area, { clientHeight: { value: 500 }, scrollHeight: { value: 2000 } })
  async function isAwayAfter(sign: string, top: number) {
    window.dispatchEvent(new Event(sign))
    area.scrollTop = top
    area.dispatchEvent(new Event('scroll'))
    await nextTick()
    return page.classes('away')
  }
  expect(await isAwayAfter('pointerdown', 200)).toBe(false)
  expect(await isAwayAfter('touchmove', 300)).toBe(true)
  expect(await isAwayAfter('touchmove', 250)).toBe(false)
  expect(await isAwayAfter('wheel', 600)).toBe(true)
  expect(await isAwayAfter('wheel', 1500)).toBe(false)
})
