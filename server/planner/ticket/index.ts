import type { TicketReading } from '@contract/calls/ai'
import { airlines, trains } from './carriers'
import { readTimes } from './when'
import { readEnds } from './where'

const flightNumber = /(?<![A-Z\d])([A-Z]{2}|[A-Z]\d|\d[A-Z])\s?(\d{3,4})(?![A-Z\d])/g
const trainNumber = /(?<![A-Z\d])([GDCZTKYS]\d{1,4})(?![A-Z\d])/
const isFlown = /航班|航空|登机|起飞|机场|FLIGHT|BOARDING/

/** What stands behind one of these words. */
const after = (text: string, words: string, what: string) => text.match(new RegExp(`(?:${words})[^\\dA-Z\\n]{0,6}(${what})(?![A-Z\\d])`))?.[1]

function priceIn(text: string): number | undefined {
  const amount = '(\\d{1,6}(?:\\.\\d{1,2})?)'
  const found = text.match(new RegExp(`(?:总价|合计|总计|实付|支付|票价|价格)(?:金额)?[^\\d\\n]{0,4}${amount}`))
    ?? text.match(new RegExp(`[¥￥]\\s?${amount}`))
    ?? text.match(new RegExp(`(?<![\\d.])${amount}\\s?元`))
  return found ? Number(found[1]) : undefined
}

/** Only what stands there: a missing fact is left out. */
export const known = <Facts extends object>(facts: Facts) => Object.fromEntries(Object.entries(facts).filter(([, fact]) => fact !== undefined)) as Facts

/** What is read from a photo has blanks around its figures: "2026 年 05 月 01 日". */
const blanks = /(?<=\d) +(?=[年月日号车点开])|(?<=\d *[年月点]) +(?=\d)/g

/** What the text of a flight or train ticket says, be it a message, an app's page or read from a photo. Nothing for other texts. */
export function readTicket(written: string, now = new Date()): TicketReading | undefined {
  const text = written.normalize('NFKC').toUpperCase().replaceAll(/(?<=\d),(?=\d{3}(?!\d))/g, '').replaceAll(',', ' ').replaceAll(blanks, '')
  const flights = [...text.matchAll(flightNumber)].filter(([, airline]) => airlines[airline!] || isFlown.test(text))
  const flight = flights.find(([, airline]) => airlines[airline!]) ?? flights[0]
  const train = text.match(trainNumber)?.[1]

  if (flight && (!train || isFlown.test(text))) {
    const [from, to] = readEnds(text, true)
    return known<TicketReading>({
      类型: '机票',
      航班号: flight[1]! + flight[2]!,
      航司名: airlines[flight[1]!],
      登机口: after(text, '登机口|GATE', '[A-Z]?\\d{1,3}[A-Z]?'),
      座位: after(text, '座位号?|SEAT', '\\d{1,2}[A-L]'),
      花费: priceIn(text),
      出发机场: from,
      到达机场: to,
      ...readTimes(text, now),
    })
  }
  if (!train)
    return undefined
  const [from, to] = readEnds(text, false)
  const seat = text.match(/(\d{1,2})车厢?\s?(\d{1,3}[A-F]?|无座)号?([上中下]铺)?/)
  return known<TicketReading>({
    类型: '动车',
    动车次: train,
    动车名: text.match(/复兴号|和谐号/)?.[0] ?? trains[train[0]!],
    检票口: after(text, '检票口?', '[A-Z]?\\d{1,3}[A-Z]?') ?? text.match(/([A-Z]?\d{1,3}[A-Z]?)号?检票口/)?.[1],
    座位: seat ? `${Number(seat[1])}车${seat[2]}${seat[2] === '无座' ? '' : '号'}${seat[3] ?? ''}` : undefined,
    花费: priceIn(text),
    出发车站: from,
    到达车站: to,
    ...readTimes(text, now),
  })
}
