import type { Sight } from '../../services/gazetteer/tables'
import type { Wish } from './index'
import { sightsOf } from '../../services/gazetteer/cities'
import { greatSights } from '../days/stops'
import { numeral } from '../numbers'

/** 第二次去西安, 成都二刷, 又去厦门, 北京去过好几次了 */
const again = new RegExp(`第(?!一次)${numeral}次[去来到玩]|[二三四五2-5]刷|(?<=^|[，。！,!\\s])又[要想]?[去来到]|[去来玩]过(?:好几|[好很]多|[几多]|${numeral})[次回趟]|不是第一次|故地重游`)
const FIRST_VISIT = 3

/** What somebody has seen who comes back and doesn't tell it: the greatest of the city. */
export function seenBefore(wish: Wish): Sight[] {
  const { text, aims, without } = wish
  if (!again.test(text) || without.length)
    return []
  const asked = aims.flatMap(({ named }) => named.kind === 'sight' ? [named.sight] : [])
  return aims.flatMap(({ named }) => named.kind === 'city' ? greatSights(sightsOf(named.city.code), { ...wish, days: FIRST_VISIT }) : []).filter(sight => !asked.includes(sight))
}
