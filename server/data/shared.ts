/*
 * Gathers the title, note, facts and picture that a poster shows for a plan, a post or a user.
 * readShared checks the id and hands it to the function that `readers` holds for the kind. Each of
 * these reads with undefined in the viewer's place and returns undefined when nothing is found. A
 * plain string has to pass isSharedKind first to count as a kind.
 */
import type { Database } from './database'
import { and, eq } from 'drizzle-orm'
import { readOtherUser } from './people/users'
import { readCard } from './plans/cards'
import { published } from './plans/rights'
import { isPostReader } from './posts/rights'
import { plans } from './schema/plan'
import { posts } from './schema/post'
import { users } from './schema/user'

/** What a poster tells of something, to everybody who may come across it. */
export interface SharedThing {
  title: string
  note: string
  facts: string[]
  picture: string
  isFilm?: boolean
  author: { nickname: string, avatar: string }
}

/** Everybody learns as much as a locked plan's preview shows; private plans aren't sent around, not even by their authors. */
async function plan(db: Database, id: number): Promise<SharedThing | undefined> {
  const card = await readCard(db, undefined, id)
  return card && {
    title: card.name,
    note: card.note,
    facts: card.show_status === 'all' ? [`${card.day}天`, `${card.plan_count}个规划`, ...card.city_list.slice(0, 2)] : [],
    picture: card.image,
    author: card.userInfo,
  }
}

async function square(db: Database, id: number): Promise<SharedThing | undefined> {
  // The inner join drops a post whose author has no row in users; no foreign key on posts.userId
  // rules that out.
  const [row] = await db.select({ post: posts, author: { nickname: users.nickname, avatar: users.avatar } }).from(posts).innerJoin(users, eq(users.id, posts.userId)).where(and(eq(posts.id, id), isPostReader(undefined)))
  if (!row)
    return undefined
  // A post without a title lends its content to the title and leaves the note empty, so the text
  // isn't shown twice.
  const { post: { title, content, type, images, videoImage, addressName, city, tags }, author } = row
  return {
    title: title || content,
    note: title ? content : '',
    facts: [addressName || city, ...tags.slice(0, 2).map(tag => `#${tag}`)].filter(Boolean),
    picture: type === 'video' ? videoImage : images[0] ?? '',
    isFilm: type === 'video',
    author,
  }
}

async function user(db: Database, id: number): Promise<SharedThing | undefined> {
  const found = await readOtherUser(db, undefined, id)
  if (!found)
    return undefined
  const [plansShown, postsShown] = await Promise.all([db.$count(plans, and(eq(plans.userId, id), published)), db.$count(posts, and(eq(posts.userId, id), isPostReader(undefined)))])
  return { title: found.nickname, note: found.bio, facts: [`${plansShown}个计划`, `${postsShown}篇笔记`], picture: found.bg_image, author: found }
}

const readers = { plan, square, user }

export type SharedKind = keyof typeof readers

/**
 * Own keys only: with `in`, an inherited name such as "toString" would pass.
 */
export const isSharedKind = (kind: string): kind is SharedKind => Object.hasOwn(readers, kind)

/** Nothing for what is private or gone. */
export async function readShared(db: Database, kind: SharedKind, id: number): Promise<SharedThing | undefined> {
  // Ids are 32-bit integer columns: 2147483647 passes, while 2147483648 would be an error in
  // Postgres rather than an empty result. NaN fails both comparisons.
  return id > 0 && id < 2 ** 31 ? readers[kind](db, id) : undefined
}
