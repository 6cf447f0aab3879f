import type { SQLWrapper } from 'drizzle-orm'
import { sql } from 'drizzle-orm'
import { doublePrecision, index, integer, pgTable, primaryKey, text, timestamp, unique } from 'drizzle-orm/pg-core'
import { now } from './columns'

interface Spot { latitude: SQLWrapper | number, longitude: SQLWrapper | number }

/** Where a place lies on a map that keeps angles, so that the nearest on it is the nearest in the world. */
export const onMap = ({ latitude, longitude }: Spot) => sql`point(radians(${longitude}), asinh(tan(radians(${latitude}))))`

export const isOnEarth = ({ latitude, longitude }: Spot) => sql`${latitude} between -90 and 90 and ${longitude} between -180 and 180`

export const places = pgTable('places', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  /** Its number among the sights that come with the app: its id, too, unless a user had added it before they came. */
  sight: integer().unique(),
  name: text().notNull(),
  /** What else people call it. */
  otherNames: text().array().notNull().default([]),
  province: text().notNull().default(''),
  city: text().notNull().default(''),
  district: text().notNull().default(''),
  address: text().notNull().default(''),
  label: text().notNull().default(''),
  latitude: doublePrecision().notNull(),
  longitude: doublePrecision().notNull(),
  image: text().notNull().default(''),
  /** Yuan; empty while nobody knows. */
  price: integer(),
  /** A usual visit. */
  minutes: integer(),
  openHours: text().notNull().default(''),
  note: text().notNull().default(''),
  mobile: text().notNull().default(''),
  /** The app's own introduction, where no user has written one. */
  content: text().notNull().default(''),
  /** Set while it is being written. */
  writingSince: timestamp({ withTimezone: true }),
  /** 1 to 100. */
  hot: integer().notNull().default(0),
  addedBy: integer(),
  createdAt: now(),
}, table => [
  index('places_by_heat').on(table.hot, table.id),
  index('places_added').on(table.hot, table.id).where(sql`${table.addedBy} is not null`),
  index('places_by_city').on(table.city, table.hot, table.id),
  index('places_by_province').on(table.province, table.hot, table.id),
  index('places_on_map').using('gist', onMap(table)).where(isOnEarth(table)),
  index('places_by_point').on(table.latitude, table.longitude),
  index('places_by_name').on(table.name),
])

const placeId = () => integer().notNull().references(() => places.id, { onDelete: 'cascade' })

/** The places that a user wants to see. */
export const placeCollects = pgTable('place_collects', {
  userId: integer().notNull(),
  placeId: placeId(),
  at: now(),
}, table => [primaryKey({ columns: [table.userId, table.placeId] })])

/** Regions where users would like to find places. */
export const regionWishes = pgTable('region_wishes', {
  userId: integer().notNull(),
  province: text().notNull(),
  city: text().notNull(),
  district: text().notNull(),
  at: now(),
}, table => [primaryKey({ columns: [table.province, table.city, table.district, table.userId] })])

/** That a user was at a place, and what he says of it. */
export const checkIns = pgTable('check_ins', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: integer().notNull(),
  placeId: placeId(),
  score: integer().notNull(),
  tags: text().array().notNull().default([]),
  content: text().notNull().default(''),
  images: text().array().notNull().default([]),
  /** When he was there. */
  visitedAt: now(),
  likeNumber: integer().notNull().default(0),
  createdAt: now(),
}, table => [
  index('check_ins_of_user').on(table.userId, table.placeId),
  index('check_ins_by_visit').on(table.userId, table.visitedAt, table.id),
  index('check_ins_of_place').on(table.placeId, table.createdAt),
  index('check_ins_by_person').on(table.placeId, table.userId, table.visitedAt.desc().nullsFirst(), table.id.desc().nullsFirst(), table.score),
])

export const checkInLikes = pgTable('check_in_likes', {
  userId: integer().notNull(),
  checkInId: integer().notNull().references(() => checkIns.id, { onDelete: 'cascade' }),
}, table => [primaryKey({ columns: [table.userId, table.checkInId] })])

/** What users write about a place. The latest is what its page shows. */
export const introductions = pgTable('introductions', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  placeId: placeId(),
  userId: integer().notNull(),
  /** Clean HTML. */
  content: text().notNull(),
  writtenAt: now(),
}, table => [
  index('introductions_of_place').on(table.placeId, table.writtenAt, table.id),
  index('introductions_of_user').on(table.userId, table.placeId, table.writtenAt),
])

/** Pictures that were found on the web and have a copy in our own store by now. */
export const foundPictures = pgTable('found_pictures', {
  webImage: text().primaryKey(),
  ownImage: text().notNull().default(''),
  /** The page that names author and licence, where the server made the copy itself. */
  credit: text().notNull().default(''),
})

/** The places that a user picked lately, as he found them. */
export const pickedPlaces = pgTable('picked_places', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: integer().notNull(),
  name: text().notNull(),
  /** JSON text. */
  data: text().notNull(),
  at: now(),
}, table => [index('picked_places_of_user').on(table.userId, table.at), unique('picked_places_once').on(table.userId, table.name)])
