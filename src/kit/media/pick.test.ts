import sharp from 'sharp'
// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest'
import { pickImages, pickVideo } from '.'
import { toast } from '../dialogs'
import { shown } from '../dialogs/state'
import { files } from '../files'

/** The user's answer to the browser's file dialog. */
function answerDialog(event: 'change' | 'cancel', picked: File[] = []) {
  // The event fires inside the click itself, which works because chooseFiles adds its listeners
  // before it clicks.
  const click = vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    // A property on the element itself hides the inherited `files`, so chooseFiles reads the
    // prepared list.
    Object.defineProperty(this, 'files', { value: picked })
    this.dispatchEvent(new Event(event))
  })
  // A function, since the input exists only once a picker has clicked it.
  return () => click.mock.instances[0] as HTMLInputElement
}

const picture = (name: string, type = 'image/jpeg') => new File([name], name, { type })

afterEach(() => {
  vi.restoreAllMocks()
  toast('', 'none', 0)
})

it('keeps the order in which pictures were picked, up to the count', async () => {
  // The text file falls out by its type, while a.PNG, which has none, is judged by its name. Three
  // pictures remain for a count of 2, so the last is cut off and the toast appears.
  answerDialog('change', [picture('b.jpg'), picture('a.PNG', ''), picture('notes.txt', 'text/plain'), picture('c.heic', 'image/heic')])
  const picked = await pickImages({ count: 2 })
  expect(picked.ok && await Promise.all(picked.value.map(async file => (await files.read(file.path))?.text()))).toEqual(['b.jpg', 'a.PNG'])
  expect(picked.ok && picked.value[1]?.path).toMatch(/\.png$/)
  expect(shown.toast?.text).toBe('最多选择2张')
})

it('keeps a form from being sent before its pictures stand in it', async () => {
  answerDialog('change', [picture('a.jpg')])
  const isMasked = () => shown.loadings.some(({ mask }) => mask)
  // The path tells whether the mask was up at the moment of keeping.
  const reading = vi.spyOn(files, 'keep').mockImplementation(async () => String(isMasked()))
  expect(await pickImages()).toMatchObject({ value: [{ path: 'true' }] })
  expect([reading.mock.calls.length, isMasked()]).toEqual([1, false])
})

it.each([
  ['a cancelled dialog', 'cancel', [], 'cancelled'],
  ['an empty choice', 'change', [], 'cancelled'],
  ['something else', 'change', [picture('notes.txt', 'text/plain')], 'failed'],
] as const)('%s gives no pictures', async (_, event, chosen, why) => {
  answerDialog(event, [...chosen])
  expect(await pickImages()).toMatchObject({ ok: false, why })
})

it('takes the next touch of the page for a cancel where the browser says nothing', async () => {
  vi.useFakeTimers()
  // A click without any event, so that only the touch can settle the choice.
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(() => {})
  const picked = pickVideo()
  // The picker runs up to its first await when called, so its listener for the touch is already
  // there.
  window.dispatchEvent(new Event('pointerdown'))
  // As long as chooseFiles waits after the touch before it settles with an empty list.
  await vi.advanceTimersByTimeAsync(1000)
  expect(await picked).toMatchObject({ ok: false, why: 'cancelled' })
  expect(document.querySelector('input')).toBeNull()
  vi.useRealTimers()
})

it.each([
  [{ count: 1 }, false, null],
  [{ count: 3 }, true, null],
  [{ count: 3, from: 'camera' }, true, 'environment'],
] as const)('%j asks the browser for the right dialog', async (options, multiple, capture) => {
  const input = answerDialog('cancel')
  await pickImages(options)
  expect([input().multiple, input().getAttribute('capture'), input().accept]).toEqual([multiple, capture, 'image/*'])
})

// Upright (1) needs no Exif block afterwards, so a missing orientation counts as 1; 6 has to
// survive in a newly written one.
it.each([1, 6])('a photo held by %i loses the place where it was taken, and nothing else', async (orientation) => {
  const pixels = sharp({ create: { width: 40, height: 30, channels: 3, background: '#3a7bfd' } })
  const taken = await pixels.jpeg().withExif({ IFD0: { Make: 'Phone' }, IFD3: { GPSLatitudeRef: 'N' } }).withMetadata({ orientation }).toBuffer()
  answerDialog('change', [new File([new Uint8Array(taken)], 'photo.jpg', { type: 'image/jpeg' })])
  const picked = await pickImages()
  const file = picked.ok && await files.read(picked.value[0]!.path)
  const kept = new Uint8Array(await (file as Blob).arrayBuffer())
  const { width, orientation: held = 1 } = await sharp(kept).metadata()
  expect({ width, held }).toEqual({ width: 40, held: orientation })
  expect([taken, kept].map(photo => Buffer.from(photo).includes('Phone'))).toEqual([true, false])
  // Equal decoded pixels show that the picture was not compressed a second time.
  expect(await sharp(kept).raw().toBuffer()).toEqual(await sharp(taken).raw().toBuffer())
})
