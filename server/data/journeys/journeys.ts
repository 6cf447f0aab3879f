/*
 * Keeps each journey as one JSON record with its owner, and lists, adds, changes and removes them.
 * Every query names the user, so somebody else's journey counts as not there. Times in the records
 * and `now` are in seconds, while `minuteText` takes milliseconds. `addJourney` hands a repeated
 * request to `changeJourney`, which locks the row, compares and then merges.
 */
import type { Journey } from '@contract/calls/journey'
import type { TravelCard, TravelRecord } from '@contract/records/journey'
import type { Database } from '../database'
import type { Sent } from '../overtaken'
import { splitMinutes } from '@contract/duration'
import { and, eq, gt, sql } from 'drizzle-orm'
import { once } from '../once'
import { isOvertaken } from '../overtaken'
import { journeys } from '../schema/journey'
import { minuteText } from '../timeText'

const PAGE = 15

type Stored = Pick<typeof journeys.$inferSelect, 'id' | 'record'>

const isOwn = (userId: number, id: number) => and(eq(journeys.id, id), eq(journeys.userId, userId))

/**
 * The id comes after the spread, so one inside the record can't replace that of the row. A price
 * of 0 or none becomes an empty text.
 */
const toRecord = ({ id, record }: Stored): TravelRecord & { id: number } => ({ ...record, id, price: record.price || '' })

/**
 * Begun minutes are dropped: 119 seconds count as 1 minute.
 */
const durationText = (seconds: number) => splitMinutes(Math.floor(seconds / 60)).str

function toCard(journey: Stored, now: number): TravelCard {
  const { start_time: start, end_time: end } = journey.record
  const [startTimeStr, endTimeStr] = [minuteText(start * 1000), minuteText(end * 1000)]
  // Relies on `minuteText` putting a single space between day and time.
  const [startDayTime, startHTime] = startTimeStr.split(' ') as [string, string]
  const [endDayTime, endHTime] = endTimeStr.split(' ') as [string, string]
  // With a start of 1000, an end of 8200 and `now` at 400, `ingTime` tells 7200 seconds as 120
  // minutes and `goIngTime` 600 seconds as 10. Without an end after the start the first is empty;
  // once the start has come the second is 0.
  return {
    ...toRecord(journey),
    ...{ startTimeStr, startDayTime, startHTime, endTimeStr, endDayTime, endHTime },
    ingTime: end > start ? durationText(end - start) : '',
    goIngTime: start > now ? durationText(start - now) : 0,
  }
}

/** A user's own: those to come, the next one first, then those that are over, the latest first. `now` is what his clock shows. */
export async function listJourneys(db: Database, userId: number, { page = 1, kind, now = Math.floor(Date.now() / 1000) }: { page?: number, kind?: string, now?: number }): Promise<TravelCard[]> {
  const { departure, record } = journeys
  // The later of departure and end counts: what left at 100 and ends at 300 isn't over at 200.
  // `greatest` skips null, so without an end the departure decides.
  const isOver = sql`greatest(${departure}, (${record} ->> 'end_time')::bigint) < ${now}`
  // False sorts before true, which puts those that are over last. Their departure is negated to
  // turn the order round: 100 and 200 become -100 and -200, so 200 comes first. The id settles
  // ties, so that pages don't overlap.
  const rows = await db.select()
    .from(journeys)
    .where(and(eq(journeys.userId, userId), kind ? eq(journeys.kind, kind) : undefined))
    .orderBy(isOver, sql`case when ${isOver} then -${departure} else ${departure} end`, journeys.id)
    .limit(PAGE)
    .offset((page - 1) * PAGE)
  return rows.map(journey => toCard(journey, now))
}

export async function readJourney(db: Database, userId: number, id: number): Promise<TravelRecord | undefined> {
  const [journey] = await db.select().from(journeys).where(isOwn(userId, id))
  return journey && toRecord(journey)
}

/** Answers the id. Sent again, because the answer was lost, it stays one and takes what was written meanwhile. */
export function addJourney(db: Database, userId: number, record: Journey, key?: string): Promise<number> {
  async function add(tx: Database) {
    const [added] = await tx.insert(journeys).values({ userId, record }).returning({ id: journeys.id })
    return added!.id
  }
  // If the first one was removed meanwhile, `changeJourney` gives false and the journey is added
  // anew.
  return once(db, { userId, kind: 'journey', key, content: record }, add, async (tx, first) => await changeJourney(tx, userId, first, record) ? first : add(tx))
}

/** What isn't changed stays. False where the user has no such journey; "overtaken" where the same was changed elsewhere since. */
export function changeJourney(db: Database, userId: number, id: number, changes: Partial<Journey>, sent: Sent<Journey> = {}): Promise<boolean | 'overtaken'> {
  return db.transaction(async (tx) => {
    // The row stays locked until the transaction ends, so nobody can change the record between the
    // comparison and the update.
    const [stored] = await tx.select().from(journeys).where(isOwn(userId, id)).for('update')
    if (!stored)
      return false
    if (await isOvertaken(tx, userId, sent, changes, stored.record))
      return 'overtaken'
    // `||` merges the top level only: `{a: 1, b: 2}` with `{b: 3}` gives `{a: 1, b: 3}`, and a
    // nested value is replaced whole. `JSON.stringify` drops undefined fields, so these stay as
    // stored.
    await tx.update(journeys).set({ record: sql`${journeys.record} || ${JSON.stringify(changes)}::jsonb` }).where(isOwn(userId, id))
    return true
  })
}

export async function removeJourney(db: Database, userId: number, id: number): Promise<boolean> {
  const gone = await db.delete(journeys).where(isOwn(userId, id)).returning({ id: journeys.id })
  return gone.length > 0
}

/** How many have not set off yet. */
export const countAhead = (db: Database, userId: number) => db.$count(journeys, and(eq(journeys.userId, userId), gt(journeys.departure, Math.floor(Date.now() / 1000))))
