// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import ScrollArea from './ScrollArea.vue'
import TabbedLists from './TabbedLists.vue'

const head = 300
/**
 * More than one component may make an observer, so the callbacks of all are kept and called
 * together.
 */
const resized = new Set<() => void>()

vi.stubGlobal('ResizeObserver', class {
  constructor(callback: () => void) {
    resized.add(callback)
  }

  observe() {}
  disconnect() {}
})

/** Two lists below a head of 300 px, laid out as a browser would. */
function mountLists() {
  const page = mount({
    components: { ScrollArea, TabbedLists },
    template: '<ScrollArea><TabbedLists :tabs="[\'计划\', \'动态\']"><template #default="{ text }"><input :name="text"></template></TabbedLists></ScrollArea>',
  }, { attachTo: document.body })
  const area = page.find('.scroll-area').element
  const track = page.find('.track').element
  Object.defineProperty(area, 'clientHeight', { value: 800 })
  Object.defineProperty(track, 'clientWidth', { value: 390 })
  // The box is worked out at each call, because it moves up as the area scrolls: its top is 300 at
  // the start and 0 once the head has gone.
  page.findComponent(TabbedLists).element.getBoundingClientRect = () => new DOMRect(0, head - area.scrollTop)
  // The track jumps at once and then sends the scroll event, from which a component can learn that
  // it has arrived.
  track.scrollTo = ((to: ScrollToOptions) => {
    track.scrollLeft = to.left!
    track.dispatchEvent(new Event('scroll'))
  }) as typeof track.scrollTo
  // Comes after the faked sizes; what was measured while mounting knew nothing of them.
  resized.forEach(callback => callback())
  return {
    page,
    area,
    async choose(index: number) {
      await page.findAll('[role=tab]')[index]!.trigger('click')
      await flushPromises()
    },
  }
}

it('gives each list its own place once the head has gone', async () => {
  const { area, choose } = mountLists()
  // 500 is beyond the head, so the second list starts at its own top, which is 300. Later each
  // list returns to where it was left, the first to 500 and the second to 700. At 100 the head is
  // still in view and both lists share the place, so changing must not move the page.
  area.scrollTop = 500
  await choose(1)
  expect(area.scrollTop).toBe(head)
  area.scrollTop = 700
  await choose(0)
  expect(area.scrollTop).toBe(500)
  await choose(1)
  expect(area.scrollTop).toBe(700)
  area.scrollTop = 100
  await choose(0)
  expect(area.scrollTop).toBe(100)
})

it('makes a list when it is first looked at, and keeps it', async () => {
  const { page, choose } = mountLists()
  expect(page.findAll('input').map(input => input.element.name)).toEqual(['计划'])
  await page.find('input').setValue('京都')
  await choose(1)
  await choose(0)
  // The first field kept its text while the other list was shown. The second one exists since it
  // was chosen, and stays empty.
  expect(page.findAll('input').map(input => input.element.value)).toEqual(['京都', ''])
})
