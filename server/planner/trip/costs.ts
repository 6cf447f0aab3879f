import type { City } from '@contract/records/city'
import type { ProposalItem } from '@contract/records/proposal'
import type { Wish } from '../wish'
import type { Purse } from '../wish/purse'
import { shortName } from '../../services/gazetteer/cities'
import { isWithin } from '../days/habits'
import { holidayOf } from '../holidays'

const levels: Record<Purse['comfort'], { room: number, food: number }> = {
  plain: { room: 150, food: 70 },
  usual: { room: 300, food: 130 },
  fine: { room: 700, food: 260 },
}

/** Against other cities that people travel to. */
const dearness: Record<string, number> = { 香港: 2.3, 澳门: 2.3, 上海: 1.35, 北京: 1.35, 深圳: 1.25, 三亚: 1.4, 杭州: 1.15, 广州: 1.15, 拉萨: 1.15 }

/** When everybody comes for the sea, the cool, the snow, the blossoms or the yellow leaves, rooms cost half as much again. */
const seasons: [months: [from: number, to: number], cities: Set<string>][] = [
  [[7, 8], new Set('青岛 大连 威海 烟台 日照 秦皇岛 舟山 厦门 平潭 呼伦贝尔 锡林郭勒 伊犁 阿勒泰 乌鲁木齐 西宁 海南 海北 海西 张掖 酒泉 拉萨 林芝 甘孜 阿坝 甘南 迪庆 大理 丽江 贵阳 承德 张家口'.split(' '))],
  [[9, 9], new Set(['阿勒泰'])],
  [[10, 10], new Set(['阿坝', '甘孜', '阿拉善'])],
  [[4, 4], new Set(['洛阳', '林芝'])],
  [[12, 2], new Set('哈尔滨 牡丹江 延边 三亚 海口 万宁 陵水 北海 西双版纳'.split(' '))],
]
const BUSY = 1.5
/** In the long holidays, and in the short ones. */
const dear: Record<string, number> = { 春节: 1.8, 五一: 1.8, 国庆: 1.8, 元旦: 1.2, 清明: 1.2, 端午: 1.2, 中秋: 1.2 }

export interface Spending {
  stays: { city: City, days: number, nights: number }[]
  /** Yuan a head. */
  tickets: number
  /** Yuan for everybody. */
  rides: number
  /** Trains and planes between the cities, and from home and back where that is known. */
  journeys: number
}

type Costs = Extract<ProposalItem, { type: 'money' }>

const tens = (yuan: number) => Math.round(yuan / 10) * 10
export const total = ({ list }: Costs) => list.reduce((sum, { price }) => sum + price, 0)

function reckon({ stays, tickets, rides, journeys }: Spending, wish: Wish, comfort: Purse['comfort']): Costs {
  const { company: { people, small, free }, car, season } = wish
  const children = Math.min(wish.company.children, people - 1)
  // Two children sleep in a room of their own, one with its parents.
  const rooms = Math.max(1, Math.ceil((people - (children % 2)) / 2))
  const { room, food } = levels[comfort]
  const holiday = dear[holidayOf(wish, stays.reduce((sum, { days }) => sum + days, 0)) ?? ''] ?? 1
  const isBusy = (city: string) => seasons.some(([months, cities]) => isWithin(months, season.month) && cities.has(city))
  const levelOf = ({ city }: Spending['stays'][number]) => dearness[shortName(city)] ?? 1
  const roomIn = (stay: Spending['stays'][number]) => room * levelOf(stay) * Math.max(holiday, isBusy(shortName(stay.city)) ? BUSY : 1)
  const nights = stays.reduce((sum, stay) => sum + stay.nights, 0)
  // Small children and people over seventy get in for nothing, other children for half.
  const payers = Math.max(people - children * (small ? 1 : 0.5) - free, 0.5)
  const list = [
    { name: `住宿${nights}晚${rooms > 1 ? `${rooms}间` : ''}`, price: tens(stays.reduce((sum, stay) => sum + stay.nights * roomIn(stay), 0) * rooms) },
    { name: '吃饭', price: tens(stays.reduce((sum, stay) => sum + stay.days * food * levelOf(stay), 0) * (people - children / 2)) },
    { name: '门票', price: tens(tickets * payers) },
    ...car
      ? [{ name: '油费、过路费和停车', price: tens(rides + journeys) }]
      : [{ name: '市内交通', price: tens(rides) }, { name: '城市间车票', price: tens(journeys) }],
  ]
  return { type: 'money', list: list.filter(({ price }) => price > 0) }
}

/** What the trip costs, with simpler rooms and tables where the budget asks for them. */
export function estimate(spending: Spending, wish: Wish): Costs {
  const { comfort, budget = Infinity } = wish.purse
  const asked = reckon(spending, wish, comfort)
  return total(asked) > budget ? reckon(spending, wish, 'plain') : asked
}
