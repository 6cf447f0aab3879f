/*
 * Keeps a user's named checklists, one row each, with the entries stored whole. Saving inserts a
 * new row, and reading and deleting match on `userId`, so a list is reached only by its owner.
 */
import type { ListTemplate } from '@contract/calls/plan/goal'
import type { InventoryEntry } from '@contract/records/plan'
import type { Database } from '../database'
import { and, desc, eq } from 'drizzle-orm'
import { checklists } from '../schema/material'

const PAGE = 20

export async function listChecklists(db: Database, userId: number, page = 1): Promise<ListTemplate[]> {
  // Pages count from 1: page 3 skips 40 rows and takes the next 20, highest id first.
  const rows = await db.select().from(checklists).where(eq(checklists.userId, userId)).orderBy(desc(checklists.id)).limit(PAGE).offset((page - 1) * PAGE)
  return rows.map(({ id, name, entries }) => ({ id, name, data_json: entries }))
}

export async function keepChecklist(db: Database, userId: number, name: string, entries: InventoryEntry[]): Promise<number> {
  const [row] = await db.insert(checklists).values({ userId, name, entries }).returning({ id: checklists.id })
  return row!.id
}

export async function removeChecklist(db: Database, userId: number, id: number): Promise<boolean> {
  // An unknown id and another user's list both return no row, hence false.
  return (await db.delete(checklists).where(and(eq(checklists.id, id), eq(checklists.userId, userId))).returning({ id: checklists.id })).length > 0
}
