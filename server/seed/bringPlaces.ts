import type { Database } from '../data/database'
import { DEFAULT_PLACE_IMAGE } from '@contract/records/plan'
import { distance } from '@contract/records/point'
import { and, eq, inArray, isNotNull, isNull, ne, sql } from 'drizzle-orm'
import { places } from '../data/schema/place'
import { pictures } from '../pictures/urls'
import { cityOf, shortName } from '../services/gazetteer/cities'
import { nicknames, sights } from '../services/gazetteer/tables'
import { reaches } from '../services/joinSpots'
import { isNews, store } from './bring'

/** Users' places are numbered from behind the first ones of ours, and never reach those that came later. */
const LATER = 1_000_000_000

const otherNames = new Map(nicknames.map(({ city, place, names }) => [`${city} ${place}`, names.split(' ').filter(name => /[\u4E00-\u9FFF]/.test(name))]))

function rowsOnRecord() {
  return sights.map(({ city_code, open, ...sight }) => {
    const city = cityOf(city_code)
    return { ...sight, sight: sight.id, otherNames: otherNames.get(`${shortName(city)} ${sight.name}`) ?? [], province: city.province, city: city.name, openHours: open, image: pictures.place(sight.id) }
  })
}

/**
 * The sights on record. One that a user had added already becomes ours, and keeps its number: whatever leads to it goes on doing so.
 * It keeps his picture, too, which he may take back as before.
 */
export async function bringPlaces(db: Database): Promise<void> {
  const rows = rowsOnRecord()
  if (!await isNews(db, places, rows))
    return
  const isFirst = !await db.$count(places)
  if (!isFirst)
    await adopt(db, rows)
  await store(db, places, rows, { known: 'sight', kept: ['image'] })
  if (isFirst)
    await db.execute(sql`select setval(pg_get_serial_sequence('places', 'id'), (select max(id) from places where id < ${LATER}))`)
}

/** 瘦西湖景区 is 瘦西湖风景区. */
const rank = '(风景名胜|风景|旅游度假|旅游|景)区$'
const withoutRank = (name: string) => name.replace(new RegExp(rank), '')

/** What a sight's own name says, more or less of it. Other names may be those of what stands in it or beside it: a shop, a park. */
function ownNames({ name, otherNames }: ReturnType<typeof rowsOnRecord>[number]): string[] {
  const own = withoutRank(name)
  return [own, ...otherNames.map(withoutRank).filter(other => own.includes(other) || other.includes(own))]
}

async function adopt(db: Database, rows: ReturnType<typeof rowsOnRecord>) {
  const here = new Set((await db.select({ sight: places.sight }).from(places).where(isNotNull(places.sight))).map(({ sight }) => sight))
  const lacking = rows.filter(({ id }) => !here.has(id)).map(row => ({ row, names: ownNames(row) }))
  const added = await db.select({ id: places.id, name: places.name, city: places.city, latitude: places.latitude, longitude: places.longitude }).from(places).where(and(isNull(places.sight), inArray(sql`regexp_replace(${places.name}, ${rank}, '')`, [...new Set(lacking.flatMap(({ names }) => names))]))).orderBy(places.id)
  const called = new Map<string, typeof added>()
  for (const place of added) {
    const name = `${place.city} ${withoutRank(place.name)}`
    called.set(name, [...called.get(name) ?? [], place])
  }
  for (const { row, names } of lacking) {
    const same = names.flatMap(name => called.get(`${row.city} ${name}`) ?? []).find(place => distance(place, row) < reaches.sight)
    const hasNone = sql`${places.image} in ('', ${DEFAULT_PLACE_IMAGE})`
    if (same)
      await db.update(places).set({ sight: row.id, addedBy: sql`case when not ${hasNone} then ${places.addedBy} end`, image: sql`case when ${hasNone} then ${row.image} else ${places.image} end` }).where(and(eq(places.id, same.id), isNull(places.sight)))
  }
}

/** The numbers of places that aren't those of their sights. */
export async function adoptedPlaces(db: Database): Promise<Map<number, number>> {
  const adopted = await db.select({ id: places.id, sight: places.sight }).from(places).where(ne(places.sight, places.id))
  return new Map(adopted.map(({ id, sight }) => [sight!, id]))
}
