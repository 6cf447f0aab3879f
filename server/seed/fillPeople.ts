/*
 * Stores the people, the experience and money they start with, and whom they follow. Users go in
 * first, because the other rows need the ids that this insert returns. The answered map is keyed
 * by nickname, so nicknames have to be unique.
 */
import type { Database } from '../data/database'
import { moveMoney } from '../data/people/money'
import { expLog } from '../data/schema/ledger'
import { follows, users } from '../data/schema/user'
import { pictures } from '../pictures/urls'
import { resolveCity } from '../services/gazetteer/cities'
import { people } from './people'

const DAY = 86_400_000

/** Stores the people and whom they follow; answers their ids by name. */
export async function fillPeople(db: Database, now: Date): Promise<Map<string, number>> {
  const joined = (since: number) => new Date(now.getTime() - since * DAY)
  const rows = await db.insert(users).values(people.map(({ nickname, bio, city, gender, face, since, exp, mobile }) => ({
    nickname,
    bio,
    gender,
    exp,
    mobile,
    province: resolveCity(city)!.province,
    avatar: pictures.face(face),
    createdAt: joined(since),
  }))).returning({ id: users.id, nickname: users.nickname, exp: users.exp, mobile: users.mobile })
  // Logs the experience each user was stored with, so that the log accounts for it from the start.
  await db.insert(expLog).values(rows.map(({ id, exp }) => ({ userId: id, deed: 'opening', exp, memo: '一路走来的积累' })))
  // Only people with a mobile number get the gift of 20,000 cents, that is 200 yuan.
  for (const { id } of rows.filter(({ mobile }) => mobile))
    await moveMoney(db, id, { cents: 20_000, reason: '新人礼金' })
  const ids = new Map(rows.map(({ nickname, id }) => [nickname, id]))

  // A follow is always younger than both accounts: if they joined 100 and 50 days ago, the first
  // one listed dates from 50 × 0.8 = 40 days ago, and as second in the list it would be 20.
  await db.insert(follows).values(people.flatMap(person => person.follows.map((name, i) => {
    const other = people.find(({ nickname }) => nickname === name)!
    return { userId: ids.get(person.nickname)!, toUserId: ids.get(name)!, createdAt: joined(Math.min(person.since, other.since) * 0.8 / (i + 1)) }
  })))
  return ids
}
