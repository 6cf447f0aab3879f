import type { Journey } from '@contract/calls/journey'
import { sql } from 'drizzle-orm'
import { bigint, index, integer, jsonb, pgTable, text } from 'drizzle-orm/pg-core'
import { now } from './columns'
import { users } from './user'

/** Flights and trains that users have booked. */
export const journeys = pgTable('journeys', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: integer().notNull().references(() => users.id, { onDelete: 'cascade' }),
  record: jsonb().$type<Journey>().notNull(),
  // What lists are ordered and narrowed by.
  kind: text().notNull().generatedAlwaysAs(sql`record ->> 'group'`),
  /** Unix seconds. */
  departure: bigint({ mode: 'number' }).notNull().generatedAlwaysAs(sql`(record ->> 'start_time')::bigint`),
}, table => [index('journeys_by_departure').on(table.userId, table.departure, table.id)])

/** Cars with a driver that users have asked for. What they cost then stays. */
export const carOrders = pgTable('car_orders', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: integer().notNull().references(() => users.id, { onDelete: 'cascade' }),
  name: text().notNull(),
  phone: text().notNull(),
  day: text().notNull(),
  car: text().notNull(),
  /** Yuan: of the car, of everything, and to be paid beforehand. */
  carPrice: integer().notNull(),
  total: integer().notNull(),
  deposit: integer().notNull(),
  /** Not paid, route being settled, waiting for the day, under way, done. */
  state: integer().$type<0 | 1 | 2 | 3 | 4>().notNull().default(0),
  driver: text().notNull().default(''),
  route: text().notNull().default(''),
  at: now(),
}, table => [index('car_orders_of_user').on(table.userId, table.id)])
