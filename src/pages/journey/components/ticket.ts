/*
 * Turns what was read from a ticket into fields of a travel record, and into a short label by
 * which tickets can be told apart. toFields chooses between flight and railway, sends times and
 * cost through toSeconds and toPrice, and has placeFields fill the start and the end. Whatever is
 * absent or can't be read becomes an empty string, so fields of an earlier reading don't linger
 * when the result is laid over a record. Nothing is stored or requested here.
 */
import type { TicketPlace, TicketReading, TicketTime } from '@contract/calls/ai'
import type { TravelRecord } from '@contract/records/journey'
import { fromClock } from '@/kit'

/** A moment by the clock that the ticket means; its parts may carry their unit, such as "5月". */
function toSeconds(time: TicketTime | undefined): number | '' {
  if (!time)
    return ''
  // parseInt reads the leading digits and drops the unit, so "5月" gives 5. A missing part becomes
  // NaN, and a time that can't be computed ends as '' instead of a wrong moment.
  const [year, month, day, hour, minute] = (['年', '月', '日', '时', '分'] as const).map(part => Number.parseInt(String(time[part]), 10)) as [number, number, number, number, number]
  const seconds = fromClock(year, month, day, hour, minute)
  return Number.isNaN(seconds) ? '' : seconds
}

function toPrice(cost: number | string | undefined): number | '' {
  // Everything but digits and points is dropped before parsing, so "¥1,234.5元" becomes 1234.5.
  // Without a cost the string is empty, which parses to NaN and ends as ''.
  const price = typeof cost === 'number' ? cost : Number.parseFloat((cost ?? '').replace(/[^\d.]/g, ''))
  return Number.isNaN(price) ? '' : price
}

/**
 * The side is the prefix of the keys, so 'start' fills start_name, start_address and so on. The
 * name is the one on the ticket, while the address is the name of the place that was found for it.
 */
function placeFields(side: 'start' | 'end', name = '', place?: TicketPlace): Partial<TravelRecord> {
  return {
    [`${side}_name`]: name,
    [`${side}_address`]: place?.name ?? '',
    [`${side}_province_name`]: place?.province ?? '',
    [`${side}_city_name`]: place?.city ?? '',
    [`${side}_area_name`]: place?.district ?? '',
    [`${side}_latitude`]: place?.latitude ?? '',
    [`${side}_longitude`]: place?.longitude ?? '',
  }
}

/** Such as G7349 5月1日 19:32. */
export function nameOf({ 航班号, 动车次, 出发时间: time }: TicketReading): string {
  // The flight number goes before the train number. The minute is padded and the hour isn't, so 8
  // and 5 give 8:05. A missing number or time is filtered out and leaves no stray blank.
  return [航班号 ?? 动车次, time && `${time.月}月${time.日}日 ${time.时}:${String(time.分).padStart(2, '0')}`].filter(Boolean).join(' ')
}

/** What a ticket says, as fields of a booking. What it doesn't say empties them; the user's note stays. */
export function toFields(ticket: TicketReading, picture?: string): Partial<TravelRecord> {
  // Any type other than 机票, a missing one included, is treated as a railway ticket.
  const isFlight = ticket.类型 === '机票'
  return {
    images: picture ? [picture] : [],
    start_time: toSeconds(ticket.出发时间),
    end_time: toSeconds(ticket.到达时间),
    seat: ticket.座位 ?? '',
    price: toPrice(ticket.花费),
    ...isFlight
      ? {
          group: 'flight',
          flight_number: ticket.航班号 ?? '',
          flight_brand: ticket.航司名 ?? '',
          login_number: ticket.登机口 ?? '',
          ...placeFields('start', ticket.出发机场, ticket.出发机场位置),
          ...placeFields('end', ticket.到达机场, ticket.到达机场位置),
        }
      : {
          group: 'railway',
          flight_number: ticket.动车次 ?? '',
          flight_brand: ticket.动车名 ?? '',
          login_number: ticket.检票口 ?? '',
          ...placeFields('start', ticket.出发车站, ticket.出发车站位置),
          ...placeFields('end', ticket.到达车站, ticket.到达车站位置),
        },
  }
}
