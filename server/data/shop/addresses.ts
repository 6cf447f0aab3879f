/*
 * Keeps the delivery addresses of a user and turns stored rows into the records that the client
 * receives. The queries are bound to `userId`, so somebody else's address behaves like one that
 * doesn't exist. Adding, changing and clearing take the user's lock first, because the limit and
 * the single usual address span several rows. The usual flag is written on the chosen row, then
 * cleared on the others in the same transaction.
 */
import type { AddressRecord } from '@contract/records/shop'
import type { Database } from '../database'
import type { Sent } from '../overtaken'
import { and, desc, eq, ne } from 'drizzle-orm'
import { lock } from '../lock'
import { once } from '../once'
import { isOvertaken } from '../overtaken'
import { addresses } from '../schema/shop'

const MOST = 50

export type Address = Omit<typeof addresses.$inferInsert, 'id' | 'userId'>

/**
 * The client gets text in place of database types: the flag becomes '1' or '0', and missing
 * coordinates become ''.
 */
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

/** Only one is the usual one. */
function leaveUsual(tx: Database, userId: number, usual: number) {
  // Sparing `usual` lets this run after that row has been written. It sets no flag itself, so the
  // caller must have done so.
  return tx.update(addresses).set({ isDefault: false }).where(and(eq(addresses.userId, userId), eq(addresses.isDefault, true), ne(addresses.id, usual)))
}

/** Answers its id; nothing when there are enough. Sent again, because the answer was lost, it stays one and takes what was written meanwhile. */
export function addAddress(db: Database, userId: number, address: Address, key?: string): Promise<number | undefined> {
  async function add(tx: Database) {
    await ownTurn(tx, userId)
    // Counted under the lock, or two requests could both see 49 and store 51. With 49 stored the
    // 50th goes in; with 50 the answer is undefined.
    if (await tx.$count(addresses, eq(addresses.userId, userId)) >= MOST)
      return undefined
    const [added] = await tx.insert(addresses).values({ ...address, userId }).returning({ id: addresses.id })
    if (address.isDefault)
      await leaveUsual(tx, userId, added!.id)
    return added!.id
  }
  // The last callback gets the id answered the first time. If that address has been removed since,
  // `changeAddress` answers false and a new one is added.
  return once(db, { userId, kind: 'address', key, content: address }, add, async (tx, first) => await changeAddress(tx, userId, first, address) ? first : add(tx))
}

/** What isn't changed stays. False when the address is gone; "overtaken" where the same was changed elsewhere since. */
export function changeAddress(db: Database, userId: number, id: number, changes: Partial<Address>, sent: Sent<Address> = {}): Promise<boolean | 'overtaken'> {
  const isIt = and(eq(addresses.userId, userId), eq(addresses.id, id))
  return db.transaction(async (tx) => {
    await ownTurn(tx, userId)
    const [stored] = await tx.select().from(addresses).where(isIt)
    if (!stored)
      return false
    // Needs the row as it was before the update, read under the lock.
    if (await isOvertaken<Address>(tx, userId, sent, changes, stored))
      return 'overtaken'
    // Repeating `userId` keeps the owner whatever `changes` holds, and leaves something to set
    // when it is empty: Drizzle throws on an empty set.
    await tx.update(addresses).set({ ...changes, userId }).where(isIt)
    if (changes.isDefault)
      await leaveUsual(tx, userId, id)
    return true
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
