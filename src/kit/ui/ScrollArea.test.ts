// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import EndLine from './EndLine.vue'
import ScrollArea from './ScrollArea.vue'

const rowHeight = 100
/**
 * The callback of the observer made last. Calling it plays a change of size, which happy-dom would
 * never report.
 */
let resized = () => {}

vi.stubGlobal('ResizeObserver', class {
  constructor(callback: () => void) {
    resized = callback
  }

  observe() {}
  disconnect() {}
})

/** A list in a view of 300 px whose sizes follow its rows, as a browser would lay it out. */
function mountList(count: number) {
  const rows = ref(count)
  const list = mount({
    components: { ScrollArea },
    setup: () => ({ rows }),
    template: '<ScrollArea ref="area"><p v-for="row in rows" :key="row" /></ScrollArea>',
  }, { attachTo: document.body })
  const area = list.findComponent(ScrollArea)
  const length = () => area.findAll('p').length * rowHeight
  // An object and not a plain number, because the getters below read it at each call: a test hides
  // the list by setting the height to 0.
  const view = { height: 300 }
  Object.defineProperties(area.element, { clientHeight: { get: () => view.height }, scrollHeight: { get: length } })
  // A hidden element has no height, so the content measures 0 as soon as the view does, however
  // many rows it has.
  Object.defineProperty(area.find('.content').element, 'offsetHeight', { get: () => view.height && length() })
  // The sizes are defined only after mounting, so the area has to be told to measure again.
  resized()
  return {
    area,
    view,
    reached: () => area.emitted('reachBottom')?.length ?? 0,
    async grow(to: number) {
      rows.value = to
      // The rows must be in the document before the callback runs, since the length is counted
      // from them.
      await nextTick()
      resized()
    },
    scroll(top: number) {
      area.element.scrollTop = top
      area.element.dispatchEvent(new Event('scroll'))
    },
  }
}

it('tells the bottom once per approach, and again after the list has grown', async () => {
  const { scroll, reached, grow } = mountList(10)
  // Ten rows are 1000 px in a view of 300, so the end is at 700. At 600 there are 100 px left,
  // which is not near yet; at 660 there are 40, which is. 700 belongs to the same approach, and
  // going back to 300 makes the next one count.
  scroll(600)
  expect(reached()).toBe(0)
  scroll(660)
  scroll(700)
  expect(reached()).toBe(1)
  scroll(300)
  scroll(700)
  expect(reached()).toBe(2)
  // Growing to 2000 px tells nothing, as the view at 700 is far from the new end at 1700.
  await grow(20)
  expect(reached()).toBe(2)
  scroll(1700)
  expect(reached()).toBe(3)
})

it('asks for more while the rows don\'t fill the view, but not when it comes back from hiding', async () => {
  const { view, reached, grow } = mountList(0)
  expect(reached()).toBe(0)
  // Two rows fill 200 of 300 px, so more is asked for without any scrolling. An empty list did not
  // ask, and coming back from height 0 with the same rows must not ask again.
  await grow(2)
  expect(reached()).toBe(1)
  view.height = 0
  resized()
  view.height = 300
  resized()
  expect(reached()).toBe(1)
  await grow(8)
  expect(reached()).toBe(1)
})

it('a list whose foot stays in view asks on, however far its page is stretched', async () => {
  vi.stubGlobal('IntersectionObserver', class {
    constructor(private tell: (entries: { isIntersecting: boolean }[]) => void) {}
    /**
     * The foot is reported in view at once, on each observe(). No sizes are faked and no resize is
     * played here, so the events can come only from this observer.
     */
    observe = () => this.tell([{ isIntersecting: true }])
    disconnect() {}
  })
  const state = ref('more')
  const list = mount({ components: { ScrollArea, EndLine }, setup: () => ({ state }), template: '<ScrollArea><EndLine :state="state" /></ScrollArea>' })
  const reached = () => list.findComponent(ScrollArea).emitted('reachBottom')?.length
  const load = async (then: string) => {
    // Each state gets its own tick, so that the components see 'loading' before the next one. Back
    // at 'more' the list asks again; at 'end' it stops.
    for (const next of ['loading', then]) {
      state.value = next
      await nextTick()
    }
  }
  await nextTick()
  expect(reached()).toBe(1)
  await load('more')
  expect(reached()).toBe(2)
  await load('end')
  expect(reached()).toBe(2)
})

it('keeps what is in view when rows come in front', async () => {
  const { area, grow, scroll } = mountList(10)
  scroll(250)
  // Four more rows add 400 px, so the place moves from 250 to 650. The area goes by the change in
  // length, which is all that this layout can show.
  await area.vm.keepPlace(() => grow(14))
  expect(area.element.scrollTop).toBe(650)
})
