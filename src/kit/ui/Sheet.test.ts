// @vitest-environment happy-dom
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import { topCover } from '../pages/covers'
import { createPage, pageKey } from '../pages/page'
import Sheet from './Sheet.vue'

// The sheets are mounted into document.body. One left there would give the next test a second
// #opener and could still be among the covers.
enableAutoUnmount(afterEach)

/** A page with its layer for popups, and a sheet written somewhere inside it. */
function mountSheet(props: Record<string, unknown> = {}, open = false) {
  const page = createPage({ path: 'pages/some', title: '' }, '/pages/some', {}, 1)
  const overlays = document.createElement('div')
  document.body.append(overlays)
  // The layer is set before mounting, so that a sheet which is open from the start finds it too.
  page.overlays.value = overlays
  const show = ref(open)
  // Vue Test Utils replaces transitions by stubs unless told otherwise; false keeps the real one.
  // The page is provided under its key, as the sheet is mounted without a real page around it.
  mount({
    components: { Sheet },
    setup: () => ({ props, show }),
    template: '<button id="opener">打开</button><Sheet v-bind="props" v-model:show="show"><input></Sheet>',
  }, { attachTo: document.body, global: { provide: { [pageKey as symbol]: page }, stubs: { transition: false } } })
  return { page, overlays, show, dialog: () => overlays.querySelector<HTMLElement>('[role=dialog]') }
}

it('stands in its page\'s own layer, made on the first opening and kept', async () => {
  const { dialog, show } = mountSheet()
  expect(dialog()).toBeNull()
  show.value = true
  await nextTick()
  const field = dialog()!.querySelector('input')!
  // The text is written to the element alone and is in no state, so it survives only if closing
  // hides the field and doesn't remove it.
  field.value = '京都'
  show.value = false
  await nextTick()
  show.value = true
  await nextTick()
  expect(dialog()!.querySelector('input')!.value).toBe('京都')
})

it('is there when it is shown from the start', async () => {
  const { dialog } = mountSheet({}, true)
  await nextTick()
  expect(dialog()).not.toBeNull()
})

it('lies on top when it was opened last', async () => {
  // The first sheet is mounted first but opened last, so the order of mounting would give the
  // opposite result.
  const [first, second] = [mountSheet(), mountSheet()]
  const height = ({ overlays }: typeof first) => Number(overlays.querySelector<HTMLElement>('.sheet')!.style.zIndex)
  second.show.value = true
  await nextTick()
  first.show.value = true
  await nextTick()
  expect(height(first)).toBeGreaterThan(height(second))
})

it('takes the focus and gives it back', async () => {
  const { dialog, show } = mountSheet()
  const opener = document.querySelector<HTMLElement>('#opener')!
  opener.focus()
  show.value = true
  await nextTick()
  await nextTick()
  expect(document.activeElement).toBe(dialog())
  // This one only takes back a word that is being composed.
  dialog()!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', keyCode: 229, bubbles: true }))
  expect(show.value).toBe(true)
  // The same key without the code 229 does close the sheet.
  dialog()!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  await nextTick()
  expect(show.value).toBe(false)
  // The focus comes back later than the tick that closes the sheet, hence the polling.
  await expect.poll(() => document.activeElement).toBe(opener)
})

it('puts the cursor into the field that is meant first, at each opening', async () => {
  const { dialog, show } = mountSheet({}, true)
  await nextTick()
  const field = dialog()!.querySelector('input')!
  // The attribute is added while the sheet is already open, so only the opening that follows can
  // put the cursor there.
  field.setAttribute('autofocus', '')
  for (const shown of [false, true]) {
    show.value = shown
    await nextTick()
    await nextTick()
  }
  expect(document.activeElement).toBe(field)
})

it.each([
  [{}, false],
  [{ closeOnMask: false }, true],
])('a tap beside it, with %j, leaves it open: %s', async (props, open) => {
  const onOpened = vi.fn()
  // Passed among the props, onOpened is bound as the listener of the sheet's opened event.
  const { overlays, show } = mountSheet({ ...props, onOpened })
  show.value = true
  await nextTick()
  const tap = () => overlays.querySelector<HTMLElement>('.mask')!.click()
  tap()
  // Until the sheet has told that it is opened, a tap on the mask does nothing, whatever
  // closeOnMask says. Otherwise a double tap on the opener would close it at once.
  expect(show.value, 'the second of two quick taps').toBe(true)
  await expect.poll(() => onOpened.mock.calls.length).toBe(1)
  tap()
  expect(show.value).toBe(open)
})

it('is closed by the phone\'s back, while its page is in view', async () => {
  // With closeOnMask off, the test also shows that the phone's back doesn't depend on it.
  const { page, show } = mountSheet({ closeOnMask: false }, true)
  await nextTick()
  // The sheet is open, but its page is not visible yet, so back must not reach it.
  expect(topCover()).toBeUndefined()
  page.visible.value = true
  await nextTick()
  // topCover() gives the function that closes the uppermost cover, hence the second call. Once
  // closed, the sheet is no longer among the covers.
  topCover()!()
  await nextTick()
  expect(show.value).toBe(false)
  expect(topCover()).toBeUndefined()
})

it('stands at its page\'s foot, also when it opened while that was hidden', async () => {
  const { page, overlays, show } = mountSheet()
  // A hidden layer measures as an empty box, so a position worked out at this time would be wrong
  // and has to be taken again when the page shows.
  const end = vi.spyOn(overlays, 'getBoundingClientRect').mockReturnValue(new DOMRect())
  show.value = true
  await nextTick()
  page.visible.value = true
  // Pages are on screen only when everything has been drawn.
  await nextTick(() => end.mockReturnValue(new DOMRect(0, 0, 390, window.innerHeight - 50)))
  // The layer now ends 50 px above the window's lower edge, and its end less the window's height
  // is -50.
  await vi.waitFor(() => expect(overlays.querySelector<HTMLElement>('.sheet')!.style.bottom).toBe('-50px'))
})
