import type { Database } from '../data/database'
import { DEFAULT_PLACE_IMAGE } from '@contract/records/plan'
import { and, eq, inArray, isNotNull, isNull, ne, sql } from 'drizzle-orm'
import { places } from '../data/schema/place'
import { pictures } from '../pictures/urls'
import { cityOf, shortName } from '../services/gazetteer/cities'
import { nicknames, sights } from '../services/gazetteer/tables'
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

/** The sights on record. One that a user had added already becomes ours, and keeps its number: whatever leads to it goes on doing so. */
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

async function adopt(db: Database, rows: ReturnType<typeof rowsOnRecord>) {
  const here = new Set((await db.select({ sight: places.sight }).from(places).where(isNotNull(places.sight))).map(({ sight }) => sight))
  const lacking = rows.filter(({ id }) => !here.has(id))
  const names = [...new Set(lacking.flatMap(({ name, otherNames }) => [name, ...otherNames]).map(withoutRank))]
  const added = await db.select({ id: places.id, name: places.name, city: places.city }).from(places).where(and(isNull(places.sight), inArray(sql`regexp_replace(${places.name}, ${rank}, '')`, names))).orderBy(places.id)
  for (const row of lacking) {
    const same = [row.name, ...row.otherNames].flatMap(name => added.filter(place => withoutRank(place.name) === withoutRank(name) && place.city === row.city))[0]
    if (!same)
      continue
    added.splice(added.indexOf(same), 1)
    await db.update(places).set({ sight: row.id, addedBy: null, image: sql`case when ${places.image} in ('', ${DEFAULT_PLACE_IMAGE}) then ${row.image} else ${places.image} end` }).where(eq(places.id, same.id))
  }
}

/** The numbers of places that aren't those of their sights. */
export async function adoptedPlaces(db: Database): Promise<Map<number, number>> {
  const adopted = await db.select({ id: places.id, sight: places.sight }).from(places).where(ne(places.sight, places.id))
  return new Map(adopted.map(({ id, sight }) => [sight!, id]))
}
