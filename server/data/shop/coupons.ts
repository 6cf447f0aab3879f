/*
 * Hands out coupons and tracks their use. A row holds its kind, its expiry and the order that took
 * it; name and value come from `couponKinds`. Both listings create the user's rows first, while
 * `readCoupon` only looks up what exists. An order takes a coupon by writing its id into the row
 * and gives it back by clearing it.
 */
import type { CouponRecord } from '@contract/records/shop'
import type { Database } from '../database'
import type { Coupon } from './prices'
import { and, asc, desc, eq, gt, isNotNull, isNull, lte, sql } from 'drizzle-orm'
import { coupons } from '../schema/shop'
import { couponKinds } from './prices'

const PAGE = 20

const kindOf = ({ kind }: { kind: string }) => couponKinds[kind as keyof typeof couponKinds]

function toRecord(coupon: typeof coupons.$inferSelect): CouponRecord {
  const { name, amount, enough, description } = kindOf(coupon)
  return { user_coupons_id: coupon.id, name, amount: amount / 100, enough: enough / 100, description }
}

/** Every account gets its coupons when it first asks for them. */
function welcome(db: Database, userId: number) {
  // Runs before both listings. Rows that collide with a unique key are skipped and keep their
  // first expiry.
  return db.insert(coupons)
    .values(Object.keys(couponKinds).map(kind => ({ userId, kind, expiresAt: sql`now() + interval '30 days'` })))
    .onConflictDoNothing()
}

/**
 * The states don't overlap: a used coupon stays in 2 even after its expiry. `now()` is evaluated
 * by the database with each query, not when this module loads.
 */
const states = {
  1: and(isNull(coupons.orderId), gt(coupons.expiresAt, sql`now()`)),
  2: isNotNull(coupons.orderId),
  3: and(isNull(coupons.orderId), lte(coupons.expiresAt, sql`now()`)),
}

export async function listCoupons(db: Database, userId: number, state: keyof typeof states, page = 1): Promise<CouponRecord[]> {
  await welcome(db, userId)
  const rows = await db.select().from(coupons).where(and(eq(coupons.userId, userId), states[state])).orderBy(desc(coupons.id)).limit(PAGE).offset((page - 1) * PAGE)
  return rows.map(toRecord)
}

/** Those that goods of this price can use, the best one first. */
export async function usableCoupons(db: Database, userId: number, cents: number): Promise<CouponRecord[]> {
  await welcome(db, userId)
  const rows = await db.select().from(coupons).where(and(eq(coupons.userId, userId), states[1])).orderBy(asc(coupons.expiresAt), coupons.id)
  // `enough` is back in yuan here, hence the 100: 50 needs at least 5000 cents. The sort is
  // stable, so among equal amounts the one that expires first leads.
  return rows.map(toRecord).filter(({ enough }) => enough * 100 <= cents).sort((a, b) => b.amount - a.amount)
}

/** What it is worth; nothing when it can't be used any more. */
export async function readCoupon(db: Database, userId: number, id: number, isLocked = false): Promise<Coupon | undefined> {
  const coupon = db.select().from(coupons).where(and(eq(coupons.userId, userId), eq(coupons.id, id), states[1]))
  // The row lock lasts until the transaction ends, so `isLocked` is of use only inside one.
  const [row] = await (isLocked ? coupon.for('update') : coupon)
  return row && kindOf(row)
}

/**
 * Checks neither owner nor state; read the coupon with `readCoupon` under lock first.
 */
export const useCoupon = (tx: Database, id: number, orderId: number) => tx.update(coupons).set({ orderId }).where(eq(coupons.id, id))

/**
 * The expiry isn't extended, so a coupon may come back already expired.
 */
export const returnCoupon = (tx: Database, orderId: number) => tx.update(coupons).set({ orderId: null }).where(eq(coupons.orderId, orderId))
