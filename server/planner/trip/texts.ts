import type { Point } from '@contract/records/point'
import type { ProposalItem } from '@contract/records/proposal'
import type { Sight } from '../../services/gazetteer/tables'
import type { Stop } from '../days/stops'
import type { Wish } from '../wish'
import type { Area } from './areas'
import type { Crossing } from './crossing'
import type { Leg } from './legs'
import type { Way } from './ways'
import { distance } from '@contract/records/point'
import { cityOf, shortName } from '../../services/gazetteer/cities'
import { shops } from '../../services/gazetteer/tables'
import { isOverSea } from '../../services/islands'
import { stationLabels } from '../../services/labels'
import { hourText } from '../days/clock'
import { ends } from '../days/habits'
import { isThrifty } from '../wish/purse'
import { A_DAY, crossing, fromHome, home } from './crossing'
import { gateFor, gateIn, gateLabels, gatesOf, isSmall } from './gates'
import { carOf, comesFrom } from './legs'
import { isLively } from './meals'
import { findWay, meansOf } from './ways'

export const say = (note: string): ProposalItem => ({ type: 'text', note })

export const freeTime = '下午留给自己：回住处歇歇，或者在附近随便走走。'

export const freeDay = say('这天没有安排：睡到自然醒，想出门就在附近走走。')

export const onTheWay = say('这天主要在路上，到了先歇一歇。')

/** 黄龙 for 黄龙风景名胜区. */
export const plainName = ({ name }: Sight) => name.replace(/（.*|(?:风景名胜|风景|景)区$/, '')

/** From the last stop to where one sleeps. */
export const goOn = (to: Sight, { text }: Way) => `接着上路，${text}到${plainName(to)}。`

export const wayBack = ({ text }: Way) => `回住处${text}。`

/** At the lodging, between two visits. */
export const pause = ({ minutes, text }: Way, until: number, what: string) => say(`回住处${what}${minutes < 1 ? '' : `，${text}`}，${hourText(Math.round(until / 5) * 5)}再出门。`)

/** Where people come to the place and leave it, by whatever goes there or by that which he takes. */
const gatesFor = (place: Parameters<typeof gatesOf>[0], way?: Crossing) => gatesOf(place, stationLabels.filter(label => !way || gateLabels[way.by] === label))

/** Rooms in the part of the town where one stays. */
const AROUND = 4000
function roomsOf({ city, lodging }: Area, wish: Wish): string[] {
  // Those on record are old houses with a name, and have their price.
  if (isThrifty(wish))
    return ['选青旅或者连锁酒店']
  const rooms = shops.filter(shop => shop.type === '酒店' && shop.city_code === city.code && distance(shop, lodging) < AROUND && !isOverSea(shop, lodging))
  const names = rooms.sort((a, b) => distance(a, lodging) - distance(b, lodging)).slice(0, 2).map(({ name }) => name)
  return names.length ? [`可以看看${names.join('、')}`] : []
}

/** So many minutes on the road are a part of the trip. */
const LONG = 120
/** Nearer than this to the lodging, one has arrived. Farther out, what lies around is no town. */
export const IN_TOWN = 12_000

/** The round sets out in the morning, and whoever doesn't live there comes by then. */
function eveBefore(start: Area, wish: Wish): string {
  const { from, car, gateway } = wish
  const hires = car?.isRented ? '，取好租的车' : ''
  if (from === start.city)
    return ''
  return from ? `前一晚从${shortName(from)}到${start.name}，${crossing(home(from), start, fromHome(wish)).text}${hires}。` : `${gateway ? '' : '前一晚'}先到${start.name}${hires}。`
}

/** How one gets to the stay, and where to sleep. */
export async function arrival(legs: readonly Leg[], i: number, wish: Wish, stops: readonly Stop[], start: Point): Promise<ProposalItem> {
  const { from, car, needs } = wish
  const { area, days, isOnTop, to } = legs[i]!
  const before = comesFrom(legs, i)
  const sleeps = days > 1 || i < legs.length - 1
  // Who sees nothing there on the day of the way home goes straight on.
  const goal = to && !sleeps && stops.length && stops.every(({ sight }) => !area.sights.includes(sight)) ? to : area
  const crossed = before && crossing(before, goal, carOf(legs[i]!, wish))
  const journey = from && crossing(home(from), area, fromHome(wish))
  // The lodging is so far out that the day begins at the station.
  const isOnWay = !before && !car && start !== area.lodging && stops.length > 0
  const told = gateIn(area, wish)
  const ways = before || car || isOnWay ? [] : await Promise.all((told ? [told] : gatesFor(area, journey)).map(async gate => `${gate.name}到${area.lodging.name}${(await findWay(gate, area.lodging, wish.cycling ? undefined : meansOf(wish))).text}`))
  const boat = crossed && stops.find(({ sight }) => ends.has(sight))
  const way = boat
    ? `从${before!.name}坐船去${area.name}，行李带上船。`
    : crossed
      ? legs[i - 1]?.isOnTop ? !stops.length ? '上午在山上接着走昨天没走到的一段，中午下山。' : `吃过早饭下山，再${crossed.text.replace('包车', '坐车')}到${area.lodging.name}。` : `${i ? '' : eveBefore(before!, wish)}${crossed.stops ? '' : '上午'}从${before!.name}去${goal.name}，${crossed.text}${crossed.stops && crossed.minutes > LONG && stops[0] && distance(stops[0].sight, goal.lodging) > IN_TOWN ? '，路上边走边看' : ''}。`
      : journey
        ? `从${shortName(from!)}到${isOnTop ? shortName(area.city) : area.name}，${journey.text}。${car?.isRented ? `${journey.by === '飞机' ? '落地' : '到站'}先取车。` : ways.length ? `${ways.join('，')}。` : ''}`
        : ways.length ? `到${area.name}：${ways.join('，')}。` : car?.isRented ? `先到${area.name}，取好租的车。` : `${car ? '开车' : '先'}到${area.name}。`
  if (!sleeps && isOnWay)
    return say(journey ? way : `先到${(start as Sight).name}。`)
  if (!sleeps)
    return say(crossed && !crossed.stops ? `${way}行李可以寄存在车站或游客中心。` : way)
  const parking = !car ? [] : isLively(area.lodging) ? ['车停在街口的停车场'] : ['挑有停车位的']
  if (isOnTop)
    return say(`${before || journey ? way.replace(/晚上住.*/, '') : ''}大件行李${car ? '留在车里' : `寄存在${before ? '住处' : '山下的游客中心'}`}，带上过夜的东西上山。晚上住山上，${plainName(area.lodging)}一带，房间要早订。`)
  const stay = [`住${area.lodging.name}一带`, ...roomsOf(area, wish), ...parking, ...needs.flatMap(({ room }) => room ?? [])].join('，')
  if (isOnWay)
    return say(`${journey ? way : ''}从${(start as Sight).name}带着行李一路玩过去，晚上${stay}。`)
  return say(crossed?.stops ? `${way}晚上${stay}。` : `${way}${stay}，放下行李再出门。`)
}

/** What people are at the station and the airport before. */
const early = (by: string) => by === '飞机' || by === '机场' ? 120 : 50

/** How one gets home from the last place, and when to set out for what was booked. A round goes back to where it began. */
export async function farewell(area: Area, last: Sight, ends: number, wish: Wish, isRound = false): Promise<ProposalItem> {
  const { hours: { departs }, gates, car, from } = wish
  // Nobody rides to the airport with his bags.
  const means = wish.cycling ? undefined : meansOf(wish)
  const start = `返程：从${plainName(last)}`
  if (departs) {
    const gate = gateFor(area, departs, gates)
    const { minutes, text } = gate ? await findWay(last, gate, means) : { minutes: 40, text: '留足40分钟' }
    const setOut = departs.at - early(departs.by) - minutes
    return say(`${hourText(Math.floor(setOut / 5) * 5)} 出发去${gate?.name ?? (departs.by === '飞机' ? '机场' : '车站')}，${hourText(departs.at)} 的${departs.by}。路上${text}。`)
  }
  const place = { city: cityOf(last.city_code), lodging: last }
  const journey = from && crossing({ city: area.city, lodging: last }, home(from), fromHome(wish))
  if (fromHome(wish) === 'own' || (journey && !gateLabels[journey.by]))
    return say(`${start}${journey ? `回${shortName(from!)}，${journey.text}` : '开车回家'}${!car ? '' : journey && journey.minutes > A_DAY + 60 ? '：一天开不完，路上住一两晚，或者托运车子飞回去' : '，累了就在服务区歇一歇'}。`)
  const ways = await Promise.all((gates.leaves ? [gates.leaves] : gatesFor(car || isRound ? area : place, journey)).map(async (gate) => {
    const { minutes, text } = await findWay(last, gate, means)
    if (isSmall(gate))
      return `去${gate.name}${text}，航班很少，先查好时刻`
    const earliest = Math.ceil((ends + minutes + early(gate.label)) / 30) * 30
    return `去${gate.name}${text}，赶得上${hourText(earliest)}以后的${gate.label === '机场' ? '飞机' : '火车'}`
  }))
  return say(`${start}${ways.join('；')}${car ? '，还车留出半小时' : ''}。`)
}
