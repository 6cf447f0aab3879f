// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { clipboard, position } from '.'
import { phoneModel } from './identity'
import { placeAddress } from './phone'

it.each([
  [{ latitude: '30.25', longitude: 120.15, name: '西湖' }, 'position=120.15%2C30.25'],
  [{ latitude: 0, longitude: 0 }, 'position=0%2C0'],
  [{ latitude: '', longitude: '' }, undefined],
  [{}, undefined],
])('%j opens the map app at %s', (place, query) => {
  if (query)
    expect(placeAddress(place)).toContain(query)
  else
    expect(placeAddress(place)).toBeUndefined()
})

it.each([
  ['found', { coords: { longitude: 116.3975, latitude: 39.9087 } }, { ok: true, value: { longitude: expect.closeTo(116.4037, 3), latitude: expect.closeTo(39.9101, 3) } }],
  ['refused', { code: 1, PERMISSION_DENIED: 1, message: 'no' }, { ok: false, why: 'refused', message: 'no' }],
  ['lost', { code: 3, PERMISSION_DENIED: 1, message: 'late' }, { ok: false, why: 'failed', message: 'late' }],
])('a position %s', async (_, answer, result) => {
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition: (found: (answer: unknown) => void) => found(answer) } })
  expect(await position()).toEqual(result)
  vi.unstubAllGlobals()
})

it('copies without a clipboard, and says when it can\'t', async () => {
  vi.stubGlobal('navigator', {})
  const copy = vi.fn(() => true)
  Object.assign(document, { execCommand: copy })
  expect([await clipboard.write('一'), await clipboard.read()]).toEqual([true, '一'])
  copy.mockReturnValue(false)
  expect([await clipboard.write('二'), await clipboard.read()]).toEqual([false, '一'])
  vi.unstubAllGlobals()
})

it.each([
  ['Mozilla/5.0 (Linux; Android 14; Pixel 8 Build/UD1A) AppleWebKit/537.36', 'Pixel 8', 'Android 14'],
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 17_4_1 like Mac OS X) AppleWebKit/605.1.15', 'iPhone', 'iOS 17.4.1'],
  ['Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36', '', 'Linux x86_64'],
  ['', '', ''],
])('"%s" is a "%s" with "%s"', (userAgent, model, system) => {
  expect(phoneModel({ userAgent })).toEqual({ model, system })
})
