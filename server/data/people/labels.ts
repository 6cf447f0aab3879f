/*
 * Keeps the names that a user has put in one of his groups: listed newest first, added at most
 * once, and removed by their exact text.
 */
import type { Database } from '../database'
import { and, desc, eq } from 'drizzle-orm'
import { userLabels } from '../schema/user'

type Group = typeof userLabels.$inferSelect['group']

export async function listLabels(db: Database, userId: number, group: Group): Promise<string[]> {
  // Stops at 200 names: in a longer list the oldest are left out here, though they stay stored.
  const rows = await db.select({ name: userLabels.name }).from(userLabels).where(and(eq(userLabels.userId, userId), eq(userLabels.group, group))).orderBy(desc(userLabels.at)).limit(200)
  return rows.map(({ name }) => name)
}

/** False when the user has it already. */
export async function addLabel(db: Database, userId: number, group: Group, name: string): Promise<boolean> {
  return (await db.insert(userLabels).values({ userId, group, name }).onConflictDoNothing().returning({ name: userLabels.name })).length > 0
}

export async function removeLabel(db: Database, userId: number, group: Group, name: string): Promise<void> {
  await db.delete(userLabels).where(and(eq(userLabels.userId, userId), eq(userLabels.group, group), eq(userLabels.name, name)))
}
