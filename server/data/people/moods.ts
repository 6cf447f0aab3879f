/*
 * Keeps how a user felt on a day, with a note, images and a place, and gives it back by day, by
 * page or by month. A day is text such as 2026-05-03, and a user has one mood for each. keepMood
 * stores it and rewards a new one, while changeMood later alters only the note and the images.
 * Users can also add moods of their own, which are stored apart from the days.
 */
import type { Mood, MoodDay, MoodEntry, MoodRecord, MoodWords } from '@contract/calls/sign'
import type { Database } from '../database'
import type { Sent } from '../overtaken'
import dayjs from 'dayjs'
import { and, asc, between, count, desc, eq } from 'drizzle-orm'
import { once } from '../once'
import { isOvertaken } from '../overtaken'
import { toAddress, toTripPlace } from '../plans/tripPlace'
import { moods, ownMoods } from '../schema/mood'
import { dateText } from '../timeText'
import { reward } from './tasks'

const HOUR = 3_600_000
const PAGE = 20

const face = (drawing: string) => `/static/images/mood/${drawing}.svg`
const art = (drawing: string) => `/static/images/art/${drawing}.svg`

/** What everybody can feel. */
export const systemMoods: Mood[] = [
  { name: '开心', image: face('happy') },
  { name: '兴奋', image: face('excited') },
  { name: '心动', image: face('love') },
  { name: '平静', image: face('calm') },
  { name: '一般', image: face('plain') },
  { name: '疲惫', image: face('tired') },
  { name: '难过', image: face('sad') },
  { name: '生气', image: face('angry') },
]

/** What own moods can look like. */
export const moodPictures = [...systemMoods.map(({ image }) => image), ...['balloon', 'party', 'flame', 'plane', 'train', 'camera', 'bowl', 'bed', 'heart', 'suitcase', 'compass', 'paint'].map(art)]

/** The day by the user's own clock, which can be one off the server's at most. */
export function dayOf(told: string | undefined, now = Date.now()): string {
  const today = dateText(now)
  // With 10 May on the server, 2026-05-09 and 2026-05-11 are taken as told. Anything further off,
  // or no day at all, gives 2026-05-10.
  return told && [dateText(now - 24 * HOUR), dateText(now + 24 * HOUR)].includes(told) ? told : today
}

/** The month that begins nearest to this moment, such as 2026-05: wherever a phone is, its midnight is another moment. */
export function monthOf(seconds: number): string {
  // Half a month is added before the month is cut out. Midnight of 1 May on a phone may still be
  // 30 April here; 15 days later it is 15 May, which gives 2026-05.
  return dateText(seconds * 1000 + 15 * 24 * HOUR).slice(0, 7)
}

/**
 * The calendar and the counts both choose their rows by this, so they cover the same days.
 */
const inMonth = (userId: number, month: string) => and(eq(moods.userId, userId), between(moods.day, `${month}-01`, `${month}-31`))

function toRecord(mood: typeof moods.$inferSelect): MoodRecord {
  // sign_time holds the plain day, in spite of its name, and date the same day written out for
  // reading.
  return {
    id: mood.id,
    date: dayjs(mood.day).format('YYYY年M月D日'),
    sign_time: mood.day,
    mood_image: mood.image,
    mood_name: mood.name,
    user_images: mood.images,
    user_note: mood.note,
    ...toTripPlace(mood),
  }
}

/** How the user felt on the day. */
export async function readMood(db: Database, userId: number, day: string): Promise<MoodRecord | undefined> {
  const [mood] = await db.select().from(moods).where(and(eq(moods.userId, userId), eq(moods.day, day)))
  return mood && toRecord(mood)
}

export async function listMoods(db: Database, userId: number, page = 1): Promise<MoodRecord[]> {
  // Sorted by the day itself, so one that was entered late still stands in its place.
  const rows = await db.select().from(moods).where(eq(moods.userId, userId)).orderBy(desc(moods.day)).limit(PAGE).offset((page - 1) * PAGE)
  return rows.map(toRecord)
}

/** Each day of a month, with the mood that it had. */
export async function readMonth(db: Database, userId: number, month: string): Promise<MoodDay[]> {
  const rows = await db.select({ day: moods.day, image: moods.image }).from(moods).where(inMonth(userId, month))
  const images = new Map(rows.map(({ day, image }) => [day, image]))
  // Walks through the calendar and not the rows, so days without a mood are there too, with
  // is_sign false and an empty picture. For 2026-02 that makes 28 entries.
  return Array.from({ length: dayjs(`${month}-01`).daysInMonth() }, (_, i) => {
    // Padded to two digits, or else the days 1 to 9 would not be found in the map.
    const day = `${month}-${String(i + 1).padStart(2, '0')}`
    const image = images.get(day)
    return { time: { day: i + 1 }, day, is_sign: image !== undefined, signInfo: { mood_image: image ?? '' } }
  })
}

export function countMoods(db: Database, userId: number, month: string) {
  // Picture and name make a group together: two moods with the same name but different pictures
  // are counted apart. Equal counts are sorted by name, which keeps their order steady.
  return db.select({ mood_image: moods.image, mood_name: moods.name, count: count() })
    .from(moods)
    .where(inMonth(userId, month))
    .groupBy(moods.image, moods.name)
    .orderBy(desc(count()), asc(moods.name))
}

/** Keeps how the user felt on a day; nothing when he has said so already. */
export async function keepMood(db: Database, userId: number, day: string, entry: MoodEntry, key?: string): Promise<number | undefined> {
  const { mood_name: name, mood_image: image, user_note: note, user_images: images } = entry
  // The same values serve for the insert, for the later change and as the content given to once.
  const mood = { name, image, note, images, ...toAddress(entry) }
  return once<number | undefined>(db, { userId, kind: 'mood', key, content: mood }, async (tx) => {
    // A day that already has a mood conflicts, so nothing is inserted and no id comes back.
    const [kept] = await tx.insert(moods).values({ userId, day, ...mood }).onConflictDoNothing().returning({ id: moods.id })
    // Only a new row is rewarded, so saying it twice earns nothing more. As both share the
    // transaction, a reward that fails takes the mood back too.
    if (kept)
      await reward(tx, userId, 'mood')
    return kept?.id
  }, async (tx, id) => {
    // Writes over the row stored earlier; its day stays, and there is no second reward.
    await tx.update(moods).set(mood).where(eq(moods.id, id))
    return id
  })
}

/** Changes what is said of a day; "overtaken" where the same was changed on another phone since. */
export function changeMood(db: Database, userId: number, id: number, changes: Partial<MoodWords>, sent: Sent<MoodWords>): Promise<boolean | 'overtaken'> {
  return db.transaction(async (tx) => {
    // The lock makes a second change wait until the first is done, so it is compared with what the
    // first one stored and not with older words.
    const [mood] = await tx.select().from(moods).where(and(eq(moods.id, id), eq(moods.userId, userId))).for('update')
    if (!mood)
      return false
    // Uses the contract's names, so that it can be compared with what was sent and merged with the
    // changes.
    const stored = { user_note: mood.note, user_image: mood.images }
    if (await isOvertaken(tx, userId, sent, changes, stored))
      return 'overtaken'
    // What the changes do not mention keeps its stored value.
    const { user_note: note, user_image: images } = { ...stored, ...changes }
    await tx.update(moods).set({ note, images }).where(eq(moods.id, id))
    return true
  })
}

export function listOwnMoods(db: Database, userId: number) {
  return db.select({ id: ownMoods.id, image: ownMoods.image, name: ownMoods.name }).from(ownMoods).where(eq(ownMoods.userId, userId)).orderBy(ownMoods.id)
}

export async function addOwnMood(db: Database, userId: number, mood: Mood): Promise<number> {
  const [added] = await db.insert(ownMoods).values({ ...mood, userId }).returning({ id: ownMoods.id })
  // One row inserted gives one row back, so there is an id here unless the insert has thrown.
  return added!.id
}

/** Days keep the picture and name that they have. */
export async function removeOwnMood(db: Database, userId: number, id: number): Promise<boolean> {
  // The owner is part of the condition, so the id of somebody else's mood removes nothing and
  // gives false.
  const gone = await db.delete(ownMoods).where(and(eq(ownMoods.id, id), eq(ownMoods.userId, userId))).returning({ id: ownMoods.id })
  return gone.length > 0
}
