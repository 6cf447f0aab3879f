import type { MaterialGroup } from '@contract/calls/plan/material'
import type { Database } from '../database'
import { and, desc, eq, ilike } from 'drizzle-orm'
import { materialGroups, materials } from '../schema/material'
import { containing } from '../search'

const PAGE = 20

export async function listGroups(db: Database, userId: number, { page = 1, search = '' }: { page?: number, search?: string }): Promise<MaterialGroup[]> {
  return db.select({ id: materialGroups.id, name: materialGroups.name }).from(materialGroups).where(and(eq(materialGroups.userId, userId), ilike(materialGroups.name, containing(search)))).orderBy(desc(materialGroups.id)).limit(PAGE).offset((page - 1) * PAGE)
}

export async function addGroup(db: Database, userId: number, name: string): Promise<number> {
  const [group] = await db.insert(materialGroups).values({ userId, name }).returning({ id: materialGroups.id })
  return group!.id
}

/** Keeps an item in one of the user's own groups, or in the common one; nothing when the group isn't his. */
export async function addMaterial(db: Database, userId: number, groupId: number | null, type: string, item: object): Promise<number | undefined> {
  if (groupId !== null && !await db.$count(materialGroups, and(eq(materialGroups.id, groupId), eq(materialGroups.userId, userId))))
    return undefined
  const [material] = await db.insert(materials).values({ userId, groupId, type, item: JSON.stringify(item) }).returning({ id: materials.id })
  return material!.id
}
