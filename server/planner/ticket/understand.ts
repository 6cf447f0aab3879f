/*
 * Turns the text of a ticket into its facts, then adds where its two ends lie. `readFacts` and
 * `withPlaces` are separate steps because a photo may be read twice and merged before its places
 * are looked up; `understandTicket` runs both at once for plain text.
 */
import type { TicketPlace, TicketReading } from '@contract/calls/ai'
import type { ModelSettings } from '../model/ask'
import { z } from 'zod'
import { known, readOthers, readTicket } from '.'
import { services } from '../../services'
import { ask, hasReadyModel } from '../model/ask'

/**
 * A field that fails its check becomes undefined instead of failing the whole answer, so one bad
 * value costs only itself. 类型 has no such fallback.
 */
const word = z.string().trim().min(1).max(50).optional().catch(undefined)
const part = z.coerce.number().int()
const time = z.object({ 年: part, 月: part, 日: part, 时: part, 分: part }).optional().catch(undefined)

const shape = z.object({
  ...{ 类型: z.enum(['机票', '动车', '']), 座位: word, 花费: z.number().min(0).optional().catch(undefined), 出发时间: time, 到达时间: time },
  ...{ 航班号: word, 航司名: word, 登机口: word, 出发机场: word, 到达机场: word },
  ...{ 动车次: word, 动车名: word, 检票口: word, 出发车站: word, 到达车站: word },
})

function task(now: Date) {
  return `用户给你一张机票或火车票的文字，可能来自短信、应用或照片。今天是${now.toISOString().slice(0, 10)}。只回答JSON，票上没有写明的一律省略，不要猜测。
键：类型（"机票"或"动车"，两者都不是时为""）、座位、花费（数字，单位元）、出发时间和到达时间（{"年":2026,"月":5,"日":1,"时":8,"分":5}）。
机票另有：航班号、航司名、登机口、出发机场、到达机场。火车票另有：动车次、动车名、检票口、出发车站、到达车站。`
}

/** What the rules find holds; a language model, where there is one, adds what they miss. */
export async function readFacts(settings: ModelSettings, text: string): Promise<TicketReading | undefined> {
  const found = readTicket(text)
  // A model that fails counts as none: what the rules found still stands.
  const answer = await hasReadyModel(settings) ? await ask(settings, task(new Date()), text, shape).catch(() => undefined) : undefined
  // An answer of the other kind is dropped whole, since its fields would mix a flight with a
  // train.
  if (!answer?.类型 || (found && found.类型 !== answer.类型))
    return found
  // The order decides: `found` comes last and overrides the model wherever both have a field.
  return { ...known(answer), 类型: answer.类型, ...found }
}

async function placeOf(name: string | undefined): Promise<TicketPlace | undefined> {
  const found = name ? await services.places.search({ text: name, size: 5 }) : []
  // Only a title equal to the name counts; a near match would put the station in the wrong spot.
  const spot = found.find(({ title }) => title === name)
  return spot && { longitude: spot.location.lng, latitude: spot.location.lat, province: spot.province, city: spot.city, district: spot.district, name: spot.address }
}

/** A ticket with the positions of its stations or airports, as far as the map knows them. */
export async function withPlaces(ticket: TicketReading): Promise<TicketReading> {
  const ends = ticket.类型 === '机票' ? ['出发机场', '到达机场'] as const : ['出发车站', '到达车站'] as const
  const places = await Promise.all(ends.map(end => placeOf(ticket[end])))
  return { ...ticket, ...known(Object.fromEntries(ends.map((end, at) => [`${end}位置`, places[at]]))) }
}

/** The first ticket of a text, and those that it holds beside it. */
export async function understandTicket(settings: ModelSettings, text: string): Promise<TicketReading | undefined> {
  const ticket = await readFacts(settings, text)
  const others = await Promise.all(readOthers(text).map(withPlaces))
  return ticket && { ...await withPlaces(ticket), ...others.length > 0 && { 其他: others } }
}
