/*
 * States who may read, write and delete the diary posts of a plan, and who may change who sees
 * them. Reading is for everybody on the plan used here, writing for members, and removing for the
 * author, who wrote the post.
 */
import { diaryPosts } from '../../data/schema/diary'
import { author, everybody, members, testRights } from '../../testing/rights/frame'
import { plan, thing } from '../../testing/rights/things'

/**
 * Carries a position, unlike the one sent by the row that adds a post.
 */
const diaryPost = thing(async (db, { author }) => {
  const [added] = await db.insert(diaryPosts).values({ planId: await plan(), userId: author, title: '雾', latitude: 30.2, longitude: 120.1 }).returning()
  return added!.id
})

/**
 * What a new post sends besides its id and plan. The const assertions keep the type of an empty
 * coordinate at '' where it would widen to string.
 */
const model = {
  ...{ title: '雾', content: '', images: ['/static/images/logo.svg'], to_bill: false, buy_price: '', buy_name: '', group_icon: 'a', group_name: '其他' },
  ...{ province_name: '', city_name: '', area_name: '', address: '', address_name: '', latitude: '' as const, longitude: '' as const, user_ing_time: 1_700_000_000 },
}

// The rows that list or count posts need one stored first; 'plan/Comment getInfo' makes it by
// naming it.
testRights({
  'plan/Comment getList': { who: everybody, needs: [diaryPost], fields: { plan_id: plan } },
  'plan/Comment getListMini': { who: everybody, needs: [diaryPost], fields: { plan_id: plan } },
  'plan/Comment getInfo': { who: everybody, fields: { id: diaryPost } },
  'plan/Comment getCommentCount': { who: everybody, needs: [diaryPost], fields: { plan_id: plan } },
  'plan/Comment getPlayInfo': { who: everybody, fields: { plan_id: plan } },
  'plan/Comment getPlanAuth': { who: everybody, fields: { plan_id: plan } },
  'plan/Comment editPlanAuth': { who: author, fields: { id: plan, mode: 'friend' } },
  'plan/Comment addData': { who: members, fields: { model: { id: -1, plan_id: plan, ...model } } },
  'plan/Comment deleteData': { who: author, fields: { id: diaryPost } },
})
