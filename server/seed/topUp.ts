/*
 * Shapes the reference data of cities into rows and hands them to `bring`, table by table. City
 * words take a path of their own, with a check for news and an insert that skips conflicts. The
 * places come first, and the groups are written only after their ids have been run through the map
 * of adopted places.
 */
import type { Database } from '../data/database'
import { articles, books, cityIcons, cityTags, placeGroups, stores } from '../data/schema/city'
import { pictures } from '../pictures/urls'
import { openCities } from '../services/gazetteer/cities'
import * as facts from '../services/gazetteer/tables'
import { books as written } from './books'
import { bring, isNews } from './bring'
import { adoptedPlaces, bringPlaces } from './bringPlaces'
import { fillShop } from './fillShop'
import { placeGroups as grouped } from './placeGroups'

/**
 * Without the filter an empty list would become [0], since splitting it gives one empty part and
 * `Number('')` is 0.
 */
const numbersIn = (list: string) => list.split(',').filter(Boolean).map(Number)

function pictureOf({ id, type, dishes }: facts.Shop): string {
  const [first] = numbersIn(dishes)
  // A shop shows its first dish; one without dishes gets a scene, whose name holds the shop's id.
  return first ? pictures.food(first) : pictures.scene(`store-${id}`, type === '酒店' ? 'skyline' : 'gate')
}

/** Places, shops, booklets, the help and what else the app knows of cities. Every start brings what is new, so that databases in use have it too. */
export async function topUp(db: Database): Promise<void> {
  await bringPlaces(db)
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
  // The position in `names` is part of the id: the second word of a city with code 330100 gets
  // 3301002. New words therefore belong at the end, or the ids of those behind them shift.
  const words = facts.cityWords.flatMap(({ city_code, names }) => names.split(',').map((name, i) => ({ id: Number(city_code) * 10 + i + 1, cityCode: city_code, name })))
  // A user may have said the same word before.
  if (await isNews(db, cityTags, words))
    await db.insert(cityTags).values(words).onConflictDoNothing()
  await bring(db, cityIcons, facts.cityIcons.map(icon => ({ ...icon, needs: (icon.needs || null) as typeof cityIcons.$inferInsert['needs'] })))
  const adopted = await adoptedPlaces(db)
  // An id that wasn't adopted stays as it is.
  await bring(db, placeGroups, grouped.map(group => ({ ...group, places: group.places.map(id => adopted.get(id) ?? id) })))
  // A booklet whose code matches no open city gets an empty image and is still brought.
  await bring(db, books, written.map(({ code, name, note }) => ({ code, name, note, image: openCities.find(city => city.code === code)?.page_top_image ?? '' })))
  await bring(db, articles, written.flatMap(({ chapters }) => chapters))
  await fillShop(db)
}
