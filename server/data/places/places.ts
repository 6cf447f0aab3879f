import type { PlaceDetail, PlaceRecord } from '@contract/records/place'
import type { Point } from '@contract/records/point'
import type { Database } from '../database'
import { DEFAULT_PLACE_IMAGE } from '@contract/records/plan'
import { distance } from '@contract/records/point'
import { and, desc, eq, isNotNull, not, notInArray, notLike, or, sql } from 'drizzle-orm'
import { pictures } from '../../pictures/urls'
import { resolveCity } from '../../services/gazetteer/cities'
import { searchSpots } from '../../services/gazetteer/search'
import { reaches } from '../../services/joinSpots'
import { stationLabels } from '../../services/labels'
import { durationText } from '../../services/routes'
import { nameNear } from '../../services/unnamed'
import { idsOf, inOrder, isOneOf } from '../lists'
import { lock } from '../lock'
import { checkIns, introductions, isOnEarth, onMap, placeCollects, places } from '../schema/place'
import { searchFor } from '../search'
import { latestIntroduction } from './introductions'

const PAGE = 20
const nobody = 0

type Place = typeof places.$inferSelect

/** Places with the mean of the stars that visitors gave: one voice each, the latest. */
function placeQuery(db: Database) {
  const voices = db.selectDistinctOn([checkIns.userId], { score: checkIns.score })
    .from(checkIns)
    .where(eq(checkIns.placeId, places.id))
    .orderBy(checkIns.userId, desc(checkIns.visitedAt), desc(checkIns.id))
    .as('voices')
  const rating = db.select({ score: sql<number>`coalesce(round(avg(${voices.score}), 1), 0)::float`.as('score') }).from(voices).as('rating')
  return db.select({ place: places, score: rating.score }).from(places).innerJoinLateral(rating, sql`true`).$dynamic()
}

function toRecord(place: Place, score: number): PlaceRecord {
  const { id, name, image, province, city, district, address, latitude, longitude, note, hot } = place
  return {
    id,
    name,
    images: image,
    province_name: province,
    city_name: city,
    area_name: district,
    address,
    address_name: '',
    latitude,
    longitude,
    score,
    hot_note: note,
    is_hot: hot >= 85 ? 1 : 0,
  }
}

function ticketText({ price, openHours }: Place): string {
  const ticket = price === null ? '' : price ? `门票${price}元` : '免费'
  return [ticket, openHours].filter(Boolean).join('，')
}

export async function readPlaces(db: Database, ids: number[]): Promise<PlaceRecord[]> {
  const rows = ids.length ? await placeQuery(db).where(isOneOf(places.id, ids)) : []
  return inOrder(ids, rows.map(row => toRecord(row.place, row.score)), place => place.id)
}

/** Where one goes to see something: whoever looks for a station, an airport or a spot beside a sight searches for it. */
const isSight = and(notInArray(places.label, stationLabels), notLike(places.name, nameNear('%')))

interface Region { province_name?: string, city_name?: string, area_name?: string }

/** Those that the map finds by words which no place on record holds: by another name, or behind that of their city. */
async function meantBy(db: Database, text: string, city?: string): Promise<number[]> {
  const sights = searchSpots({ text, city: resolveCity(city) }).flatMap(spot => typeof spot.id === 'number' && (!city || spot.city === city) ? spot.id : [])
  const here = await placesOf(db, sights)
  return sights.flatMap(sight => here.get(sight) ?? [])
}

/** Where sights that come with the app stand in this database, by their numbers. */
export async function placesOf(db: Database, sights: number[]): Promise<Map<number, number>> {
  const rows = await db.select({ id: places.id, sight: places.sight }).from(places).where(isOneOf(places.sight, sights))
  return new Map(rows.map(({ id, sight }) => [sight!, id]))
}

/** Places of a region, the best known first; of the whole country without one. */
export async function searchPlaces(db: Database, { province_name, city_name, area_name, search = '', page }: Region & { search?: string, page?: number }) {
  const city = city_name && (resolveCity(city_name)?.name ?? city_name)
  const where = and(
    city ? eq(places.city, city) : province_name ? eq(places.province, province_name) : undefined,
    area_name ? eq(places.district, area_name) : undefined,
    search.trim() ? undefined : isSight,
  )
  const found = await idsOf(db, places.id, { where, order: [places.hot], page, size: PAGE, search: searchFor('place', search) })
  return readPlaces(db, found.length || !search.trim() || (page ?? 1) > 1 ? found : await meantBy(db, search, city))
}

/** Places around a point, nearest first, without the one that stands there. */
export async function nearbyPlaces(db: Database, point: Point, page = 1, size = PAGE) {
  const away = sql`${onMap(places)} <-> ${onMap(point)}`
  const rows = await db.select({ id: places.id }).from(places).where(and(isOnEarth(places), isSight, sql`${away} > 2e-7`)).orderBy(away).limit(size).offset((page - 1) * size)
  return readPlaces(db, rows.map(row => row.id))
}

/** Great sights reach far from the point that stands for them: a lake, a valley. None of a city shares its name with another, but counties far from it have a 人民公园 of their own. */
async function sightOf(db: Database, name: string, point: Point, city = ''): Promise<number | undefined> {
  const [sight] = await db.select().from(places).where(and(isNotNull(places.sight), eq(places.city, city), eq(places.name, name))).limit(1)
  return sight && distance(sight, point) < reaches.great ? sight.id : undefined
}

interface NamedPlace { name: string, province_name: string, city_name: string, point?: Point }

/** The known place that a plan or a search speaks of, also when its author gave it another name. */
export async function findPlace(db: Database, { name, province_name, city_name, point }: NamedPlace): Promise<number | undefined> {
  const sameName = or(eq(places.name, name), sql`${name} = any(${places.otherNames})`)!
  if (!point) {
    const city = resolveCity(city_name)?.name ?? city_name
    const [row] = await db.select({ id: places.id }).from(places).where(and(sameName, city ? eq(places.city, city) : province_name ? eq(places.province, province_name) : undefined)).orderBy(desc(places.hot)).limit(1)
    return row?.id
  }
  const { latitude, longitude } = point
  const near = await db.select().from(places).where(and(
    sql`${places.latitude} between ${latitude - 0.03} and ${latitude + 0.03}`,
    sql`${places.longitude} between ${longitude - 0.05} and ${longitude + 0.05}`,
  ))
  const ranked = near.map(place => ({ place, metres: distance(place, point) })).sort((a, b) => a.metres - b.metres)
  const named = ranked.find(({ place, metres }) => [place.name, ...place.otherNames].includes(name) && metres < (place.sight ? reaches.sight : reaches.added))
  // Several shops stand in one house: what users have added is known by its name alone.
  const there = ranked.find(({ place, metres }) => place.sight && metres < reaches.spot)
  return (named ?? there)?.place.id ?? await sightOf(db, name, point, resolveCity(city_name)?.name)
}

/** Adds a place unless it is known by now: two taps at once make one place. */
export async function addPlace(db: Database, place: typeof places.$inferInsert): Promise<number> {
  return db.transaction(async (tx) => {
    await lock(tx, `place ${place.name}`)
    const { name, province = '', city = '' } = place
    const known = await findPlace(tx, { name, province_name: province, city_name: city, point: place })
    if (known)
      return known
    const [row] = await tx.insert(places).values(place).returning({ id: places.id })
    return row!.id
  })
}

const isAdded = (userId: number, id?: number) => and(eq(places.addedBy, userId), id === undefined ? undefined : eq(places.id, id))

/** Somebody may be saying at this moment that he was at a place which goes: one waits for the other. */
export async function holdAdded(tx: Database, userId: number, id?: number): Promise<void> {
  await tx.select({ id: places.id }).from(places).where(isAdded(userId, id)).orderBy(places.id).for('update')
}

/**
 * Takes back what a user has added: one place, or all of his. Where others were, or have written of it, a place stays for them,
 * without his picture. So does one that others want to see, unless he asks for this very place to go, and one that has come on record
 * since. Answers whether all went; nothing when he has added none.
 */
export function takeBackPlaces(db: Database, userId: number, id?: number): Promise<boolean | undefined> {
  const isHis = isAdded(userId, id)
  const needs = [checkIns, introductions, ...id === undefined ? [placeCollects] : []]
  const isNeeded = or(...needs.map(table => sql`exists (select 1 from ${table} where ${table.placeId} = ${places.id} and ${table.userId} <> ${userId})`))!
  return db.transaction(async (tx) => {
    await holdAdded(tx, userId, id)
    const onRecord = await tx.select({ id: places.id, sight: places.sight }).from(places).where(and(isHis, isNotNull(places.sight)))
    for (const { id, sight } of onRecord)
      await tx.update(places).set({ image: pictures.place(sight!), addedBy: null }).where(eq(places.id, id))
    const gone = await tx.delete(places).where(and(isHis, not(isNeeded))).returning({ id: places.id })
    const kept = await tx.update(places).set({ image: DEFAULT_PLACE_IMAGE }).where(isHis).returning({ id: places.id })
    const staying = onRecord.length + kept.length
    return gone.length + staying ? !staying : undefined
  })
}

export async function getPlace(db: Database, me: number | undefined, id: number): Promise<PlaceDetail | undefined> {
  const [row] = await placeQuery(db).where(eq(places.id, id))
  if (!row)
    return undefined
  const [collected, introduction] = await Promise.all([
    db.$count(placeCollects, and(eq(placeCollects.placeId, id), eq(placeCollects.userId, me ?? nobody))),
    latestIntroduction(db, id),
  ])
  const { place } = row
  return {
    ...toRecord(place, row.score),
    mobile: place.mobile,
    tickets_info: ticketText(place),
    need_time_str: place.minutes ? durationText(place.minutes) : '',
    log_name: place.otherNames,
    content: introduction ?? place.content,
    is_collect: collected ? 1 : 0,
    is_own: me !== undefined && place.addedBy === me,
  }
}

/** The places where the user has been. */
export async function visitedPlaces(db: Database, me: number) {
  return db.selectDistinct({ id: places.id, name: places.name, otherNames: places.otherNames, city: places.city })
    .from(checkIns)
    .innerJoin(places, eq(places.id, checkIns.placeId))
    .where(eq(checkIns.userId, me))
}
