import { expect, it } from 'vitest'
import { todayAt } from '.'
import { readDates } from './ofTrip'

/** A Friday. */
const today = todayAt(new Date('2026-07-10T04:00:00Z'))

it.each([
  ['周五到周日', [0, 2]],
  ['周日到周三', [2, 5]],
  ['周一到重庆周三走，洪崖洞周二晚上', [3, 4, 5]],
  ['周日生日在迪士尼过，周六先随便逛逛', [1, 2]],
  ['周五答辩完就自由了！周六到下周二，武汉', [1, 4]],
  ['公司只报到周五，周六周日我自己留在成都', [1, 2]],
  ['大后天回来，后天走', [2, 3]],
  ['下周三到武汉出差，周四一整天空着', [6]],
  ['杭州 07-11出发，07-14回', [1, 4]],
])('%s', (text, days) => expect(readDates(text, today).map(day => day - today)).toEqual(days))
