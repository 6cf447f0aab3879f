import type { TravelModel } from '@contract/calls/journey'
import { sql } from 'drizzle-orm'
import { bigint, index, integer, jsonb, pgTable, text } from 'drizzle-orm/pg-core'
import { users } from './user'

/** Flights and trains that users have booked. */
export const journeys = pgTable('journeys', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: integer().notNull().references(() => users.id, { onDelete: 'cascade' }),
  record: jsonb().$type<Omit<TravelModel, 'id'>>().notNull(),
  // What lists are ordered and narrowed by.
  kind: text().notNull().generatedAlwaysAs(sql`record ->> 'group'`),
  /** Unix seconds. */
  departure: bigint({ mode: 'number' }).notNull().generatedAlwaysAs(sql`(record ->> 'start_time')::bigint`),
}, table => [index('journeys_by_departure').on(table.userId, table.departure, table.id)])
