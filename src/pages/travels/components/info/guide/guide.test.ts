// @vitest-environment happy-dom
import type { ItemValue, LocationValue, TrafficValue } from '@contract/records/plan'
import { blankDay, blankLeg, blankValue, newItem, newSubItem } from '@contract/records/plan'
import { describe, expect, it } from 'vitest'
import { citiesOf, layGuide, placesOf } from './layGuide'
import { routeText } from './routeText'

function place(name: string, latitude: number | '' = '', city?: string): LocationValue {
  // Without a latitude the longitude becomes '' as well, so the place has no position at all
  // rather than half of one.
  return { ...blankValue('location'), name, latitude, longitude: latitude && 120, data: city ? { city } : {} }
}
function way(from: LocationValue, to: LocationValue): TrafficValue {
  // The start latitude is a string and the other ends are numbers, so a way matches its places
  // only if routeText compares them as numbers.
  return { ...blankValue('traffic'), startLatitude: String(from.latitude), startLongitude: 120, endLatitude: to.latitude, endLongitude: 120, list: [{ ...blankLeg(), name: '地铁', time: '8分钟' }] }
}
const food = (...names: string[]): ItemValue => ({ ...blankValue('delicacy'), list: names.map(name => ({ name })) as never })
const dayOf = (...values: ItemValue[]) => ({ ...blankDay(), componentList: values.map(newItem) })

describe('the snake of places', () => {
  // Each cell is written as row, column and direction: '03down' is the last cell of the first row,
  // with the next place below it.
  const drawn = (count: number) => layGuide(placesOf(dayOf(...Array.from({ length: count }, (_, i) => place(`P${i + 1}`, 30)))))
    .map(({ row, column, next = '' }) => `${row}${column}${next}`)

  // Five places are the fewest that turn a corner, and nine the fewest that reach a third row,
  // which runs to the right again.
  it.each([
    [1, ['00']],
    [5, ['00right', '01right', '02right', '03down', '13']],
    [9, ['00right', '01right', '02right', '03down', '13left', '12left', '11left', '10down', '20']],
  ])('of %i', (count, cells) => {
    expect(drawn(count)).toEqual(cells)
  })

  it('tells distances only between places on the map, and only when asked', () => {
    const places = placesOf(dayOf(place('A', 30), place('B', 30), place('C', 31), place('nowhere'), place('D', 30)))
    // A and B share a point, hence 0.00; from B to C is one degree of latitude, about 111.19 km. C
    // and the place without a position have no distance, and D has no next place.
    expect(layGuide(places).map(cell => cell.distance)).toEqual(['0.00', '111.19', undefined, undefined, undefined])
    expect(layGuide(places, false).some(cell => cell.distance)).toBe(false)
  })

  it('names each stay in a city once', () => {
    const cities = ['A', 'A', undefined, 'B', 'A'].map(city => place('', '', city))
    // The place without a city is skipped before neighbours are compared, and A is named again
    // because B lies between its two stays.
    expect(citiesOf(placesOf(dayOf(...cities)))).toEqual(['A', 'B', 'A'])
  })
})

describe('the route as text', () => {
  const [a, b, c] = [place('A', 30), place('B', 31), place('C', 32)]
  // The noodles hang on the place while the sweets and tea are an item of the day; both must end
  // in the one list of food, in this order.
  const linked = { ...blankDay(), componentList: [{ ...newItem(a), link: [newSubItem(food('面'))] }, newItem(food('糖', '茶'))] }

  // The wanted texts are exact, down to the space after the date and the line breaks. The
  // timestamp 1_700_028_000 is 06:00 UTC on 15 November 2023.
  it.each<[string, string, string]>([
    ['a way between its own places', routeText([dayOf(a, way(a, b), b, c)]), '第1天:📍A->(✅地铁8分钟)->📍B->📍C\n'],
    ['ways that lead elsewhere or come too early', routeText([dayOf(way(a, b), a, way(a, c), b)]), '第1天:📍A->📍B\n'],
    ['names, dates and empty days', routeText([{ ...dayOf(a), name: '海边', date: 1_700_028_000 }, dayOf()]), '海边(2023-11-15 ):📍A\n\n'],
    ['food, that of places included', routeText([linked]), '第1天:📍A\n\n美食：面,糖,茶'],
    ['one day alone', routeText([dayOf(a), dayOf(b)], 1), '第2天:📍B\n'],
    ['one day with nothing but food', routeText([dayOf(food('糖'))], 0), '无内容\n美食：糖'],
    ['no days', routeText([]), ''],
  ])('%s', (_, text, wanted) => {
    expect(text).toBe(wanted)
  })
})
