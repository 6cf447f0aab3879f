// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import Picture from './Picture.vue'

/** The screen as the browser tells of it: what it watches comes near at once. */
vi.stubGlobal('IntersectionObserver', class {
  constructor(private tell: (entries: object[]) => void) {}
  /**
   * The answer waits for a microtask, so that observe() has returned before the callback runs, as
   * with a real observer.
   */
  observe(target: Element) { queueMicrotask(() => this.tell([{ target, isIntersecting: true, boundingClientRect: target.getBoundingClientRect() }])) }
  unobserve() {}
})
// At this ratio a box of 175 by 230 covers 350 by 460 device pixels. The stored addresses below
// ask for 350x500, so the height is rounded up.
vi.stubGlobal('devicePixelRatio', 2)

function show(src: string, width = 175, height = 230) {
  // happy-dom lays nothing out, so the sizes are faked on the prototype, before mounting: the
  // component may measure its element as soon as it exists.
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(width)
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(height)
  return mount(Picture, { props: { src } })
}

// Processing that an address already carries is replaced, while a query of its own is kept and
// joined with &. A drawing with a title and a picture from another host are asked for unchanged.
it.each([
  ['a stored photo', '/store/202601/a.jpg', '/store/202601/a.jpg?imageMogr2/thumbnail/!350x500r/format/webp'],
  ['one in a bucket, which was asked for as a JPEG', 'https://b-1.cos.x.myqcloud.com/a.HEIC?imageMogr2/format/jpg/thumbnail/750x/interlace/0', 'https://b-1.cos.x.myqcloud.com/a.HEIC?imageMogr2/thumbnail/!350x500r/format/webp'],
  ['a drawing with a query of its own', '/pictures/scene/a.svg?kind=beach', '/pictures/scene/a.svg?kind=beach&imageMogr2/thumbnail/!350x500r/format/webp'],
  ['a drawing with words', '/pictures/banner/a.svg?title=a', '/pictures/banner/a.svg?title=a'],
  ['one from elsewhere', 'https://example.com/a.jpg', 'https://example.com/a.jpg'],
])('asks for %s as its box and screen need it', async (_, src, asked) => {
  const picture = show(src)
  await expect.poll(() => picture.find('img').attributes('src')).toBe(asked)
})

it('a picture that failed comes by itself when the line is back', async () => {
  const picture = show('https://example.com/a.jpg')
  // The error takes the img out of the page; the online event alone must bring it back, without a
  // new src or a new mount.
  await picture.find('img').trigger('error')
  expect(picture.find('img').exists()).toBe(false)
  window.dispatchEvent(new Event('online'))
  await expect.poll(() => picture.find('img').exists()).toBe(true)
})
