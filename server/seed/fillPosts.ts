/*
 * Stores the posts with their talk, likes and collections. The posts go in first, since `fillTalk`
 * and the marks need their ids; the counters are reckoned last, from the rows then in the tables.
 * Pictures, address and coordinates aren't written in the moments but looked up in the gazetteer
 * by city and name.
 */
import type { Database } from '../data/database'
import type { Moment } from './moments'
import { sql } from 'drizzle-orm'
import { chance } from '../chance'
import { comments } from '../data/schema/comment'
import { postMarks, posts } from '../data/schema/post'
import { pictures } from '../pictures/urls'
import { resolveCity } from '../services/gazetteer/cities'
import { dishes, sights } from '../services/gazetteer/tables'
import { fillTalk } from './fillTalk'
import { filmAddress } from './guide'
import { moments } from './moments'

const HOUR = 3_600_000

/** Stores the posts with what others say of them; the counters follow the rows. */
export async function fillPosts(db: Database, people: Map<string, number>, plans: Map<string, number>, now: Date): Promise<void> {
  const sent = (moment: Moment) => now.getTime() - moment.age * 24 * HOUR
  const rows = await db.insert(posts).values(moments.toReversed().map(moment => ({
    ...toRow(moment),
    userId: people.get(moment.by)!,
    planIds: moment.plan ? [plans.get(moment.plan)!] : [],
    mentions: (moment.mentions ?? []).map(name => people.get(name)!),
    createdAt: new Date(sent(moment)),
  }))).returning({ id: posts.id, title: posts.title })
  // The title is the way back from a stored row to its moment, so titles must differ: of two
  // alike, the later row would get the talk and marks of both.
  const ids = new Map(rows.map(({ title, id }) => [title, id]))

  for (const moment of moments)
    await fillTalk(db, moment.talk ?? [], { postId: ids.get(moment.title)! }, people, sent(moment), now)

  const marks = moments.flatMap(moment => [...people].filter(([name]) => name !== moment.by).flatMap(([name, userId]) => {
    // One draw decides both marks, so whoever collects has liked too: 0.1 gives both, 0.4 a like
    // alone, 0.7 nothing.
    const taste = chance(`${name} likes ${moment.title}`)
    const at = new Date(sent(moment) + chance(`${name} sees ${moment.title}`) * (now.getTime() - sent(moment)))
    const mark = (kind: 'like' | 'collect') => ({ kind, userId, postId: ids.get(moment.title)!, at })
    return [...taste < 0.55 ? [mark('like')] : [], ...taste < 0.2 ? [mark('collect')] : []]
  }))
  await db.insert(postMarks).values(marks)

  const count = (kind: string) => sql`(select count(*) from ${postMarks} where ${postMarks.postId} = ${posts.id} and ${postMarks.kind} = ${kind})`
  // Answers count as comments, as `fillTalk` gives them the same post id. Views are made up: 5
  // likes and 200 characters of content give 5 * 14 + 200 = 270.
  await db.update(posts).set({
    likeNumber: count('like'),
    collectNumber: count('collect'),
    commentNumber: sql`(select count(*) from ${comments} where ${comments.postId} = ${posts.id})`,
    viewNumber: sql`${count('like')} * 14 + length(${posts.content})`,
  })
}

function toRow({ title, content, tags, city, place, also = [], film }: Moment) {
  const town = resolveCity(city)!
  const sight = (name: string) => sights.find(row => row.city_code === town.code && row.name === name)
  // A name is looked for among the town's sights first, then among its dishes; one that is neither
  // throws here. With a film, the first picture becomes the cover and `images` stays empty.
  const shown = [place, ...also].map((name) => {
    const found = sight(name)
    return found ? pictures.place(found.id) : pictures.food(dishes.find(dish => dish.city_code === town.code && dish.name === name)!.id)
  })
  const { province, name: cityName } = town
  // `place` itself has to be a sight, as the address and the coordinates are taken from it.
  const { district, address, latitude, longitude } = sight(place)!
  return {
    title,
    content,
    tags,
    type: film ? 'video' as const : 'image' as const,
    images: film ? [] : shown,
    video: film ? filmAddress(film) : '',
    videoImage: film ? shown[0] : '',
    province,
    city: cityName,
    district,
    address,
    addressName: place,
    latitude,
    longitude,
  }
}
