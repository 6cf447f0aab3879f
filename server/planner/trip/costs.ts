import type { ProposalItem } from '@contract/records/proposal'
import type { Wish } from '../wish'
import type { Purse } from '../wish/purse'

const levels: Record<Purse['comfort'], { room: number, food: number }> = {
  plain: { room: 150, food: 70 },
  usual: { room: 300, food: 130 },
  fine: { room: 700, food: 260 },
}

/** Against the rest of the country. */
const dearness: Record<string, number> = { 香港: 2.3, 澳门: 2.3, 上海: 1.35, 北京: 1.35, 深圳: 1.25, 三亚: 1.4, 杭州: 1.15, 广州: 1.15, 拉萨: 1.15 }

export interface Spending {
  stays: { city: string, days: number, nights: number }[]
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

const old = /爷爷|奶奶|外公|外婆|姥姥|姥爷|[七八九]十[多几]?岁|[789]\d岁/g

/** Small children and people over seventy get in for nothing, other children for half. */
function payersOf({ text, company: { people, children, small } }: Wish): number {
  return Math.max(people - (small ? 1 : children ? 0.5 : 0) - (text.match(old) ?? []).length, 0.5)
}

function reckon({ stays, tickets, rides, journeys }: Spending, wish: Wish, comfort: Purse['comfort']): Costs {
  const { company, car } = wish
  const { people, children } = company
  const rooms = Math.max(1, Math.ceil((people - (children ? 1 : 0)) / 2))
  const { room, food } = levels[comfort]
  const sum = (of: 'days' | 'nights', price: number) => stays.reduce((sum, stay) => sum + stay[of] * price * (dearness[stay.city] ?? 1), 0)
  const nights = stays.reduce((sum, stay) => sum + stay.nights, 0)
  const list = [
    { name: `住宿${nights}晚${rooms > 1 ? `${rooms}间` : ''}`, price: tens(sum('nights', room) * rooms) },
    { name: '吃饭', price: tens(sum('days', food) * people) },
    { name: '门票', price: tens(tickets * payersOf(wish)) },
    { name: '市内交通', price: tens(rides) },
    { name: car ? '油费和过路费' : '城市间车票', price: tens(journeys) },
  ]
  return { type: 'money', list: list.filter(({ price }) => price > 0) }
}

/** What the trip costs, with simpler rooms and tables where the budget asks for them. */
export function estimate(spending: Spending, wish: Wish): Costs {
  const { comfort, budget = Infinity } = wish.purse
  const asked = reckon(spending, wish, comfort)
  return total(asked) > budget ? reckon(spending, wish, 'plain') : asked
}
