import type { InventoryEntry } from '@contract/records/plan'
import { index, integer, jsonb, pgTable, text } from 'drizzle-orm/pg-core'
import { now } from './columns'
import { plans } from './plan'

export const materialGroups = pgTable('material_groups', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: integer().notNull(),
  name: text().notNull(),
}, table => [index('material_groups_of_user').on(table.userId)])

/** Plan items that a user keeps for later. */
export const materials = pgTable('materials', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: integer().notNull(),
  /** Empty for the group that everybody has. */
  groupId: integer().references(() => materialGroups.id, { onDelete: 'set null' }),
  /** Set for one that the members of a plan share. */
  planId: integer().references(() => plans.id, { onDelete: 'cascade' }),
  type: text().notNull(),
  /** The item as JSON text, handed back as it came. */
  item: text().notNull(),
  createdAt: now(),
}, table => [index('materials_of_user').on(table.userId, table.groupId), index('materials_of_plan').on(table.planId)])

/** Checklists that a user keeps to begin others with. */
export const checklists = pgTable('checklists', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: integer().notNull(),
  name: text().notNull(),
  entries: jsonb().$type<InventoryEntry[]>().notNull(),
}, table => [index('checklists_of_user').on(table.userId)])
