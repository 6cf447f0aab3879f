/*
 * Puts databases into an older state and checks that openDatabase brings them up to date with
 * their rows intact. For the first version it runs the baseline script and a set of rows without
 * migrate, closes, opens the same place again and asks the server's own paths for what was stored.
 * That happens in a folder and, where DATABASE_URL is set, on a PostgreSQL server. For one later
 * script it deletes the record of its run, so that the next opening runs it again.
 */
import type { Connection } from '.'
import { chmodSync, mkdtempSync, readFileSync, rmSync, statSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import process from 'node:process'
import { afterAll, expect, it } from 'vitest'
import { connect, embed, openDatabase } from '.'
import { buildServer } from '../../http/server'
import { settings } from '../../settings'
import { ownDatabase } from '../../testing/ownDatabase'
import { places } from '../schema/place'

/**
 * The very file that migrate runs on new databases. migrate compares its SHA-256 with the hash
 * recorded in `rows`, so a change of one character in it would have the old database refused as
 * foreign.
 */
const baseline = readFileSync(join(import.meta.dirname, 'migrations/0000_baseline.sql'), 'utf8')

/** What the first version stored: a row in every table, so that no change forgets that there are some. */
const rows = `
  create table migrations (name text primary key, hash text not null);
  insert into migrations values ('0000_baseline.sql', '7c06955778da914969e747ad0297e9d6e5fa4d614d125c3ed05d11466fdab2fb');
  insert into users (nickname, mobile, bio) values ('老用户', '13900000001', '走走停停'), ('老朋友', '13900000002', null);
  insert into tokens (hash, user_id) values ('d8BRvyu-gsroakN-_kSu1fuuYIJ2OCAj0usWkZ5dBY0', 1);
  insert into sms_codes (mobile, purpose, hash) values ('13900000001', 'login', 'x.y');
  insert into attempts (key, count) values ('login from 10.0.0.1', 1);
  insert into follows (user_id, to_user_id) values (1, 2), (2, 1);
  insert into blocks (user_id, to_user_id) values (2, 2);
  insert into notices (user_id, from_user_id, "group", title, data) values (1, 2, 'like_plan', '赞了你的计划', '{"plan_id":1}');
  insert into chat_messages (from_user_id, to_user_id, type, value) values (2, 1, 'text', '"你好"');
  insert into moods values (1, '2026-05-01', '开心', '/pictures/mood/1.svg');
  insert into places (name, city, latitude, longitude) values ('老码头', '杭州市', 30.25, 120.15);
  insert into place_collects (user_id, place_id) values (1, 1);
  insert into check_ins (user_id, place_id, score) values (1, 1, 5);
  insert into found_pictures (web_image) values ('https://example.com/1.jpg');
  insert into plan_groups (user_id, name) values (1, '江南');
  insert into plans (user_id, group_id, name, content, day, item_count, place_count, cities, keywords, like_number)
    values (1, 1, '旧时江南', '{"list":[{"name":"","date":"","mapList":[],"componentList":[{"type":"text","value":{"type":"text","title":"老码头的早晨"},"link":[],"temp_id":"12345678901234"}]}],"map":{}}', 1, 1, 0, '{杭州}', '杭州 老码头', 1);
  insert into plan_members (plan_id, user_id) values (1, 1), (1, 2);
  insert into plan_marks (user_id, kind, plan_id) values (1, 'collect', 1), (2, 'like', 1), (1, 'ing', 1);
  insert into plan_editors (plan_id, user_id) values (1, 1);
  insert into plan_invites values (1, '123456', 'all', '', now());
  insert into plan_passes values (1, 2, '1234');
  insert into plan_ticks (plan_id, user_id, temp_id, position, name) values (1, 1, '12345678901234', 0, '雨伞');
  insert into diary_posts (plan_id, user_id, content) values (1, 1, '下雨了');
  insert into material_groups (user_id, name) values (1, '小吃');
  insert into materials (user_id, group_id, type, item) values (1, 1, 'delicacy', '{"type":"delicacy","value":{}}');
  insert into posts (user_id, type, title, tags) values (2, 'image', '老码头日落', '{日落}');
  insert into post_marks (user_id, kind, post_id) values (1, 'like', 1);
  insert into post_comments (post_id, user_id, content) values (1, 1, '真美');
  insert into post_comment_likes values (2, 1);
  insert into feed_visits (user_id) values (1);
  insert into upload_keys (session_hash, secret_id, secret_key, object_key, user_id) values ('a', 'b', 'c', 'd', 1);`

const folder = mkdtempSync(join(tmpdir(), 'lumatra-old-'))
afterAll(() => rmSync(folder, { recursive: true }))

/**
 * Uses the bare connection, since migrate would add the later scripts at once and nothing old
 * would be left to test. The baseline comes first, because the rows need its tables; closing
 * leaves the place free for openDatabase.
 */
async function make(connection: Connection) {
  await connection.run(baseline)
  await connection.run(rows)
  await connection.close()
}

async function oldFolder() {
  await make(await embed(join(folder, 'database')))
  return { databaseUrl: '', dataFolder: folder }
}

async function oldServer() {
  const databaseUrl = await ownDatabase(process.env.DATABASE_URL!, 'lumatra_old')
  await make(connect(databaseUrl))
  return { databaseUrl, dataFolder: folder }
}

const folderCase = { where: 'a folder', make: oldFolder }
const serverCase = { where: 'a PostgreSQL server', make: oldServer }

it.skipIf(process.platform === 'win32')('nobody else on this machine reads or changes a database in a folder, but a group that was let in', async () => {
  const dataFolder = join(folder, 'new')
  const database = join(dataFolder, 'database')
  const start = async () => (await openDatabase({ databaseUrl: '', dataFolder })).close()
  await start()
  // 0o077 keeps the bits of group and others: 0o700 gives 0, while 0o755 would give 0o055 and
  // fail.
  expect([dataFolder, database].map(path => statSync(path).mode & 0o077)).toEqual([0, 0])
  // The owner lets his group read and enter. The next start must leave that alone, so the whole
  // mode is compared afterwards, not just the bits of others.
  chmodSync(database, 0o750)
  await start()
  expect(statSync(database).mode & 0o777).toBe(0o750)
})

it.each(process.env.DATABASE_URL ? [folderCase, serverCase] : [folderCase])('reads what the first version stored in $where, and leaves a newer one\'s database alone', async ({ make }) => {
  const place = await make()
  const { db, run, listen, close } = await openDatabase(place)
  const app = buildServer({ db, listen, settings: { ...settings, ...place } })
  async function answer(path: string, payload: object = {}) {
    const reply = await app.inject({ method: 'POST', url: `/api/${path}`, headers: { token: 'old session' }, payload })
    return reply.json()
  }

  expect(await answer('user/Info/getUserIndexInfoSelf')).toMatchObject({ code: 1, data: { nickname: '老用户', bio: '走走停停' } })
  expect(await answer('plan/Plan/getData', { plan_id: 1 })).toMatchObject({ code: 1, data: { name: '旧时江南', plan_json: { list: [{ componentList: [{ value: { title: '老码头的早晨' } }] }] } } })
  // The plan's name lacks the searched word; it stands in the keywords and in a title within the
  // content. The numbers come from the rows: one like, a collect mark of user 1, and two members.
  expect(await answer('plan/plan/searchPlan', { page: 1, search: '老码头' })).toMatchObject({ code: 1, data: [{ name: '旧时江南', like_number: 1, is_collect: 1, joinUserInfoListCount: 2 }] })
  expect(await answer('square/Topic/search', { page: 1, search: '日落' })).toMatchObject({ code: 1, data: [{ title: '老码头日落', is_like: 1 }] })
  expect(await answer('map/Location/searchLocation', { page: 1, search: '码头' })).toMatchObject({ code: 1, data: [{ name: '老码头', score: 5 }] })
  expect(await answer('friend/Friend/getMyFriendList', { page: 1 })).toMatchObject({ code: 1, data: [{ userInfo: { nickname: '老朋友' } }] })

  // In the rows, user 2 sent user 1 one message and one notice, and nothing marks them as seen.
  expect(await answer('chat/Log/getNewLogTap')).toMatchObject({ data: { notSeeMsg: 1 } })
  expect(await answer('notify/Log/getNotMsg')).toMatchObject({ data: 1 })

  // No script of this name is in `migrations`, so migrate finds a foreign record and throws before
  // it runs any script. The message has to name that record.
  await run(`insert into migrations values ('9999_future.sql', '')`)
  await close()
  await expect(openDatabase(place)).rejects.toThrow('9999_future.sql')
})

it('a place that shows a friend\'s photo gives it back, and keeps one of whoever added it', async () => {
  const place = { databaseUrl: '', dataFolder: mkdtempSync(join(tmpdir(), 'lumatra-photos-')) }
  const before = await openDatabase(place)
  const [own, others] = ['1', '2'].map(digit => `202701/${digit.repeat(24)}.jpg`)
  // User 1 added the first three places: one with his own photo, one with that of user 2, and one
  // whose outside address contains the key of user 2's photo. With its record deleted,
  // `0034_borrowed_photos.sql` counts as not yet run, while the other scripts stay done, so the
  // next opening runs it on these rows.
  await before.run(`
    insert into users (id, nickname) values (1, '阿山'), (2, '阿水');
    insert into uploads (user_id, object_key) values (1, '${own}'), (2, '${others}');
    insert into places (name, latitude, longitude, image, added_by, sight) values
      ('一', 30, 120, '/store/${own}', 1, null), ('二', 30, 120, '/store/${others}', 1, null), ('三', 30, 120, 'https://travel.example/${others}?width=750', 1, 3), ('四', 30, 120, '/pictures/place/4.svg', null, 4);
    delete from migrations where name = '0034_borrowed_photos.sql'`)
  await before.close()
  const { db, close } = await openDatabase(place)
  // His own photo stays. The friend's gives way to the default picture where `sight` is null, and
  // to the picture of that number where it is set, here 3. The fourth, which shows no upload,
  // stays as it is.
  expect((await db.select({ image: places.image }).from(places).orderBy(places.id)).map(({ image }) => image)).toEqual([`/store/${own}`, '/pictures/default/place', '/pictures/place/3.svg', '/pictures/place/4.svg'])
  await close()
  // This folder isn't within the shared one, so afterAll wouldn't take it away.
  rmSync(place.dataFolder, { recursive: true })
})
