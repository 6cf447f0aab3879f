import type { TicketReading } from '@contract/calls/ai'
import type { ModelSettings } from '../model/ask'
import { known } from '.'
import { nearlyStation } from './stations'
import { readFacts, withPlaces } from './understand'

/** Stations and numbers stand on tickets in letters so large that they are read best from few pixels. */
const LARGE_PRINT = 800_000

/** A station is rather chosen by hand than wrong. */
function withKnownStations(ticket: TicketReading): TicketReading {
  const { 出发车站: from, 到达车站: to, ...others } = ticket
  return known({ ...others, 出发车站: from && nearlyStation(from), 到达车站: to && nearlyStation(to) })
}

const isWhole = (ticket: TicketReading) => Boolean((ticket.航班号 ?? ticket.动车次) && ticket.出发时间 && (ticket.出发机场 ?? ticket.出发车站) && (ticket.到达机场 ?? ticket.到达车站))

/**
 * The ticket in a photo, of which `read` gives the lines from so many pixels; empty for other pictures, nothing for what is none.
 * Where the large letters leave something open, the small ones are read too.
 */
export async function understandPhoto(settings: ModelSettings, read: (pixels?: number) => Promise<string[] | undefined>): Promise<TicketReading | Record<string, never> | undefined> {
  async function look(pixels?: number) {
    const lines = await read(pixels)
    const ticket = lines && await readFacts(settings, lines.join('\n'))
    return { lines, ticket: ticket && withKnownStations(ticket) }
  }
  const large = await look(LARGE_PRINT)
  if (!large.lines)
    return undefined
  if (large.ticket && isWhole(large.ticket))
    return withPlaces(large.ticket)
  const { ticket: small } = await look()
  const ticket = large.ticket ?? small
  return ticket ? withPlaces(small?.类型 === ticket.类型 ? { ...small, ...ticket } : ticket) : {}
}
