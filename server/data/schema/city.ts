import { sql } from 'drizzle-orm'
import { doublePrecision, index, integer, pgTable, primaryKey, text, unique } from 'drizzle-orm/pg-core'
import { laterId, now } from './columns'
import { users } from './user'

/** Restaurants, shops, hotels and visitor centres. */
export const stores = pgTable('stores', {
  id: laterId(),
  cityCode: text().notNull(),
  /** One of `storeTypes`. */
  type: text().notNull(),
  name: text().notNull(),
  image: text().notNull().default(''),
  note: text().notNull().default(''),
  phone: text().notNull().default(''),
  /** Who handed it in; nobody else learns it. */
  realname: text().notNull().default(''),
  addedBy: integer(),
  district: text().notNull().default(''),
  address: text().notNull().default(''),
  latitude: doublePrecision().notNull(),
  longitude: doublePrecision().notNull(),
  openHours: text().notNull().default(''),
  /** 1 Monday to 7 Sunday. */
  openDays: integer().array().notNull().default([]),
  /** Ids of the city's specialties that it sells. */
  dishes: integer().array().notNull().default([]),
  isAudited: integer().notNull().default(0),
  createdAt: now(),
}, table => [
  index('stores_of_city').on(table.cityCode, table.id),
  unique('stores_once').on(table.addedBy, table.cityCode, table.name, table.address),
])

/** What people say of a city in a word. */
export const cityTags = pgTable('city_tags', {
  id: laterId(),
  cityCode: text().notNull(),
  name: text().notNull(),
  likeNumber: integer().notNull().default(0),
  addedBy: integer(),
}, table => [unique('city_tags_once').on(table.cityCode, table.name), index('city_tags_by_likes').on(table.cityCode, table.likeNumber, table.id)])

/** Who agrees with one. */
export const cityTagLikes = pgTable('city_tag_likes', {
  userId: integer().notNull().references(() => users.id, { onDelete: 'cascade' }),
  tagId: integer().notNull().references(() => cityTags.id, { onDelete: 'cascade' }),
}, table => [primaryKey({ columns: [table.userId, table.tagId] }), index('city_tag_likes_of_tag').on(table.tagId)])

/** The ways that a city's page offers. */
export const cityIcons = pgTable('city_icons', {
  id: integer().primaryKey(),
  /** Empty for every city. */
  cityCode: text().notNull().default(''),
  name: text().notNull(),
  image: text().notNull(),
  /** A page, where {code} stands for the city. Without one it is a mini program, which is looked for by its name. */
  path: text().notNull().default(''),
  /** What the mini program is for. */
  note: text(),
  /** What a city must have for it. */
  needs: text().$type<'booklet' | 'places' | 'food' | 'stores' | 'goods'>(),
}, table => [index('city_icons_of_city').on(table.cityCode)])

/** What belongs together of articles: a city's booklet, or a part of the help. */
export const books = pgTable('books', {
  /** A city's code, or the name of a part of the help. */
  code: text().primaryKey(),
  name: text().notNull(),
  note: text().notNull().default(''),
  image: text().notNull().default(''),
  views: integer().notNull().default(0),
})

/** Chapters of booklets and articles of the help, in the order of their ids. */
export const articles = pgTable('articles', {
  id: integer().primaryKey(),
  book: text().notNull().references(() => books.code, { onDelete: 'cascade' }),
  name: text().notNull(),
  image: text().notNull().default(''),
  /** Markdown. */
  content: text().notNull(),
}, table => [index('articles_of_book').on(table.book, table.id)])

/** Sights that are worth seeing together. */
export const placeGroups = pgTable('place_groups', {
  id: integer().primaryKey(),
  cityCode: text().notNull(),
  name: text().notNull(),
  note: text().notNull().default(''),
  image: text().notNull(),
  /** Their ids, the best known first. */
  places: integer().array().notNull().default(sql`'{}'`),
}, table => [index('place_groups_of_city').on(table.cityCode)])
