import { doublePrecision, text, timestamp } from 'drizzle-orm/pg-core'

export const now = () => timestamp({ withTimezone: true }).notNull().defaultNow()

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
