import type { Place } from './sayings'
import { expect, it } from 'vitest'
import { glimpsed, refusedIn, seen, unvisited } from './sayings'

const sayings = [...unvisited, ...glimpsed, ...seen]

/** The text without its marks, and the places that stood in them. */
function unmark(marked: string) {
  const places: Place[] = []
  const text = marked.split('〔').reduce((text, part) => {
    const [place, rest] = part.split('〕') as [string, string]
    places.push({ start: text.length, end: text.length + place.length })
    return text + place + rest
  })
  return { text, places }
}

it.each(sayings)('nobody goes there: $example', (saying) => {
  const { text, places } = unmark(saying.example)
  expect([...refusedIn(text, places, [saying])]).toContain(places.at(-1))
})

it.each([
  '千万别错过〔西湖〕',
  '〔瓷房子〕外面看看，没进去',
  '〔武侯祠〕小火车不用坐，38块不值',
  '本来想去动物园，改去〔海上世界〕吃饭',
  '〔洛阳博物馆〕（周一闭馆）',
  '〔长城〕不去不行',
])('somebody does: %s', marked => expect(refusedIn(unmark(marked).text, unmark(marked).places, unvisited).size).toBe(0))

it('speaks of several places at once', () => {
  const { text, places } = unmark('〔兵马俑〕〔大雁塔〕都看过，想去〔华清宫〕')
  expect(refusedIn(text, places, sayings)).toEqual(new Set(places.slice(0, 2)))
})
