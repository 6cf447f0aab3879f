import type { MaterialGroup, MaterialRecord, SharedMaterial } from '@contract/calls/plan/material'
import type { PlanItemRecord } from '@contract/records/plan'
import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import { Buffer } from 'node:buffer'
import { isSame, readItem } from '@contract/records/plan'
import { mergeItems } from '@contract/records/plan/merge'
import { and, desc, eq, ilike, isNull } from 'drizzle-orm'
import { once } from '../once'
import { isOvertaken } from '../overtaken'
import { materialGroups, materials } from '../schema/material'
import { users } from '../schema/user'
import { containing } from '../search'
import { showEmbedded } from './embedded'

const PAGE = 20

const isGroup = (userId: number, id: number) => and(eq(materialGroups.id, id), eq(materialGroups.userId, userId))

export async function listGroups(db: Database, userId: number, { page = 1, search = '' }: { page?: number, search?: string }): Promise<MaterialGroup[]> {
  return db.select({ id: materialGroups.id, name: materialGroups.name }).from(materialGroups).where(and(eq(materialGroups.userId, userId), ilike(materialGroups.name, containing(search)))).orderBy(desc(materialGroups.id)).limit(PAGE).offset((page - 1) * PAGE)
}

export async function addGroup(db: Database, userId: number, name: string): Promise<number> {
  const [group] = await db.insert(materialGroups).values({ userId, name }).returning({ id: materialGroups.id })
  return group!.id
}

export async function readGroup(db: Database, userId: number, id: number): Promise<{ name: string } | undefined> {
  const [group] = await db.select({ name: materialGroups.name }).from(materialGroups).where(isGroup(userId, id))
  return group
}

export async function renameGroup(db: Database, userId: number, id: number, name: string): Promise<boolean> {
  return (await db.update(materialGroups).set({ name }).where(isGroup(userId, id)).returning({ id: materialGroups.id })).length > 0
}

/** The materials of the group stay with their user. */
export async function removeGroup(db: Database, userId: number, id: number): Promise<boolean> {
  return (await db.delete(materialGroups).where(isGroup(userId, id)).returning({ id: materialGroups.id })).length > 0
}

/** Whose a material is: a user's own, or shared by the members of a plan. */
type Owner = { userId: number } | { planId: number }

function ownedBy(owner: Owner): SQL | undefined {
  return 'planId' in owner ? eq(materials.planId, owner.planId) : and(eq(materials.userId, owner.userId), isNull(materials.planId))
}

const fields = { id: materials.id, components_type: materials.type, item: materials.item }

/** Their items are made whole, and hide what is closed to the reader, as those of plans do. */
async function toRecords<Row extends { id: number, item: string }>(db: Database, me: number, rows: Row[]) {
  const items = await showEmbedded(db, me, Buffer.from(`[${rows.map(({ item }) => item).join()}]`), true)
  const shown = JSON.parse(items.toString())
  return rows.map(({ item, ...row }, i) => ({ ...row, components_json: readItem(shown[i], String(row.id)) }))
}

interface Query { page?: number, type?: string }

const ofType = (type = '') => type ? eq(materials.type, type) : undefined

/** One group of a user; 0 holds what is in none. */
export async function listMaterials(db: Database, userId: number, groupId: number, { page = 1, type }: Query): Promise<MaterialRecord[]> {
  const inGroup = groupId ? eq(materials.groupId, groupId) : isNull(materials.groupId)
  const rows = await db.select(fields).from(materials).where(and(ownedBy({ userId }), inGroup, ofType(type))).orderBy(desc(materials.id)).limit(PAGE).offset((page - 1) * PAGE)
  return toRecords(db, userId, rows)
}

export async function listShared(db: Database, me: number, planId: number, { page = 1, type }: Query): Promise<SharedMaterial[]> {
  const rows = await db.select({ ...fields, userInfo: { avatar: users.avatar, nickname: users.nickname } })
    .from(materials)
    .innerJoin(users, eq(users.id, materials.userId))
    .where(and(ownedBy({ planId }), ofType(type)))
    .orderBy(desc(materials.id))
    .limit(PAGE)
    .offset((page - 1) * PAGE)
  return toRecords(db, me, rows)
}

/** Keeps an item in one of the user's own groups, or in the common one; nothing when the group isn't his. */
export async function addMaterial(db: Database, userId: number, groupId: number | null, type: string, item: object, key?: string): Promise<number | undefined> {
  if (groupId !== null && !await readGroup(db, userId, groupId))
    return undefined
  return insertMaterial(db, { userId, groupId }, type, item, key)
}

export async function shareMaterial(db: Database, userId: number, planId: number, type: string, item: object, key?: string): Promise<number> {
  return insertMaterial(db, { userId, planId }, type, item, key)
}

/**
 * Its writer may have written on after an answer was lost: it is the same one then, unless it was thrown away, or
 * somebody has changed it since. Then his stands beside it.
 */
function insertMaterial(db: Database, owner: { userId: number, groupId?: number | null, planId?: number }, type: string, item: object, key?: string): Promise<number> {
  const values = { ...owner, type, item: JSON.stringify(item) }
  const isChanged = (tx: Database, stored: string) => isOvertaken(tx, owner.userId, { from: { item }, key }, { item }, { item: JSON.parse(stored) as object })
  async function add(tx: Database) {
    const [material] = await tx.insert(materials).values(values).returning({ id: materials.id })
    await isChanged(tx, values.item)
    return material!.id
  }
  return once(db, { userId: owner.userId, kind: 'material', key, content: values }, add, async (tx, first) => {
    const isFirst = and(eq(materials.id, first), eq(materials.userId, owner.userId))
    const [stored] = await tx.select({ item: materials.item }).from(materials).where(isFirst).for('update')
    if (!stored || await isChanged(tx, stored.item))
      return add(tx)
    await tx.update(materials).set(values).where(isFirst)
    return first
  })
}

/**
 * `from` is what it was made from: it comes together with what others have changed since, as in a plan. Where both have
 * changed the same, nothing is stored, and `newer` is what stands there now. What came before under its `key` is its writer's own.
 */
export function changeMaterial(db: Database, me: number, owner: Owner, id: number, item: object, { from, key }: { from?: object, key?: string } = {}): Promise<{ newer?: PlanItemRecord } | undefined> {
  const isIt = and(eq(materials.id, id), ownedBy(owner))
  return db.transaction(async (tx) => {
    const [stored] = await tx.select(fields).from(materials).where(isIt).for('update')
    if (!stored)
      return undefined
    const [base, mine] = [from, item].map(item => readItem(item, String(id)))
    // As he sees it: he has changed no more than that.
    const theirs = (await toRecords(tx, me, [stored]))[0]!.components_json
    const isShared = !!from && await isOvertaken(tx, me, { from: { item: base }, key }, { item: mine }, { item: theirs })
    const merged = isShared ? mergeItems(base!, mine!, theirs!) : item
    if (isShared && !isSame(merged, mergeItems(base!, mine!, theirs!, 'theirs')))
      return { newer: theirs! }
    await tx.update(materials).set({ item: JSON.stringify(merged) }).where(isIt)
    return {}
  })
}

export const hasMaterial = async (db: Database, owner: Owner, id: number) => await db.$count(materials, and(eq(materials.id, id), ownedBy(owner))) > 0

export async function removeMaterial(db: Database, owner: Owner, id: number): Promise<boolean> {
  return (await db.delete(materials).where(and(eq(materials.id, id), ownedBy(owner))).returning({ id: materials.id })).length > 0
}
