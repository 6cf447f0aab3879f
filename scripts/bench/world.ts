/*
 * Fills a database with a large made-up world, so that work on it can be timed with big tables.
 * The statements are put together once, when the module loads: small helpers write SQL fragments
 * that draw words, numbers and moments, and the draws happen row by row inside PostgreSQL.
 * `fillWorld` sets some indexes and the foreign keys aside, runs the statements in order and makes
 * them again. Many ids are reckoned rather than looked up, so the tables have to number their rows
 * from 1.
 */
import type { Pool } from 'pg'
import { cities, shortName } from '../../server/services/gazetteer/cities'
import { sights } from '../../server/services/gazetteer/tables'

/**
 * Writes the words as an SQL array. A quote inside a word is doubled, so a and it's become
 * array['a','it''s']. The list must not be empty, as PostgreSQL cannot tell the type of a bare
 * array[].
 */
const array = (words: string[]) => `array[${words.map(word => `'${word.replaceAll('\'', '\'\'')}'`).join()}]`

/** One of the words by chance, the first ones far more often: a few cities are in everybody's plans, most in few. */
const oneOf = (words: string[]) => `(${array(words)})[1 + floor(random() ^ 3 * ${words.length})::int]`
/**
 * A whole number from 0 to `most` - 1, all equally likely, so an id or an array index needs 1
 * added. Lists that repeat a word use this for weights: 'all' stands seven times among the ten
 * show states, so about 70 % of the plans have it.
 */
const upTo = (most: number) => `floor(random() * ${most})::int`
/**
 * A moment within the last `days`, evenly spread. Each use draws again, which is why the plans
 * draw theirs as `at` in an inner select: created_at and updated_at then are the same moment.
 */
const ago = (days: number) => `now() - random() * interval '${days} days'`

/**
 * The order counts, since `oneOf` cubes its random number: of 8 words the first would come up half
 * the time, because 0.5 ^ 3 * 8 is 1. Plans and posts take these short names, places the full ones
 * from the same list.
 */
const cityNames = cities.map(shortName)
const placeNames = sights.map(sight => sight.name)
const phrases = ['三日游', '周末慢慢走', '自驾', '带爸妈', '亲子', '穷游攻略', '美食地图', '看海', '赏花', '五天四晚', '毕业旅行', '第一次去', '古镇', '徒步', '拍照', '跨年']
/**
 * The row number is put behind the name, so nicknames differ although there are only ten names
 * here.
 */
const companions = ['小满', '阿哲', '老周', '苏苏', '大熊', '一页', '晓晓', '南风', '北岛', '橘子']

/** A grown world, whose first user is known to very many. */
export const world = { users: 100_000, plans: 300_000, marks: 2_000_000, posts: 200_000, places: 50_000, follows: 500_000, comments: 150_000, notices: 100_000, talks: 50_000, messages: 500_000, expenses: 200_000, moments: 200_000, orders: 300_000, payments: 200_000, moods: 200_000 }

/**
 * The order matters: chat_sides needs the last message of each chat, and withdrawals the negative
 * rows of money_log. Powers of random() favour low ids: squared, half of the plans fall to the
 * first quarter of the users; to the fourth, about 28,000 of 500,000 follows are drawn for user 1.
 * Integer division gives the six friends turns: bill 20 has 1 + 20 / 20 % 6, user 2, and bill 40
 * user 3. Where `on conflict do nothing` drops repeated draws, a table may end up smaller than its
 * number in `world`.
 */
const tables = [
  `insert into users (nickname, exp, province) select ${oneOf(companions)} || i, floor(random() ^ 4 * 6000), '浙江省' from generate_series(1, ${world.users}) i`,
  `insert into places (name, province, city, district, label, latitude, longitude, hot, note)
    select ${oneOf(placeNames)} || case when i % 3 = 0 then '' else i::text end, '浙江省', ${oneOf(cities.map(city => city.name))}, '西湖区', '景点', 20 + random() * 25, 80 + random() * 50, ${upTo(101)}, '早上人少'
    from generate_series(1, ${world.places}) i`,
  `insert into plans (user_id, name, image, note, show_status, copy_group, copy_price, plan_type, content, day, item_count, place_count, cities, pictures, keywords, is_recommend, like_number, collect_number, created_at, updated_at)
    select 1 + floor(random() ^ 2 * ${world.users}), city || ${oneOf(phrases)} || case when i % 5 = 0 then i::text else '' end, '/pictures/place/1.svg', '提前约好门票，别忘了带伞。',
      (array['all', 'all', 'all', 'all', 'all', 'all', 'all', 'self', 'follow', 'pass'])[1 + ${upTo(10)}], copying, case when copying = 'pay' then (1 + ${upTo(30)})::text else '' end,
      (array['1', '5', '5', '5', '9', '9', '9', '9', '9', '9'])[1 + ${upTo(10)}], '{"list":[],"map":{}}', day, day * 8, day * 5, array[city], array(select '/pictures/place/' || n || '.svg' from generate_series(1, 8) n),
      city || ' ' || (select string_agg(${oneOf(placeNames)} || case when (i + n) % 40 = 0 then i::text else '' end, ' ') from generate_series(1, day * 3) n),
      case when random() < 0.002 then 8 else 0 end, floor(random() ^ 12 * 500), floor(random() ^ 12 * 200), at, at
    from (select i, ${oneOf(cityNames)} as city, 1 + floor(random() ^ 3 * 14)::int as day, ${ago(900)} as at, (array['all', 'all', 'all', 'all', 'all', 'all', 'follow', 'pay', 'self', 'self'])[1 + ${upTo(10)}] as copying from generate_series(1, ${world.plans}) i) drawn`,
  `insert into plan_members (plan_id, user_id) select id, user_id from plans union select id, 1 + ${upTo(world.users)} from plans`,
  `insert into plan_marks (user_id, kind, plan_id, at)
    select 1 + floor(random() ^ 3 * ${world.users}), (array['like', 'collect', 'view', 'view'])[1 + ${upTo(4)}], 1 + floor(random() ^ 2 * ${world.plans}), ${ago(900)} from generate_series(1, ${world.marks}) on conflict do nothing`,
  `insert into posts (user_id, type, title, content, images, city, tags, like_number, collect_number, created_at)
    select 1 + floor(random() ^ 2 * ${world.users}), 'image', ${oneOf(cityNames)} || ${oneOf(phrases)}, ${oneOf(placeNames)} || '人不多，' || ${oneOf(placeNames)} || '值得再去一次。' || i, '{/pictures/scene/1.svg}', ${oneOf(cityNames)}, array[${oneOf(phrases)}], floor(random() ^ 8 * 300), floor(random() ^ 8 * 100), ${ago(900)}
    from generate_series(1, ${world.posts}) i`,
  `insert into follows (user_id, to_user_id, created_at) select 1 + floor(random() ^ 2 * ${world.users}), 1 + floor(random() ^ 4 * ${world.users}), ${ago(900)} from generate_series(1, ${world.follows}) on conflict do nothing`,
  // Every third is about the first plan.
  `insert into post_comments (post_id, plan_id, user_id, content, created_at) select case when i % 3 > 0 then 1 + floor(random() ^ 2 * ${world.posts}) end, case when i % 3 = 0 then 1 end, 1 + ${upTo(world.users)}, ${oneOf(phrases)}, ${ago(900)} from generate_series(1, ${world.comments}) i`,
  // About a plan and about posts by turns; the latest are unread.
  `insert into notices (user_id, from_user_id, "group", title, data, plan_id, post_id, seen)
    select 1, 1 + ${upTo(world.users)}, case when i % 2 = 0 then 'like_plan' else 'like_square' end, '赞了你的分享', '{}', case when i % 2 = 0 then 1 end, case when i % 2 > 0 then 1 + ${upTo(world.posts)} end, i < ${world.notices - 500}
    from generate_series(1, ${world.notices}) i`,
  // The first user talks with 5,000 others.
  `insert into chats (first_id, second_id) select case when i <= 5000 then 1 else i end, i + 1 from generate_series(1, ${world.talks}) i`,
  `insert into messages (chat_id, user_id, type, value) select chats.id, case when n % 2 = 0 then first_id else second_id end, 'text', ${oneOf(phrases)} from generate_series(1, ${world.messages / world.talks}) n, chats`,
  `insert into chat_sides (chat_id, user_id, other_id, last_id, seen_id)
    select chats.id, me, other, last, last - ${upTo(2)} * ${2 * world.talks} from chats, lateral (select max(id) as last from messages where chat_id = chats.id) latest, lateral (values (first_id, second_id), (second_id, first_id)) sides (me, other)`,
  `insert into plan_members (plan_id, user_id) select 1, i from generate_series(1, 6) i on conflict do nothing`,
  // Every 20th stands in one book, where six friends share most of them.
  `insert into bills (plan_id, user_id, payer_id, icon, category, note, price, is_shared, sharers, paid_at)
    select case when i % 20 = 0 then 1 else 2 + ${upTo(world.plans - 2)} end, 1 + i / 20 % 6, 1 + i / 20 % 6, 'vuesax-linear-reserve', ${oneOf(['美食', '交通', '住宿'])}, ${oneOf(phrases)}, 1 + floor(random() * 50000) / 100, i % 3 > 0, (array[1, 2, 3, 4, 5, 6])[1 + i % 3 : 3 + i % 4], ${ago(900)}
    from generate_series(1, ${world.expenses}) i`,
  // Every 20th of them stands in one diary.
  `insert into diary_posts (plan_id, user_id, title, images, latitude, longitude, happened_at)
    select case when i % 20 = 0 then 1 else 2 + ${upTo(world.plans - 2)} end, 1 + i / 20 % 6, ${oneOf(phrases)}, '{/pictures/scene/1.svg}', 30 + random(), 120 + random(), ${ago(900)}
    from generate_series(1, ${world.moments}) i`,
  // The first user has every hundredth. Nothing moves them on meanwhile.
  `insert into shop_orders (user_id, sn, state, delivery, goods, discount, postage, total, created_at, expires_at, paid_at, is_sample)
    select case when i % 100 = 0 then 1 else 1 + ${upTo(world.users)} end, i, ${oneOf(['done', 'toReceive', 'toShip', 'unpaid'])}, 'express', 1000, 0, 800, 1800, ${ago(900)}, now(), now(), true from generate_series(1, ${world.orders}) i`,
  `insert into shop_lines (order_id, goods_id, kind_id, title, kind, image, cents, count, state) select id, 1, 1, '伴手礼', '一份', '', 1000, 1, 'done' from shop_orders`,
  `insert into after_sales (user_id, order_id, line_id, sn, count, has_goods, reason, state) select user_id, order_id, shop_lines.id, shop_lines.id, 1, true, '不想要了', 'refunded' from shop_lines join shop_orders on shop_orders.id = order_id where order_id % 10 = 0`,
  // Every tenth change of a balance is the first user's.
  `insert into money_log (user_id, cents, reason, other_user_id, at) select case when i % 10 = 0 then 1 else 1 + ${upTo(world.users)} end, ${upTo(9000)} - 3000, '计划售出', 1 + ${upTo(world.users)}, ${ago(900)} from generate_series(1, ${world.payments}) i`,
  `insert into withdrawals (user_id, cents, way, account, holder, state, at) select user_id, -cents, 'alipay', '13800000001', '小满', 'paid', at from money_log where cents < 0`,
  // The first users have told of two thousand days, and travelled on most of them.
  `insert into moods (user_id, day, name, image) select 1 + i % 100, to_char(current_date - i / 100, 'YYYY-MM-DD'), ${oneOf(['开心', '平静', '疲惫'])}, '/static/images/mood/happy.svg' from generate_series(0, ${world.moods - 1}) i`,
  `insert into journeys (user_id, record) select user_id, jsonb_build_object('group', 'railway', 'start_time', extract(epoch from day::date)::bigint, 'end_time', extract(epoch from day::date)::bigint + 3600) from moods`,
]

/** Indexes of texts and references between tables are made at the end: row by row they would take many times as long. */
export async function fillWorld(pool: Pool): Promise<void> {
  // PostgreSQL writes the statements itself, a drop and a make for each GIN index on search_texts
  // and for each foreign key in the catalog. They have to be read before anything is dropped,
  // since the definition goes with the index or key.
  const { rows: later } = await pool.query<{ drop: string, make: string }>(`
    select 'drop index ' || indexname as drop, indexdef as make from pg_indexes where tablename = 'search_texts' and indexdef like '%USING gin%'
    union all
    select format('alter table %s drop constraint %I', conrelid::regclass, conname), format('alter table %s add constraint %I %s', conrelid::regclass, conname, pg_get_constraintdef(oid)) from pg_constraint where contype = 'f'`)
  // setseed comes before the tables so that the draws repeat from run to run; it counts for one
  // connection, so this holds while the pool hands out the same one. With the foreign keys away a
  // wrong id goes in unnoticed, and shows only when the key is added again, which checks the rows.
  const script = [...later.map(({ drop }) => drop), 'select setseed(0.5)', ...tables, ...later.map(({ make }) => make)]
  for (const statement of script)
    await pool.query(statement)
  // Gives the planner fresh statistics after the mass of inserts. It goes alone, since VACUUM
  // cannot run inside a transaction.
  await pool.query('vacuum analyze')
}
