import { expect, it } from 'vitest'
import { rolesIn, sayings, storySayings, wishSayings } from './index'
import { signs } from './signs'
import { endsInVerdict, isVerdict, verdicts } from './words'

/** The text without its marks, and the places that stood in them. */
function unmark(marked: string) {
  const places: { start: number, end: number }[] = []
  const text = marked.split('〔').reduce((text, part) => {
    const [place, rest] = part.split('〕') as [string, string]
    places.push({ start: text.length, end: text.length + place.length })
    return text + place + rest
  })
  return { text, places }
}

it.each([...sayings, ...storySayings, ...wishSayings])('$role: $example', (saying) => {
  const { text, places } = unmark(saying.example)
  expect([...rolesIn(text, places, [saying]).values()]).toContain(saying.role)
})

it.each(verdicts)('nobody goes there: $example', ({ example }) => {
  expect(endsInVerdict.test(`人太多${example}`)).toBe(true)
  expect(isVerdict.test(`所以就${example}`)).toBe(true)
})

it.each(signs)('speaks for a visit or against it: $example', ({ example, words }) => expect(example).toMatch(words))

it.each([
  '〔植物园〕雨林喷雾，科技馆周一不开，白跑一趟',
  '〔冰雪大世界〕大滑梯排了4个小时，不值，但烟花好看',
  '〔拙政园〕荷花没开，园子还是美',
  '早上别去〔鼓浪屿〕',
  '〔故宫〕？当然要去',
  '千万别错过〔西湖〕',
  '〔瓷房子〕外面看看，没进去',
  '〔武侯祠〕小火车不用坐，38块不值得买',
  '本来想去动物园，改去〔海上世界〕吃饭',
  '〔洛阳博物馆〕（周一闭馆）',
  '〔长城〕不去不行',
  '放弃了爬山 ③〔渔人码头〕吹风',
  '〔翠湖〕不用买票，〔石林〕没什么人',
  '散场以后走到〔意风区〕',
  '9点〔三峡博物馆〕门口集合，讲解两小时',
  '从〔杜甫江阁〕走到〔橘子洲〕',
])('somebody does: %s', marked => expect(rolesIn(unmark(marked).text, unmark(marked).places, [...sayings, ...storySayings]).size).toBe(0))

it('speaks of several places at once', () => {
  const { text, places } = unmark('〔兵马俑〕〔大雁塔〕都看过，想去〔华清宫〕')
  expect([...rolesIn(text, places, wishSayings).keys()]).toEqual(places.slice(0, 2))
})
