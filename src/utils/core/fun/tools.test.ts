// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { map, tools } from '.'

// Fractions are cut, not rounded, and kilometres begin above 1000: 1234.5 becomes 1234 and reads
// 1.23km.
it.each([[999.9, '999m'], [1000, '1000m'], [1001, '1.00km'], [1234.5, '1.23km']])('%d metres read %s', (metres, text) =>
  expect(tools.distanceToStr(metres)).toBe(text))

it('values that pages share', () => {
  expect(tools.getRandomFourteen()).toMatch(/^[1-9]\d{13}$/)
  expect(tools.calcDistanceLine(30, 104, 30, 104)).toBe(0)
  // One degree along the equator, on a sphere with a radius of 6,371 km.
  expect(tools.calcDistanceLine(0, 0, 0, 1)).toBeCloseTo(111_194.93, 1)
  expect([null, undefined, '', 0, false, []].every(tools.empty)).toBe(true)
  expect([' ', Number.NaN, {}, [0]].some(tools.empty)).toBe(false)
  expect(tools.randomNum(1, 2, 3)).toBe(0)
  expect(tools.randomNum(5, 5)).toBe(5)
  expect(tools.arrayMerge([{ componentList: [1, 2] }, { componentList: [3] }], 'componentList')).toEqual([1, 2, 3])
})

it('opens a line that was sent as steps', () => {
  // The first pair is a point, the later ones are steps in millionths of a degree: 1000 adds 0.001
  // and -2000 takes off 0.002. The 9 has no partner and is dropped.
  expect(map.mapDecode([30.5, 104, 1000, -2000, 9])).toEqual([{ latitude: 30.5, longitude: 104 }, { latitude: 30.501, longitude: 103.998 }])
  expect(map.mapDecode([0, 0, 1, 1, 1, 1, 1, 1]).at(-1)).toEqual({ latitude: 0.000003, longitude: 0.000003 })
  expect(map.mapDecode([])).toEqual([])
})

it.each([[true, '复制成功'], [false, '复制失败']])('says whether a text was copied: %s', async (copies, message) => {
  // Without a clipboard in `navigator`, copying falls back to `execCommand`, whose answer decides
  // the message.
  vi.stubGlobal('navigator', {})
  Object.assign(document, { execCommand: () => copies })
  await tools.copy('a')
  await expect.poll(() => document.querySelector('#dialogs')?.textContent).toContain(message)
  vi.unstubAllGlobals()
})
