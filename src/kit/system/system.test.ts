// @vitest-environment happy-dom
import { describe, expect, it } from 'vitest'
import { rpx, system, textSize, toPx, toRpx } from '.'
import { readLaunch } from './launch'
import { platformOf } from './screen'

/**
 * Assigning the sizes fires no event by itself, so the resize event is sent by hand. The tests
 * read the new sizes right after it, without waiting.
 */
function resize(width: number, height: number) {
  Object.assign(window, { innerWidth: width, innerHeight: height })
  window.dispatchEvent(new Event('resize'))
}

// A bare number counts as rpx, also inside a list, while the digits in '#123' and 'a-7' stay as
// they are. Zero needs no variable and comes out as 0px.
it.each([
  [20, 'calc(20 * var(--rpx))'],
  ['20', 'calc(20 * var(--rpx))'],
  ['-7.5rpx', 'calc(-7.5 * var(--rpx))'],
  ['20rpx 50% 10px auto', 'calc(20 * var(--rpx)) 50% 10px auto'],
  ['4 8 #123 a-7', 'calc(4 * var(--rpx)) calc(8 * var(--rpx)) #123 a-7'],
  [0, '0px'],
  ['12px', '12px'],
  ['100%', '100%'],
  ['1.5em', '1.5em'],
])('rpx(%j) is %s', (length, style) => expect(rpx(length)).toBe(style))

// 16 is raised to the smallest size, 21. 52 is split at 40: the first 40 follow the text size, the
// other 12 only the frame.
it.each([
  [28, 'calc(28 * var(--text-rpx))'],
  ['16rpx', 'calc(21 * var(--text-rpx))'],
  [52, 'calc(40 * var(--text-rpx) + 12 * var(--rpx))'],
])('a text of %j is %s', (length, style) => expect(textSize(length)).toBe(style))

describe('sizes', () => {
  it.each([
    [390, 390],
    [1280, 480],
  ])('a window of %i px has a frame of %i px', (width, frame) => {
    resize(width, 800)
    expect(system).toMatchObject({ frameWidth: frame, windowHeight: 800, barHeight: 48, keyboardHeight: 0 })
    // The frame is 750 rpx wide, so the capped frame of 480 px makes one rpx 0.64 px.
    expect(document.documentElement.style.getPropertyValue('--rpx')).toBe(`${frame / 750}px`)
    expect([toPx(750), toRpx(frame)]).toEqual([frame, 750])
  })
})

// The two Macintosh strings are equal; only the touch points tell them apart.
it.each([
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 18_0 like Mac OS X)', 5, 'ios'],
  ['Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)', 5, 'ios'],
  ['Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)', 0, 'web'],
  ['Mozilla/5.0 (Linux; Android 15)', 5, 'android'],
  ['Mozilla/5.0 (X11; Linux x86_64)', 0, 'web'],
])('%s with %i touch points is %s', (userAgent, maxTouchPoints, platform) =>
  expect(platformOf({ userAgent, maxTouchPoints })).toBe(platform))

// The empty part between the two & is dropped. The scene stays text in the query and is a number
// beside it, 0 when the address has none.
it.each([
  ['http://a/pages/a/b?id=7&&scene=1154', { path: '/pages/a/b', query: { id: '7', scene: '1154' }, scene: 1154 }],
  ['http://a/', { path: '/', query: {}, scene: 0 }],
])('launch from %s', (address, options) => expect(readLaunch(address)).toEqual(options))
