/*
 * Fills a database with 3000 users whose names hold words of very different frequency, and
 * compares pages of `searchUsers` with the same search done in plain JavaScript.
 */
import { sql } from 'drizzle-orm'
import { expect, it } from 'vitest'
import { freshDatabase } from '../testing/freshDatabase'
import { searchUsers } from './people/social'
import { users } from './schema/user'

it('pages through everything that holds the words, common or rare, in the order of the list', async () => {
  const { db } = await freshDatabase()
  // Each of the words takes another way through the list.
  const everyNth = { 旅: 1, 雪山: 20, 大草原: 66, Café: 500 }
  const nickname = sql.join(Object.entries(everyNth).map(([word, n]) => sql`case when i % ${n} = 0 then ${word} else '' end`), sql` || `)
  // 7 and 3000 share no divisor, so each `exp` from 0 to 2999 occurs once and the order of the
  // list differs from that of the ids.
  await db.execute(sql`insert into ${users} (nickname, exp) select ${nickname}, i * 7 % 3000 from generate_series(1, 3000) i`)

  const all = (await db.select().from(users)).sort((a, b) => b.exp - a.exp || b.id - a.id)
  // Also part of a word in capitals, two words that only 4 names hold together, and one that no
  // name holds.
  for (const search of [...Object.keys(everyNth), 'CAFÉ'.slice(0, 3), '雪山 草原', '山雪']) {
    const found = all.filter(user => search.split(' ').every(word => user.nickname.toLowerCase().includes(word.toLowerCase()))).map(user => user.id)
    const pages = await Promise.all([1, 2, 7].map(page => searchUsers(db, undefined, { page, search })))
    expect(pages.map(rows => rows.map(row => row.id)), search).toEqual([1, 2, 7].map(page => found.slice((page - 1) * 20, page * 20)))
  }
})
