/*
 * Turns a text, or a wish already read, into a whole trip: days with their items and titles,
 * costs, a checklist and a note. planTrip reads the text and may refuse it, then hands over to
 * planWish, which has the route chosen and walks its legs in order, day by day. The lists journey,
 * titles and seen grow on the way, and later steps lean on them: the length of journey is the
 * number of the current day, counted from 0. Tickets, costs and the checklist need the whole of
 * seen, so they come after the loop.
 */
import type { PlanProposal, ProposalItem } from '@contract/records/proposal'
import type { Sight } from '../../services/gazetteer/tables'
import type { Wish } from '../wish'
import type { Spending } from './costs'
import type { End } from './crossing'
import { setImmediate } from 'node:timers/promises'
import { cityOf, resolveCity, shortName } from '../../services/gazetteer/cities'
import { simplified } from '../../simplified'
import { at } from '../days/clock'
import { parks, seenWith } from '../days/habits'
import { planStay } from '../days/stay'
import { Refusal } from '../refusal'
import { readWish } from '../wish'
import { lucky, refusalOf } from '../wish/refusals'
import { checklist, isHot, weatherText } from './checklist'
import { estimate, total } from './costs'
import { crossing, fromHome, home, isRented } from './crossing'
import { dawnOf, dawnText, mountainsAround, nightClimb, tellDawn } from './dawn'
import { findAreas } from './foundAreas'
import { nameOf, titleOf } from './headings'
import { carOf, comesFrom, stayOf } from './legs'
import { Kitchen } from './meals'
import { noteOf } from './remarks'
import { chooseRoute } from './route'
import { tellDay } from './tellDay'
import { arrival, farewell, freeDay, onTheWay, say } from './texts'

/** Of parks whose places are visits of their own: the first one in each says what one buys there. */
function ticketsOf(journey: readonly ProposalItem[][]): Sight[] {
  // This changes the items of the journey themselves, so it can only run once all days are in it.
  // A park seen on several days is returned once and gets its ticket line at the first visit
  // alone.
  const visits = journey.flat().filter(item => item.type === 'location')
  return [...parks].flatMap(([park, places]) => {
    const first = visits.find(({ city, name }) => places.some(place => place.name === name && cityOf(place.city_code).name === city))
    first?.todo.unshift({ name: park.price ? `${park.name}门票（${park.price}元）` : park.name })
    return first ? [park] : []
  })
}

/** Plans the trip that the text wishes for, from the places, dishes and ways that are known here. */
export async function planTrip(given: string, now = new Date()): Promise<PlanProposal> {
  const text = simplified(given)
  const read = readWish(text, now)
  // A refusal ends it here, before any search for areas or a route.
  const refusal = refusalOf(text, read.aims.length > 0)
  if (refusal)
    throw new Refusal(refusal)
  const trip = await planWish(read, now)
  return { ...trip, note: [trip.note, ...lucky(text)].join('。') }
}

/** The trip of a wish that is read. */
export async function planWish(given: Wish, now: Date): Promise<PlanProposal> {
  const { legs, remarks } = await chooseRoute(given, await findAreas(given))
  // 张家界4天，长沙进出: but for a round that leads through it, he comes from there and goes back.
  const gateway = legs[0]!.from ?? legs.at(-1)!.to ? undefined : resolveCity(given.gateway ?? '')
  const read = gateway && !given.from && legs.every(({ area }) => area.city !== gateway) ? { ...given, from: gateway } : given
  const dawn = dawnOf(legs, read)
  // The sun rises before the day: none of its hours is for that.
  const told = read.seesDawn ? { ...read, longings: read.longings.filter(({ word }) => !/日出|云海/.test(word)), without: dawn && !dawn.isOnTop ? [...read.without, dawn.sight, ...read.climbsAtNight ? mountainsAround(dawn.sight) : []] : read.without } : read
  const wish = isRented(told, legs[0]!.from ?? legs[0]!.area) ? { ...told, car: { ...told.car, isRented: true } } : told
  const { people } = wish.company
  // Four to a car, rounded up: 5 people take 2.
  const cars = Math.ceil(people / 4)
  // His own car is paid for by the car, all else by the head: for 5 people, a price of 100 makes
  // 200 or 500.
  const fare = (from: End, to: End, car = fromHome(wish)) => crossing(from, to, car).price * (car === 'own' ? cars : people)
  const spending: Spending = { stays: [], tickets: 0, rides: 0, journeys: 0 }
  const journey: ProposalItem[][] = []
  const titles: string[] = []
  const seen: Sight[] = []
  const kitchens = new Map<string, Kitchen>()
  const eaten = new Set<string>()

  for (const [i, { area, days: count, to }] of legs.entries()) {
    // Other requests have their turn between two cities.
    await setImmediate()
    // What he has seen the sea for needn't be answered again by the next city.
    const longings = wish.longings.filter(({ places, on }) => on !== undefined || !seen.some(sight => places.has(sight)))
    // At this point journey holds only the days of earlier stays. Taking its length from the day
    // of the dawn turns a day of the trip into one of this stay: day 3 after two planned days is
    // day 1 here.
    const { days, frames } = planStay({ ...stayOf(legs, i, wish, seen), isHot: await isHot(area, wish, now), sleptIn: wish.climbsAtNight && dawn ? dawn.day - journey.length : undefined }, { ...wish, longings })
    const isLast = i === legs.length - 1
    const { isLeaving } = frames.at(-1)!
    // A city that the round comes back to keeps its kitchen, which is told the days of all its
    // legs together. The set of what was eaten is shared by the kitchens of all cities.
    const kitchen = kitchens.get(area.city.code) ?? new Kitchen(area.city.code, wish, legs.reduce((sum, leg) => sum + (leg.area.city.code === area.city.code ? leg.days : 0), 0), eaten)
    kitchens.set(area.city.code, kitchen)
    const before = comesFrom(legs, i)
    // The first stay has a start only for who drives his own car from home.
    const start: End | undefined = before ?? (fromHome(wish) === 'own' && wish.from ? home(wish.from) : undefined)
    const cameFrom = start && { name: start.name ?? shortName(start.city), minutes: crossing(start, area, carOf(legs[i]!, wish)).minutes }
    // These outlive the loop over the days, since the farewell needs the last place and the hour
    // at which the last day ends.
    let [last, ends] = [area.lodging, 0]

    for (const [day, planned] of days.entries()) {
      const frame = frames[day]!
      // Where he came from matters on the first day of a stay alone, and only if that day begins
      // elsewhere than at the lodging.
      const { stops, items, ways, ...told } = await tellDay(planned, frame, kitchen, wish, day === 0 && frame.from !== area.lodging ? cameFrom : undefined)
      // Who has slept on top and has nothing to see below walks on up there until noon.
      const isStillUp = day === 0 && !!legs[i - 1]?.isOnTop && !stops.length
      ;[last, ends] = [stops.at(-1)?.sight ?? area.lodging, isStillUp ? Math.max(told.ends, at(12)) : told.ends]
      const isMoving = day === 0 && (i > 0 || frame.from !== area.lodging)
      // A day without stops gets a line of its own unless he leaves on it: the way there if he
      // moves, a free day if its frame is longer than four hours, and nothing if it is shorter.
      const rest = stops.length || frame.isLeaving ? [] : isMoving ? [onTheWay] : frame.end - frame.start > at(4) ? [freeDay] : []
      // This has to stand before the push, while the length of journey still is the number of this
      // day.
      const early = dawn?.day === journey.length ? [await tellDawn(dawn, wish)] : []
      if (early.length && wish.climbsAtNight)
        seen.push(seenWith(dawn!.sight))
      journey.push([...early, ...day === 0 && !(wish.isThere && !i) ? [await arrival(legs, i, wish, stops, frame.from)] : [], ...items, ...rest, ...nightClimb(dawn, journey.length, wish).map(say)])
      titles.push(titleOf(stops) || (frame.isLeaving ? '返程' : isMoving ? `去${area.name}` : '自由活动'))
      seen.push(...told.seen)
      // A ride by car is paid for each car, any other for each person.
      spending.rides += ways.reduce((sum, { price, isCar }) => sum + price * (isCar ? cars : people), 0)
    }
    if (isLeaving) {
      journey.at(-1)!.push(await farewell(to ?? area, last, ends, wish, !!to), ...kitchen.presents(last))
    }
    // Only the ways between stays count here; those from home and back are added after the loop.
    spending.journeys += before ? fare(before, area, carOf(legs[i]!, wish)) : 0
    // The last day of the trip has no night: stays of 2 and 3 days make 2 and 2 nights.
    spending.stays.push({ city: area.city, days: count, nights: count - (isLast ? 1 : 0) })
  }

  if (wish.from)
    spending.journeys += fare(home(wish.from), legs[0]!.area) + fare(legs.at(-1)!.area, home(wish.from))
  // Before the sum below, so that the price of a park as a whole is in it too, and before the
  // checklist, which also reads seen.
  seen.push(...ticketsOf(journey))
  spending.tickets = seen.reduce((sum, { price }) => sum + price, 0)
  const costs = estimate(spending, wish)
  const todo = await checklist(legs.map(leg => leg.area), seen, wish, now)
  journey[0]!.unshift({ type: 'todo', list: todo.map(name => ({ name })) })
  journey.at(-1)!.push(costs)
  return { name: nameOf(legs, wish, seen), note: noteOf(wish, legs, seen, journey, total(costs), [...remarks, ...await weatherText(legs.map(leg => leg.area), wish, now), ...dawnText(dawn, legs, wish)]), journey, titles }
}
