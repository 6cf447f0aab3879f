import type { AddressRecord } from '@contract/records/shop'
import type { Database } from '../database'
import { and, desc, eq, ne } from 'drizzle-orm'
import { lock } from '../lock'
import { addresses } from '../schema/shop'

const MOST = 50

export type Address = Omit<typeof addresses.$inferInsert, 'id' | 'userId'>

function toRecord({ id, consignee, phone, province, city, area, address, isDefault, latitude, longitude }: typeof addresses.$inferSelect): AddressRecord {
  return {
    id,
    consignee,
    phone,
    province_name: province,
    city_name: city,
    area_name: area,
    address,
    is_default: isDefault ? '1' : '0',
    latitude: latitude ?? '',
    longitude: longitude ?? '',
  }
}

/** The usual one first, then the newest. */
export async function listAddresses(db: Database, userId: number): Promise<AddressRecord[]> {
  const rows = await db.select().from(addresses).where(eq(addresses.userId, userId)).orderBy(desc(addresses.isDefault), desc(addresses.id))
  return rows.map(toRecord)
}

export async function readAddress(db: Database, userId: number, id: number): Promise<AddressRecord | undefined> {
  const [row] = await db.select().from(addresses).where(and(eq(addresses.userId, userId), eq(addresses.id, id)))
  return row && toRecord(row)
}

const ownTurn = (tx: Database, userId: number) => lock(tx, `addresses of ${userId}`)

/** Id 0 is a new one. Nothing when the address is gone, or when there are enough. */
export function storeAddress(db: Database, userId: number, id: number, address: Address): Promise<number | undefined> {
  return db.transaction(async (tx) => {
    await ownTurn(tx, userId)
    const own = eq(addresses.userId, userId)
    if (!id && await tx.$count(addresses, own) >= MOST)
      return undefined
    const [stored] = id
      ? await tx.update(addresses).set(address).where(and(own, eq(addresses.id, id))).returning({ id: addresses.id })
      : await tx.insert(addresses).values({ ...address, userId }).returning({ id: addresses.id })
    if (stored && address.isDefault)
      await tx.update(addresses).set({ isDefault: false }).where(and(own, eq(addresses.isDefault, true), ne(addresses.id, stored.id)))
    return stored?.id
  })
}

export async function removeAddress(db: Database, userId: number, id: number): Promise<boolean> {
  return (await db.delete(addresses).where(and(eq(addresses.userId, userId), eq(addresses.id, id))).returning({ id: addresses.id })).length > 0
}

/** Takes all of them away, within a transaction. */
export async function leaveAddresses(tx: Database, userId: number): Promise<void> {
  await ownTurn(tx, userId)
  await tx.delete(addresses).where(eq(addresses.userId, userId))
}
