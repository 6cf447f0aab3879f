import { expect, it } from 'vitest'
import { sights } from '../../services/gazetteer/tables'
import { dawns, dusks, evenings, mornings } from './habits'

/** Below this, nobody goes there at a special hour. */
const FAMOUS = 75
const early = /(?:清早|清晨|早上|一早)[^，。]{0,4}[来进去到]|[六七八九]点前(?:后?来|到|进)/
const late = /(?:傍晚|晚上|天黑)[^，。]{0,3}[来最再]|日落前[^，。]{0,6}[来到进上]/

it('is planned for the hour at which its note says to come', () => {
  const wrong = sights.filter((sight) => {
    const isEarly = early.test(sight.note)
    return sight.hot >= FAMOUS && isEarly !== late.test(sight.note) && !(isEarly ? mornings.has(sight) || dawns.has(sight) : dusks.has(sight) || evenings.has(sight))
  })
  expect(wrong.map(({ name, note }) => `${name}: ${note}`)).toEqual([])
})
