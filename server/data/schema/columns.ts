import { doublePrecision, integer, text, timestamp } from 'drizzle-orm/pg-core'

export const now = () => timestamp({ withTimezone: true }).notNull().defaultNow()

/** Rows of users and shopkeepers come after all that the app brings along, so that later versions can bring more. */
export const laterId = () => integer().primaryKey().generatedByDefaultAsIdentity({ startWith: 100_000_001 })

/** Where a post was written, as far as its writer tells. */
export const address = {
  province: text().notNull().default(''),
  city: text().notNull().default(''),
  district: text().notNull().default(''),
  address: text().notNull().default(''),
  addressName: text().notNull().default(''),
  latitude: doublePrecision(),
  longitude: doublePrecision(),
}
