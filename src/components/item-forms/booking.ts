/*
 * Turns a booked flight or train into the parts of a plan's journey: a note, one leg and the two
 * ends. trafficOf lays all of them over a blank value to make a new item, while the journey form
 * calls noteOf, legOf and endOf separately to merge a booking into what it already holds.
 */
import type { TravelRecord } from '@contract/records/journey'
import type { PlaceData, TrafficLeg, TrafficValue } from '@contract/records/plan'
import { splitMinutes } from '@contract/duration'
import { blankLeg, blankValue } from '@contract/records/plan'

export type Side = 'start' | 'end'

const legs = { flight: '飞机', railway: '铁路' }

/** What somebody on the way wants to read. Forms and whole items name a train's gate each in their way. */
export function noteOf({ group, flight_brand, flight_number, login_number, seat, note }: TravelRecord, trainGate = '检票口'): string {
  const words = group === 'flight' ? ['航司名:', '航班号:', '登机口:', '座位:'] : ['动车名:', '车次号:', trainGate, '座位:']
  // The index comes from the full list, so a missing fact never shifts the labels: a flight with
  // only number X1 and seat 3A reads "航班号:X1 座位:3A".
  const facts = [flight_brand, flight_number, login_number, seat].flatMap((fact, at) => fact ? `${words[at]}${fact}` : [])
  return [facts.join(' '), note].filter(Boolean).join('\n')
}

export function legOf({ group, start_time, end_time, price }: TravelRecord): TrafficLeg {
  const leg = legs[group]
  // Times are in seconds and splitMinutes takes minutes: from 1000 to 6400 gives 90. A missing
  // time, or an end that isn't after the start, counts as 0.
  const { list, str } = splitMinutes(start_time && end_time && end_time > start_time ? Math.floor((end_time - start_time) / 60) : 0)
  // For '0分' the spread adds nothing, so timePosition and time keep what the blank leg has.
  return { ...blankLeg(), name: leg, data: leg, startTime: start_time, endTime: end_time, price, ...str !== '0分' && { timePosition: list, time: str } }
}

export function endOf(record: TravelRecord, side: Side): Partial<PlaceData> {
  return { name: record[`${side}_name`], address: record[`${side}_address`], latitude: record[`${side}_latitude`], longitude: record[`${side}_longitude`] }
}

/** A booked flight or train as an item of a plan. */
export function trafficOf(record: TravelRecord): TrafficValue {
  return {
    ...blankValue('traffic'),
    ...{ start: record.start_name, startLatitude: record.start_latitude, startLongitude: record.start_longitude, startData: endOf(record, 'start') },
    ...{ end: record.end_name, endLatitude: record.end_latitude, endLongitude: record.end_longitude, endData: endOf(record, 'end') },
    note: noteOf(record, '检票口:'),
    images: record.images,
    list: [legOf(record)],
  }
}
