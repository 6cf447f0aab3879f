/*
 * Lists the stores of a city, takes in those that users hand in, and records whether somebody has
 * looked into them. Lists and single stores leave through toRecord, which adds the names of city
 * and dishes from the gazetteer; unverifiedStores gives out the rows themselves. A store comes in
 * through addStore and write. Writing over one sets isAudited back to 0, so it stands in
 * unverifiedStores until verifyStore sets it to 1.
 */
import type { SubmittedStore } from '@contract/calls/store'
import type { StoreRecord } from '@contract/records/store'
import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import { and, arrayOverlaps, eq, ilike, inArray, isNotNull, notInArray } from 'drizzle-orm'
import { pictures } from '../../pictures/urls'
import { cityOf } from '../../services/gazetteer/cities'
import { dishes } from '../../services/gazetteer/tables'
import { bedTypes, serviceTypes } from '../../services/storeTypes'
import { once } from '../once'
import { stores } from '../schema/city'
import { containing } from '../search'

const PAGE = 20

const dishById = new Map(dishes.map(dish => [dish.id, dish]))

function toRecord(store: typeof stores.$inferSelect): StoreRecord {
  const { id, name, image, phone, district, address, latitude, longitude, openHours, note } = store
  const city = cityOf(store.cityCode)
  // An id that the table does not know becomes an empty array, which flatMap drops: the store
  // shows one dish fewer instead of failing.
  const specialties = store.dishes.flatMap(dish => dishById.get(dish) ?? []).map(dish => ({ name: dish.name, image: pictures.food(dish.id) }))
  return {
    id,
    name,
    image,
    images: image,
    more_images: specialties.map(({ image }) => image),
    phone,
    province_name: city.province,
    city_name: city.name,
    area_name: district,
    address,
    latitude,
    longitude,
    openweeks: store.openDays.join(','),
    openhours: openHours,
    note,
    specialty_list: specialties,
    is_audit: store.isAudited ? 1 : 0,
    group_info: { name: store.type },
  }
}

/** What a page of a city shows of its stores. */
export type StoreKind = 'all' | 'food' | 'beds' | 'services'

/**
 * Food is what is left over: a store whose type stands in neither list belongs to it. A type that
 * joins bedTypes or serviceTypes leaves food by itself.
 */
const kinds: Record<StoreKind, SQL | undefined> = {
  all: undefined,
  food: notInArray(stores.type, [...bedTypes, ...serviceTypes]),
  beds: inArray(stores.type, bedTypes),
  services: inArray(stores.type, serviceTypes),
}

interface Wanted { city_code: string, page?: number, size?: number, kind?: StoreKind, search?: string, specialty_ids?: number[] }

export async function listStores(db: Database, { city_code, page = 1, size = PAGE, kind = 'all', search = '', specialty_ids = [] }: Wanted): Promise<StoreRecord[]> {
  // Conditions that are undefined drop out of and(), so a filter nobody asked for costs nothing.
  // One shared dish is enough: specialty_ids [3, 8] finds a store with dishes [8, 11].
  const rows = await db.select().from(stores).where(and(
    eq(stores.cityCode, city_code),
    kinds[kind],
    search.trim() ? ilike(stores.name, containing(search)) : undefined,
    specialty_ids.length ? arrayOverlaps(stores.dishes, specialty_ids) : undefined,
  )).orderBy(stores.id).limit(size).offset((page - 1) * size)
  return rows.map(toRecord)
}

export async function readStore(db: Database, id: number): Promise<StoreRecord | undefined> {
  const [row] = await db.select().from(stores).where(eq(stores.id, id))
  return row && toRecord(row)
}

/** Takes in a store; handed in again by the same user, or under the same key, it is the same one with what he says now, which nobody has looked into yet. */
export function addStore(db: Database, userId: number, cityCode: string, type: string, model: SubmittedStore, key?: string): Promise<number> {
  const add = (tx: Database) => write(tx, userId, cityCode, type, model)
  return once(db, { userId, kind: 'store', key, content: model }, add, async (tx, first) => {
    // The earlier row goes first, as a changed name or address would miss the key in write and
    // leave two stores. One that has been audited is not deleted: under the same name and address
    // write updates it, otherwise the new one stands beside it.
    await tx.delete(stores).where(and(eq(stores.id, first), eq(stores.isAudited, 0)))
    return add(tx)
  })
}

async function write(db: Database, userId: number, cityCode: string, type: string, model: SubmittedStore): Promise<number> {
  // Insert and update share these values; name, address, city and user form the key and are equal
  // on a conflict anyway. Dishes that are unknown or belong to another city are dropped.
  const said = {
    type,
    image: model.image,
    note: model.note,
    phone: model.phone,
    realname: model.realname,
    district: model.area_name,
    latitude: Number(model.latitude),
    longitude: Number(model.longitude),
    openHours: model.openhours,
    openDays: model.openweeks.map(Number),
    dishes: model.specialty_ids.map(Number).filter(id => dishById.get(id)?.city_code === cityCode),
  }
  // On a conflict the row keeps its id, so whoever hands in the same store again gets the same
  // number back.
  const [row] = await db.insert(stores)
    .values({ ...said, addedBy: userId, cityCode, name: model.name, address: model.address })
    .onConflictDoUpdate({ target: [stores.addedBy, stores.cityCode, stores.name, stores.address], set: { ...said, isAudited: 0 } })
    .returning({ id: stores.id })
  return row!.id
}

/** What users handed in and nobody has looked into yet. */
export async function unverifiedStores(db: Database) {
  const rows = await db.select().from(stores).where(and(isNotNull(stores.addedBy), eq(stores.isAudited, 0))).orderBy(stores.id)
  return rows.map(row => ({ ...row, city: cityOf(row.cityCode).name }))
}

/**
 * False means that no store has this id. With isVerified false the mark returns to 0, and a store
 * that a user added waits in unverifiedStores again.
 */
export async function verifyStore(db: Database, id: number, isVerified: boolean): Promise<boolean> {
  const changed = await db.update(stores).set({ isAudited: isVerified ? 1 : 0 }).where(eq(stores.id, id)).returning({ id: stores.id })
  return changed.length > 0
}
