import type { OwnBillCategory } from '@contract/calls/plan/billCategories'
import type { Database } from '../database'
import { and, eq } from 'drizzle-orm'
import { billCategories } from '../schema/bill'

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
