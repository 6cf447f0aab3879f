// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { defineComponent, h, nextTick, ref } from 'vue'
import { useGrowth } from './useGrowth'

/** Everything that stands in the document is near; what was taken out of it tells nothing more. */
class Near {
  constructor(private readonly tell: (entries: { isIntersecting: boolean }[]) => void) {}
  observe(element: Element) {
    setTimeout(() => element.isConnected && this.tell([{ isIntersecting: true }]))
  }

  disconnect() {}
}

it('draws a long day to its end, also after one without items, and shows at once what is added to it', async () => {
  vi.stubGlobal('IntersectionObserver', Near)
  const days = [0, 12, 13]
  const day = ref(0)
  const view = mount(defineComponent(() => {
    const end = ref<HTMLElement | null>(null)
    const drawn = useGrowth(() => days[day.value]!, end)
    return () => h('section', { key: day.value }, [...Array.from({ length: Math.min(drawn.value, days[day.value]!) }, () => h('p')), h('div', { ref: end })])
  }), { attachTo: document.body })
  await new Promise(done => setTimeout(done, 20))
  day.value = 1
  await expect.poll(() => view.findAll('p')).toHaveLength(12)
  day.value = 2
  await nextTick()
  expect(view.findAll('p')).toHaveLength(13)
  view.unmount()
  vi.unstubAllGlobals()
})
