import type { ProposalItem } from '@contract/records/proposal'
import type { Sight } from '../../services/gazetteer/tables'
import type { Stop } from '../days/stops'
import type { Wish } from '../wish'
import type { Area } from './areas'
import type { Leg } from './legs'
import { distance } from '@contract/records/point'
import { cityOf, shortName } from '../../services/gazetteer/cities'
import { shops } from '../../services/gazetteer/tables'
import { stationLabels } from '../../services/labels'
import { hourText, readHours } from '../days/clock'
import { isInSeason, isWithin, seenWith } from '../days/habits'
import { longings as wishedNames } from '../names'
import { gateFor, gateOf } from './areas'
import { crossing, home } from './crossing'
import { carOf, comesFrom } from './legs'
import { isLively } from './meals'
import { findWay } from './ways'

const say = (note: string): ProposalItem => ({ type: 'text', note })

export const freeTime = say('下午留给自己：回住处歇歇，或者在附近随便走走。')

export const freeDay = say('这天没有安排：睡到自然醒，想出门就在附近走走。')

export const onTheWay = say('这天主要在路上，到了先歇一歇。')

export const nightAt = ({ name }: Sight, area: Area) => say(`今晚住在${name}，明天再回${area.name}。`)

/** 黄龙 for 黄龙风景名胜区. */
export const plainName = ({ name }: Sight) => name.replace(/（.*|风景名胜区$|风景区$/, '')

/** To the station and the airport that most people use. */
const gatesOf = (area: Area) => stationLabels.flatMap(label => gateOf(area, label) ?? [])

/** Rooms in the part of the town where one stays. */
const AROUND = 4000
function roomsOf({ city, lodging }: Area): string[] {
  const rooms = shops.filter(shop => shop.type === '酒店' && shop.city_code === city.code && distance(shop, lodging) < AROUND)
  const names = rooms.sort((a, b) => distance(a, lodging) - distance(b, lodging)).slice(0, 2).map(({ name }) => name)
  return names.length ? [`可以看看${names.join('、')}`] : []
}

/** So many minutes on the road are a part of the trip. */
const LONG = 120

/** How one gets to the stay, and where to sleep. */
export async function arrival(legs: readonly Leg[], i: number, wish: Wish): Promise<ProposalItem> {
  const { from, car, needs } = wish
  const { area, days } = legs[i]!
  const before = comesFrom(legs, i)
  const crossed = before && crossing(before, area, carOf(legs[i]!, wish))
  const sleeps = days > 1 || i < legs.length - 1
  const ways = before || car ? [] : await Promise.all(gatesOf(area).map(async gate => `${gate.name}到${area.lodging.name}${(await findWay(gate, area.lodging)).text}`))
  const way = crossed
    ? `${i || from ? '' : `前一晚先到${before!.name}。`}${crossed.stops ? '' : '上午'}从${before!.name}去${area.name}，${crossed.text}${crossed.stops && crossed.minutes > LONG ? '，路上边走边看' : ''}。`
    : from
      ? `从${shortName(from)}到${area.name}，${crossing(home(from), area, car && 'own').text}。${ways.length ? `${ways.join('，')}。` : ''}`
      : ways.length ? `到${area.name}：${ways.join('，')}。` : `${car ? '开车' : '先'}到${area.name}。`
  if (!sleeps)
    return say(crossed && !crossed.stops ? `${way}行李可以寄存在车站或游客中心。` : way)
  const parking = !car ? [] : isLively(area.lodging) ? ['车停在街口的停车场'] : ['挑有停车位的']
  const stay = [`住${area.lodging.name}一带`, ...roomsOf(area), ...parking, ...needs.flatMap(({ room }) => room ?? [])].join('，')
  return say(crossed?.stops ? `${way}晚上${stay}。` : `${way}${stay}，放下行李再出门。`)
}

/** What people are at the station and the airport before. */
const early = (by: string) => by === '飞机' || by === '机场' ? 120 : 50

/** How one gets home from the last place, and when to set out for what was booked. */
export async function farewell(area: Area, last: Sight, ends: number, { hours: { departs }, car, from }: Wish, hasPresents: boolean): Promise<ProposalItem> {
  const presents = hasPresents ? '走之前可以带点特产：' : ''
  const start = `返程：从${plainName(last)}`
  if (departs) {
    const gate = gateFor(area, departs)
    const { minutes, text } = gate ? await findWay(last, gate, !!car) : { minutes: 40, text: '留足40分钟' }
    const setOut = departs.at - early(departs.by) - minutes
    return say(`${hourText(Math.floor(setOut / 5) * 5)} 出发去${gate?.name ?? (departs.by === '飞机' ? '机场' : '车站')}，${hourText(departs.at)} 的${departs.by}。路上${text}。${presents}`)
  }
  if (car)
    return say(`${start}${from ? `回${shortName(from)}，${crossing(area, home(from), 'own').text}` : '开车回家'}，累了就在服务区歇一歇。${presents}`)
  const ways = await Promise.all(gatesOf(area).map(async (gate) => {
    const { minutes, text } = await findWay(last, gate)
    const earliest = Math.ceil((ends + minutes + early(gate.label)) / 30) * 30
    return `去${gate.name}${text}，赶得上${hourText(earliest)}以后的${gate.label === '机场' ? '飞机' : '火车'}`
  }))
  return say(`${start}${ways.join('；') || '回家'}。${presents}`)
}

/** What the day is about: the best of it, in the order in which it comes. */
export function titleOf(stops: readonly Stop[]): string {
  const best = stops.map(({ sight }) => sight).sort((a, b) => b.hot - a.hot).slice(0, 2)
  return stops.filter(({ sight }) => best.includes(sight)).map(({ sight }) => plainName(sight)).join(' · ')
}

/** Longer names than this say less than that of the whole. */
const MOST_NAMES = 3

/** Such as 厦门3日 · 鼓浪屿. */
export function nameOf(legs: readonly Leg[], { aims }: Wish, seen: readonly Sight[]): string {
  const days = legs.reduce((sum, leg) => sum + leg.days, 0)
  const names = [...new Set(legs.map(({ area }) => area.name))]
  const [aim] = aims
  const isWhole = names.some(name => legs.some(({ area }) => name === shortName(area.city)))
  // 稻城亚丁四天 and 甘孜六天 are called what they were called, and not by the towns on the way.
  const asked = aims.length === 1
    ? (names.length > MOST_NAMES || !isWhole) && (aim!.named.kind === 'city' ? shortName(aim!.named.city) : aim!.word)
    : names.length > MOST_NAMES && aims.map(({ word = '' }) => word).join('')
  const name = `${asked || names.join('')}${days}日`
  const [best] = seen.toSorted((a, b) => b.hot - a.hot)
  return (legs.length === 1 || asked) && best && !name.includes(plainName(best)) ? `${name} · ${best.name.replace(/（.*/, '')}` : name
}

export function priceText(price: number, { company, purse, from, car }: Wish): string {
  const who = `${'零一两三四五六七八九十'[company.people] ?? company.people}个人`
  const over = purse.budget !== undefined && price > purse.budget ? `，比预算多${price - purse.budget}元` : ''
  return `${who}大约${price}元${over}，${from ? `含从${shortName(from)}来回的${car ? '油费和过路费' : '车票'}` : car ? '不含来回的油费和过路费' : '不含来回车票'}`
}

/** Days on which there is nothing that he wants to see. */
export function freeText(journey: readonly ProposalItem[][]): string[] {
  const free = journey.flatMap((items, i) => items.includes(freeDay) ? [i + 1] : [])
  return free.length ? [`第${free.join('、')}天没有安排，留给你自己`] : []
}

/** Whether it says so itself; of what is seen within another place, only the name is told. */
const speaksOf = (sight: Sight, word: string) => `${sight.label} ${sight.name} ${seenWith(sight) === sight ? sight.note : ''}`.includes(word)

/** What he longs for: the place that answers it, where its own words don't tell, or else why there is none, and the nearest one that has it. */
export function answers({ aims, longings, likes, season }: Wish, areas: readonly Area[], seen: readonly Sight[]): string[] {
  const own = areas.flatMap(area => area.sights)
  const where = areas.map(({ name }) => name).join('、')
  const wished = aims.flatMap(({ named, word = '' }) => named.kind === 'sight' && seen.includes(named.sight) && wishedNames.some(([name]) => name === word) ? [{ word, months: undefined, places: new Set([named.sight]) }] : [])
  const told = [...wished, ...longings].flatMap(({ word, months, places }) => {
    if (months && !isWithin(months, season.month))
      return [`“${word}”一般在${months.map(month => `${month}月`).filter((month, i, all) => all.indexOf(month) === i).join('到')}，这次可能赶不上`]
    if (!places.size || seen.some(sight => places.has(sight) && speaksOf(sight, word)))
      return []
    const found = seen.find(sight => places.has(sight)) ?? seen.find(sight => speaksOf(sight, word))
    if (found)
      return [`“${word}”在${plainName(found)}`]
    const there = own.filter(sight => places.has(sight))
    if (there.length)
      return [`“${word}”没有排进去：${there.some(sight => isInSeason(sight, season.month)) ? `这几天排不下${plainName(there[0]!)}` : `${season.month}月不是时候`}`]
    const [nearest] = [...places].sort((a, b) => distance(a, areas[0]!.lodging) - distance(b, areas[0]!.lodging))
    return [`“${word}”没有排进去：${where}没有收录合适的地方，最近的是${shortName(cityOf(nearest!.city_code))}的${nearest!.name}`]
  })
  // 周一想逛博物馆; what can be refused is a kind of its own.
  const kinds = told.length ? [] : likes.filter(({ rulesOut, suits }) => rulesOut && !seen.some(sight => suits(sight) === 1))
  return [...told, ...kinds.map(({ name, suits }) => {
    const there = own.filter(sight => suits(sight) === 1)
    const [closed] = season.weekday === undefined ? [] : there.flatMap(({ open }) => open.match(/周.闭馆/) ?? [])
    return there.length ? `${name}没有排进去：${closed ?? '这几天排不下'}` : `${where}没有收录${name}`
  })]
}

/** Why a place isn't seen on the day that was named for it. */
export function moved({ aims, season: { weekday } }: Wish, seen: readonly Sight[]): string[] {
  return aims.flatMap(({ named, on = -1 }) => {
    const isClosed = named.kind === 'sight' && weekday !== undefined && on >= 0 && readHours(named.sight.open)?.closedOn === (weekday + on) % 7
    return isClosed && seen.includes(named.sight) ? [`${named.sight.name}${named.sight.open.match(/周.闭馆/)?.[0] ?? '那天不开'}，换了一天`] : []
  })
}

/** What everybody else sees there, and somebody who comes along can't. */
export function barred({ needs }: Wish, areas: readonly Area[]): string[] {
  const all = areas.flatMap(area => area.sights).toSorted((a, b) => b.hot - a.hot)
  return needs.flatMap(({ says, rulesOut }) => {
    const names = says ? all.filter(rulesOut).slice(0, 3).map(plainName) : []
    return names.length ? [`${names.join('、')}没有排：${says}`] : []
  })
}

/** Why a place that was asked for isn't in the trip. */
export function leftOut({ aims, season }: Wish, seen: readonly Sight[]): string[] {
  const missing = aims.flatMap(({ named }) => named.kind === 'sight' && !seen.includes(named.sight) ? [named.sight] : [])
  return missing.map((sight) => {
    const closed = season.weekday === undefined ? undefined : sight.open.match(/周.闭馆/)?.[0]
    const why = !isInSeason(sight, season.month) ? `${season.month}月不开放，或者没什么可看` : closed ?? '这几天排不下'
    return `${sight.name}没有排进去：${why}`
  })
}

/** Ways that take longer than he will drive a day. */
export function longDrives({ car, from }: Wish, legs: readonly Leg[]): string[] {
  const { most = Infinity } = car ?? {}
  const ends = [...from ? [home(from)] : [], ...legs.map(({ area }) => area)]
  return ends.slice(1).flatMap((to, i) => {
    const { minutes, text } = crossing(ends[i]!, to, 'own')
    return minutes > most ? [`去${legs[legs.length - ends.length + i + 1]!.area.name}${text}，比你说的久，可以在路上住一晚`] : []
  })
}
