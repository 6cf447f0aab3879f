import type { OwnBillCategory } from '@contract/calls/plan/billCategories'
import type { Database } from '../database'
import { and, eq } from 'drizzle-orm'
import { billCategories } from '../schema/bill'

/** The categories that everybody has, each with its icon. */
export const systemCategories = {
  美食: 'vuesax-linear-reserve',
  饮品: 'vuesax-linear-coffee',
  交通: 'vuesax-linear-car',
  住宿: 'vuesax-linear-bed',
  门票: 'vuesax-linear-ticket',
  地点: 'vuesax-linear-location',
  购物: 'vuesax-linear-shopping-bag',
  礼物: 'vuesax-linear-gift',
  娱乐: 'vuesax-linear-game',
  加油: 'vuesax-linear-gas-station',
  医药: 'vuesax-linear-hospital',
  其他: 'vuesax-linear-emoji-happy',
}

/** In the order in which they were made. */
export function listCategories(db: Database, userId: number): Promise<OwnBillCategory[]> {
  return db.select({ id: billCategories.id, name: billCategories.name, icon_code: billCategories.icon })
    .from(billCategories)
    .where(eq(billCategories.userId, userId))
    .orderBy(billCategories.id)
}

/** Answers nothing when the user has it already. */
export async function addCategory(db: Database, userId: number, category: { icon: string, name: string }): Promise<number | undefined> {
  const [added] = await db.insert(billCategories).values({ userId, ...category }).onConflictDoNothing().returning({ id: billCategories.id })
  return added?.id
}

/** Expenses keep the icon and name that they have. */
export async function removeCategory(db: Database, userId: number, id: number): Promise<boolean> {
  const gone = await db.delete(billCategories).where(and(eq(billCategories.id, id), eq(billCategories.userId, userId))).returning({ id: billCategories.id })
  return gone.length > 0
}
