import type { TravelModel } from '@contract/calls/journey'
import type { TravelCard, TravelRecord } from '@contract/records/journey'
import type { Database } from '../database'
import { splitMinutes } from '@contract/duration'
import { and, eq, gt } from 'drizzle-orm'
import { idsOf, inOrder, isOneOf } from '../lists'
import { once } from '../once'
import { journeys } from '../schema/journey'
import { minuteText } from '../timeText'

const PAGE = 15

type Journey = Pick<typeof journeys.$inferSelect, 'id' | 'record'>

const isOwn = (userId: number, id: number) => and(eq(journeys.id, id), eq(journeys.userId, userId))

const toRecord = ({ id, record }: Journey): TravelRecord & { id: number } => ({ ...record, id, price: record.price || '' })

const durationText = (seconds: number) => splitMinutes(Math.floor(seconds / 60)).str

function toCard(journey: Journey, now: number): TravelCard {
  const { start_time: start, end_time: end } = journey.record
  const [startTimeStr, endTimeStr] = [minuteText(start * 1000), minuteText(end * 1000)]
  const [startDayTime, startHTime] = startTimeStr.split(' ') as [string, string]
  const [endDayTime, endHTime] = endTimeStr.split(' ') as [string, string]
  return {
    ...toRecord(journey),
    ...{ startTimeStr, startDayTime, startHTime, endTimeStr, endDayTime, endHTime },
    ingTime: end > start ? durationText(end - start) : '',
    goIngTime: start > now ? durationText(start - now) : 0,
  }
}

/** A user's own, the latest departure first. */
export async function listJourneys(db: Database, userId: number, { page, kind }: { page?: number, kind?: string }, now = Date.now() / 1000): Promise<TravelCard[]> {
  const where = and(eq(journeys.userId, userId), kind ? eq(journeys.kind, kind) : undefined)
  const ids = await idsOf(db, journeys.id, { where, order: [journeys.departure], page, size: PAGE })
  const rows = await db.select().from(journeys).where(isOneOf(journeys.id, ids))
  return inOrder(ids, rows, ({ id }) => id).map(journey => toCard(journey, now))
}

export async function readJourney(db: Database, userId: number, id: number): Promise<TravelRecord | undefined> {
  const [journey] = await db.select().from(journeys).where(isOwn(userId, id))
  return journey && toRecord(journey)
}

/** Answers the id, or nothing where the user has no such journey. */
export async function saveJourney(db: Database, userId: number, { id, ...record }: TravelModel, key?: string): Promise<number | undefined> {
  const change = async (tx: Database, stored: number) =>
    (await tx.update(journeys).set({ record }).where(isOwn(userId, stored)).returning({ id: journeys.id }))[0]?.id
  if (id)
    return change(db, id)
  async function add(tx: Database) {
    const [added] = await tx.insert(journeys).values({ userId, record }).returning({ id: journeys.id })
    return added?.id
  }
  return once(db, { userId, kind: 'journey', key, content: record }, add, async (tx, first) => await change(tx, first) ?? add(tx))
}

export async function removeJourney(db: Database, userId: number, id: number): Promise<boolean> {
  const gone = await db.delete(journeys).where(isOwn(userId, id)).returning({ id: journeys.id })
  return gone.length > 0
}

/** How many have not set off yet. */
export const countAhead = (db: Database, userId: number) => db.$count(journeys, and(eq(journeys.userId, userId), gt(journeys.departure, Math.floor(Date.now() / 1000))))
