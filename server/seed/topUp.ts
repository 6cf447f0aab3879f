import type { PgTable } from 'drizzle-orm/pg-core'
import type { Database } from '../data/database'
import { getTableColumns, sql } from 'drizzle-orm'
import { articles, books, cityIcons, cityTags, placeGroups, stores } from '../data/schema/city'
import { pictures } from '../pictures/urls'
import { openCities } from '../services/gazetteer/cities'
import * as facts from '../services/gazetteer/tables'
import { books as written } from './books'
import { fillShop } from './fillShop'
import { placeGroups as grouped } from './placeGroups'

/** Stores rows that come with the app, or brings them up to date. */
async function bring<Table extends PgTable>(db: Database, table: Table, rows: Table['$inferInsert'][]) {
  const columns = getTableColumns(table)
  const key = Object.values(columns).find(column => column.primary)!
  const given = Object.keys(rows[0]!).filter(name => columns[name] !== key)
  const set = Object.fromEntries(given.map(name => [name, sql`excluded.${sql.identifier(name.replace(/[A-Z]/g, letter => `_${letter.toLowerCase()}`))}`]))
  await db.insert(table).values(rows).onConflictDoUpdate({ target: key, set: set as never })
}

const numbersIn = (list: string) => list.split(',').filter(Boolean).map(Number)

function pictureOf({ id, type, dishes }: facts.Shop): string {
  const [first] = numbersIn(dishes)
  return first ? pictures.food(first) : pictures.scene(`store-${id}`, type === '酒店' ? 'skyline' : 'gate')
}

/** Shops, booklets, the help and what else the app knows of cities. Every start brings them, so that databases in use have them too. */
export async function topUp(db: Database): Promise<void> {
  await bring(db, stores, facts.shops.map(shop => ({
    id: shop.id,
    cityCode: shop.city_code,
    type: shop.type,
    name: shop.name,
    image: pictureOf(shop),
    note: shop.note,
    district: shop.district,
    address: shop.address,
    latitude: shop.latitude,
    longitude: shop.longitude,
    openHours: shop.hours,
    openDays: numbersIn(shop.days),
    dishes: numbersIn(shop.dishes),
  })))
  // A user may have said the same word before.
  await db.insert(cityTags).values(facts.cityWords.flatMap(({ city_code, names }) =>
    names.split(',').map((name, i) => ({ id: Number(city_code) * 10 + i + 1, cityCode: city_code, name })))).onConflictDoNothing()
  await bring(db, cityIcons, facts.cityIcons.map(icon => ({ ...icon, needs: (icon.needs || null) as typeof cityIcons.$inferInsert['needs'] })))
  await bring(db, placeGroups, grouped)
  await bring(db, books, written.map(({ code, name, note }) => ({ code, name, note, image: openCities.find(city => city.code === code)?.page_top_image ?? '' })))
  await bring(db, articles, written.flatMap(({ chapters }) => chapters))
  await fillShop(db)
}
