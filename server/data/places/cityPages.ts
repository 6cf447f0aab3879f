/*
 * Reads what the pages of one city show: icons, cards for groups of sights, and the words that
 * users say of it. The lists map their rows to the field names that the contract expects. A word
 * keeps its number of likes on its own row, beside the rows of cityTagLikes; likeTag changes both
 * in one transaction, so that they stay in step.
 */
import type { CityIcon, CityTag, HotGroup } from '@contract/records/city'
import type { Database } from '../database'
import { desc, eq, inArray, sql } from 'drizzle-orm'
import { toggleRow } from '../marks'
import { books, cityIcons, cityTagLikes, cityTags, placeGroups } from '../schema/city'
import { goods } from '../schema/shop'

const cardColours = [
  { bg_color: '#e8f1ff', font_color: '#1d4fa8' },
  { bg_color: '#fff1e0', font_color: '#8a4b0c' },
  { bg_color: '#e6f6ee', font_color: '#1c6645' },
  { bg_color: '#fdeaf0', font_color: '#94304f' },
  { bg_color: '#f0ebff', font_color: '#54379e' },
]

/** The icons of a city that lead to something it has. */
export async function listIcons(db: Database, code: string, has: Record<'places' | 'food' | 'stores', boolean>): Promise<CityIcon[]> {
  const [rows, booklets, sold] = await Promise.all([
    db.select().from(cityIcons).where(inArray(cityIcons.cityCode, ['', code])).orderBy(cityIcons.id),
    db.$count(books, eq(books.code, code)),
    db.$count(goods, eq(goods.cityCode, code)),
  ])
  // An icon without needs is shown in any case; one that needs 'goods' is shown once a single row
  // of goods carries the code of this city.
  return rows
    .filter(({ needs }) => !needs || { ...has, booklet: booklets > 0, goods: sold > 0 }[needs])
    .map(({ name, image, path, note }) => ({ name, icon_image: image, jump_type: path ? 'path' : 'mini', path: path.replace('{code}', code), note }))
}

/** The sights that are worth seeing together, as cards. */
export async function listHotGroups(db: Database, code: string): Promise<HotGroup[]> {
  const rows = await db.select().from(placeGroups).where(eq(placeGroups.cityCode, code)).orderBy(placeGroups.id)
  // The colours go round by position: with five of them, the sixth card (i = 5) gets the first
  // again.
  return rows.map(({ id, name, note, image }, i) => ({
    name,
    note,
    icon_image: image,
    path: `/pages/travels/location/group?group_id=${id}`,
    ...cardColours[i % cardColours.length]!,
  }))
}

const MOST_TAGS = 30

export function listTags(db: Database, code: string): Promise<CityTag[]> {
  // The id decides between words with equal likes, so the cut after 30 does not fall at random.
  return db.select({ id: cityTags.id, name: cityTags.name, like_number: cityTags.likeNumber }).from(cityTags).where(eq(cityTags.cityCode, code)).orderBy(desc(cityTags.likeNumber), desc(cityTags.id)).limit(MOST_TAGS)
}

/** False for a word that was said before. */
export async function addTag(db: Database, userId: number, cityCode: string, name: string): Promise<boolean> {
  return (await db.insert(cityTags).values({ cityCode, name, addedBy: userId }).onConflictDoNothing().returning({ id: cityTags.id })).length > 0
}

/** False when there is no such word, or when he has agreed with it before. */
export function likeTag(db: Database, userId: number, tagId: number): Promise<boolean> {
  return db.transaction(async (tx) => {
    const [tag] = await tx.select({ id: cityTags.id }).from(cityTags).where(eq(cityTags.id, tagId))
    const isNew = tag !== undefined && await toggleRow(tx, cityTagLikes, { userId, tagId }, true)
    // Only a new row of likes moves the number, so a second tap adds nothing. The database adds to
    // the value it holds, and two users at once both count.
    if (isNew)
      await tx.update(cityTags).set({ likeNumber: sql`${cityTags.likeNumber} + 1` }).where(eq(cityTags.id, tagId))
    return isNew
  })
}
