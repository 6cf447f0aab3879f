/*
 * Times the server's list calls on a large generated world and prints a table of their speeds. One
 * array names each call with its fields and the reader who makes it. benchLists fills the database
 * at the given URL, opens sessions for its readers, closes its own connections, and only then has
 * a server started on the same database. Requests go one after another, so a figure shows one list
 * by itself, not a server under load. The world is left in the database: the caller brings one
 * that can be thrown away.
 */
import type { FieldsOf } from '@contract/call'
import type { CallName, Calls } from '@contract/calls'
import { Pool } from 'pg'
import { openSession } from '../../server/data/access/tokens'
import { openDatabase } from '../../server/data/database'
import { client, toBody, within, withServers } from './servers'
import { fillWorld, world } from './world'

/** Who reads: somebody with thousands of followers, plans and marks, somebody like most, or nobody. */
const readers = { known: 1, usual: 54_321 }
/**
 * The keys of readers are signed in by their user numbers; 'nobody' has none. A reader added there
 * also needs a token in benchLists, or tokens[as] fails the type check.
 */
type Reader = keyof typeof readers | 'nobody'

/**
 * Rows of different calls can't share one exact type of fields, so here they are a plain object.
 * The check is done by list before a row gets in; a row written as a bare literal would skip it.
 */
interface List { title: string, as: Reader, call: CallName, fields: object }

/**
 * Name is inferred from the call, and the fields must then fit that call: a misspelt name or a
 * wrong field shows in the type check, not as a failed request after minutes of filling. Without a
 * reader, it is the usual one: list('templates', 'plan/Temp getTemp', {}) is read by user 54,321.
 */
function list<Name extends CallName>(title: string, call: Name, fields: FieldsOf<Calls[Name]>, as: Reader = 'usual'): List {
  return { title, as, call, fields }
}

/** Every list, on its first page, a deep one, and where it has to look longest. New lists join here. */
const lists: List[] = [
  list('home feed', 'plan/Common getPlanHot', { page: 1 }),
  list('home feed, signed out', 'plan/Common getPlanHot', { page: 1 }, 'nobody'),
  list('home feed, page 20', 'plan/Common getPlanHot', { page: 20 }),
  list('home feed, page 1000', 'plan/Common getPlanHot', { page: 1000 }),
  list('newest plans', 'plan/Common getPlanHot', { page: 1, is_recommend: 0 }),
  list('newest plans, page 20', 'plan/Common getPlanHot', { page: 20, is_recommend: 0 }),
  list('plans to a large city', 'plan/Common getPlanHot', { page: 1, address_key: '北京市' }),
  list('plans to a large city, page 20', 'plan/Common getPlanHot', { page: 20, address_key: '北京市' }),
  list('plans to a small city', 'plan/Common getPlanHot', { page: 1, address_key: '延边朝鲜族自治州' }),
  list('plans of 10 days and more', 'plan/Common getPlanHot', { page: 1, day: [10, 999] }),
  list('plans of 10 days and more, page 20', 'plan/Common getPlanHot', { page: 20, day: [10, 999] }),
  list('plans with a password', 'plan/Common getPlanHot', { page: 1, show_status: 'pass' }),
  list('plans with a price', 'plan/Common getPlanHot', { page: 1, copy_group: 'pay', copy_price: [11, 999] }),
  list('plans of every filter', 'plan/Common getPlanHot', { page: 1, address_key: '延边朝鲜族自治州', day: [10, 999], show_status: 'pass', copy_group: 'pay', copy_price: [1, 1] }),
  list('filters that exclude each other', 'plan/Common getPlanHot', { page: 1, copy_group: 'all', copy_price: [1, 5] }),

  ...['北京', '杭州', '武夷山', '故宫博物院', '三日游', '湖', '延边 看海', '宫故天安', '没有这样的地方', '123456'].flatMap(search => [
    list(`plans with ${search}`, 'plan/plan searchPlan', { page: 1, search }),
    list(`plans with ${search}, page 20`, 'plan/plan searchPlan', { page: 20, search }),
  ]),

  list('own plans', 'plan/Plan getMyList', { page: 1 }, 'known'),
  list('own plans, page 20', 'plan/Plan getMyList', { page: 20 }, 'known'),
  list('own plans without hits', 'plan/Plan getMyList', { page: 1, search: '没有' }, 'known'),
  list('joined plans', 'plan/Plan getMyInPlan', { page: 1 }, 'known'),
  list('plans to go on with', 'plan/Plan getEditPlanShow', {}, 'known'),
  list('templates', 'plan/Temp getTemp', {}),
  list('somebody\'s plans', 'plan/info getUserList', { page: 1, user_id: 1 }),
  list('viewed plans', 'plan/View getLog', { page: 1 }, 'known'),
  list('viewed plans, page 200', 'plan/View getLog', { page: 200 }, 'known'),
  list('viewed plans without hits', 'plan/View getLog', { page: 1, search: '没有这样的' }, 'known'),
  list('liked plans', 'plan/Like getList', { page: 1 }),
  list('provinces with their plans', 'plan/Area getProvinceList', {}),

  list('own orders', 'order.list', { type: 'all', page: 1 }, 'known'),
  list('own orders that wait for parcels, page 20', 'order.list', { type: 'noget', page: 20 }, 'known'),
  list('own orders that wait for the shop', 'order.list', { type: 'nosend', page: 1 }, 'known'),
  list('what was given back', 'afterSale.list', { type: 'all', page: 1 }, 'known'),
  list('what was given back, page 20', 'afterSale.list', { type: 'closed', page: 20 }, 'known'),
  list('own coupons', 'coupon.mine', { state: 1, page: 1 }),
  list('own addresses', 'address.list', {}),

  list('square', 'square/Topic getRecommend', { page: 1 }),
  list('square, page 20', 'square/Topic getRecommend', { page: 20 }),
  list('posts of a tag', 'square/Topic getRecommend', { page: 1, tag: '徒步' }),
  list('posts with 北京, page 20', 'square/Topic search', { page: 20, search: '北京' }),
  list('posts without hits', 'square/Topic search', { page: 1, search: '没有这样的帖子' }),
  list('friends\' posts', 'square/Topic getMyFriendList', { page: 1 }),
  list('friends\' posts, many friends', 'square/Topic getMyFriendList', { page: 1 }, 'known'),
  list('new posts of friends', 'square/Friend getNoSee', {}, 'known'),
  list('somebody\'s posts', 'square/Publish getUserList', { page: 1, user_id: 1 }),

  list('users', 'user/Common searchUser', { page: 1, search: '' }),
  list('users called 小满, page 20', 'user/Common searchUser', { page: 20, search: '小满' }),
  list('users without hits', 'user/Common searchUser', { page: 1, search: '没有这个人' }),
  list('followers', 'friend/Follow getMyFans', { page: 1 }, 'known'),
  list('followers, page 100', 'friend/Follow getMyFans', { page: 100 }, 'known'),
  list('followers without hits', 'friend/Follow getMyFans', { page: 1, search: '没有这个人' }, 'known'),
  list('friends', 'friend/Friend getMyFriendList', { page: 1 }, 'known'),

  list('comments of a plan', 'plan/Discuss getPlanComment', { page: 1, plan_id: 1 }),
  list('a post', 'square/Publish getInfo', { id: 1 }),
  list('topics of recent posts', 'square/Tag getSendTag', {}),
  list('comments of a post', 'square/Comment getSquareComment', { page: 1, square_id: 1 }),
  list('comments of a plan, page 100', 'plan/Discuss getPlanComment', { page: 100, plan_id: 1 }),

  list('diary of a trip', 'plan/Comment getList', { page: 1, plan_id: 1 }, 'known'),
  list('diary of a trip, page 200', 'plan/Comment getList', { page: 200, plan_id: 1 }, 'known'),
  list('own diary posts', 'plan/Comment getAll', { page: 1 }, 'known'),
  list('cities of own visits', 'map/Life getLifeInfo', {}, 'known'),

  list('expenses of a trip', 'plan/bill/Log getLogList', { page: 1, plan_id: 1 }, 'known'),
  list('expenses of a trip, page 200', 'plan/bill/Log getLogList', { page: 200, plan_id: 1 }, 'known'),
  list('what a trip has cost', 'plan/bill/Info getInfo', { plan_id: 1 }, 'known'),
  list('who owes whom', 'plan/bill/Ainfo getAboutMyList', { plan_id: 1 }, 'known'),

  list('conversations', 'chat/Log getLogList', { page: 1 }, 'known'),
  list('conversations, page 100', 'chat/Log getLogList', { page: 100 }, 'known'),
  list('conversations of most', 'chat/Log getLogList', { page: 1 }),
  list('unread messages', 'chat/Log/getNewLogTap getNewLogTap', {}, 'known'),
  list('a conversation', 'chat/Log getFriendLog', { msg_user_id: 2 }, 'known'),
  list('notices', 'notify/Log getList', { page: 1 }, 'known'),
  list('notices, page 100', 'notify/Log getList', { page: 100 }, 'known'),
  list('unread notices', 'notify/Log getNotMsg', {}, 'known'),
  list('notices of a rare kind', 'notify/Log getList', { page: 1, group: ['comment_plan', 'comment_square'] }, 'known'),

  list('changes of a balance', 'user/Money getMoneyLog', { page: 1 }, 'known'),
  list('changes of a balance, page 200', 'user/Money getMoneyLog', { page: 200 }, 'known'),
  list('a wallet\'s year', 'money.walletLog', { wallet_type: 'money', status: 'reduce', date: '2026/1/1-2026/12/31', page: 1 }, 'known'),
  list('withdrawals', 'user/Money getWithdrawLog', { page: 1 }, 'known'),
  list('bought plans', 'plan/Order getOrderList', { page: 1 }, 'known'),
  list('own moods', 'sign/Log getLog', { page: 1 }, 'known'),
  list('a month of moods', 'sign/Log getLogCalendar', { time: Math.floor(Date.now() / 1000) }, 'known'),
  list('medals to tell of', 'medal/User getNotSeeCount', {}, 'known'),

  list('own flights and trains', 'journey/Traffic getList', { page: 1 }, 'known'),
  list('own figures', 'user/Info getUserEchoInfo', {}, 'known'),
  list('own record', 'user/Info getUserIndexInfoSelf', {}, 'known'),
  list('a plan', 'plan/Plan getData', { plan_id: 123_456 }),

  list('places', 'map/Location searchLocation', { page: 1 }),
  list('what is said of a place', 'map.location.comment.Info getAllComment', { page: 1, location_id: 1 }),
  list('the best of it', 'map.location.comment.Info getHotComment', { location_id: 1 }),
  list('own visits', 'map.location.Collect getMyLogFinish', { page: 1 }, 'known'),
  list('places to see yet', 'map.location.Collect getMyLogNoFinish', { page: 1 }, 'known'),
  list('stores of a city', 'city/Store getStoreList', { page: 1, city_code: '110100' }),
  list('places of a city', 'map/Location searchLocation', { page: 1, city_name: '杭州市' }),
  list('places with 寺, page 20', 'map/Location searchLocation', { page: 20, search: '寺' }),
  list('places without hits', 'map/Location searchLocation', { page: 1, search: '没有这里' }),
  list('places nearby', 'map/Location getNearbyGpsLocation', { page: 1, latitude: 30.25, longitude: 120.15 }),
  list('places nearby, page 20', 'map/Location getNearbyGpsLocation', { page: 20, latitude: 30.25, longitude: 120.15 }),
  list('gained experience', 'user/Level expLog', { page: 1 }, 'known'),
]

/**
 * Counted requests for each list. With 20 values, the 95 % figure rests on the slowest few, so a
 * single hiccup can show in it.
 */
const TIMES = 20
/**
 * In ms, held against the median alone: a list with a quick half and a slow 95 % isn't marked. The
 * mark is only printed; it fails nothing.
 */
const LIMIT = 15

/** One reader alone opens each list some times. */
export async function benchLists(databaseUrl: string): Promise<void> {
  const { db, close } = await openDatabase({ databaseUrl, dataFolder: '' })
  const figures = Object.entries(world).map(([things, count]) => `${count.toLocaleString('en')} ${things}`)
  console.log(`\nLists of a world with ${figures.join(', ')}; it takes some minutes to make`)
  const pool = new Pool({ connectionString: databaseUrl, max: 1 })
  await fillWorld(pool)
  // withDatabase drops the database by force afterwards, which would cut off a connection still
  // open. So this pool ends here, and db as soon as the sessions are made.
  await pool.end()
  // Opened after the filling, for the user numbers in readers, and on the same database that the
  // server gets below. There is one key for each Reader, so every row finds its token by its own
  // reader.
  const tokens = { nobody: '', known: await openSession(db, readers.known), usual: await openSession(db, readers.usual) }
  await close()

  // One server process, whatever the settings say: requests come one at a time, so more processes
  // would have nothing to do side by side.
  await withServers(databaseUrl, 1, async ({ port }) => {
    const rows: Record<string, object> = {}
    for (const { title, as, call, fields } of lists) {
      const post = client({ port, token: tokens[as] })
      const times: number[] = []
      // From -2 to 19, 22 requests go out. The first two aren't counted, so that what is set up or
      // cached on first use doesn't weigh on the figures.
      for (let i = -2; i < TIMES; i++) {
        const start = performance.now()
        // Controller and action become a path: 'plan/Common getPlanHot' is asked for as
        // 'plan/Common/getPlanHot', while a name without a space, such as 'order.list', stays as
        // it is. The clock covers making the body too, not just the server's work.
        await post(call.replace(' ', '/'), toBody(fields))
        if (i >= 0)
          times.push(performance.now() - start)
      }
      // A text to print, not a number, so the check against LIMIT reads the number back from its
      // start: 15.2 gets the mark 'over 15 ms', exactly 15 doesn't.
      const half = within(times, 0.5)
      // The title is the row's key, so titles have to differ: of two lists with the same one, only
      // the later figures would be in the table.
      rows[title] = { 'half within': half, '95 % within': within(times, 0.95), '': Number.parseFloat(half) > LIMIT ? `over ${LIMIT} ms` : '' }
    }
    // Printed once, after the last list and in the order of the array. If a request throws, the
    // run ends there and shows no figures.
    console.table(rows)
  })
}
