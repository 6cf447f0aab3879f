/*
 * Prepares what can hang on a plan, such as a group, an order, an invitation, an edit mark and a
 * position, and gives testRights a table of plan calls that use them. The makers build on one
 * another: each awaits plan, group or order for the id it needs, so a row gets its whole chain
 * from naming the last one. Some go through the data functions and some through the server as the
 * author, where the call itself yields what a later row needs.
 */
import { saveGroup } from '../../data/plans/groups'
import { openOrder } from '../../data/plans/orders'
import { tellPosition } from '../../data/plans/positions'
import { planMarks } from '../../data/schema/plan'
import { author, everybody, members, testRights, users } from '../../testing/rights/frame'
import { authorId, friend, member, plan, thing, world } from '../../testing/rights/things'

/**
 * The id -1 goes in for a group that does not exist yet; the table uses the id that comes back.
 */
const group = thing(async (db, { author }) => (await saveGroup(db, author, { id: -1, name: '江南' }))!)
/**
 * plan/Plan getMyList asks by group_id, so the plan has to be filed in the group first, or the
 * list would have nothing of it to show.
 */
const filed = thing(async () => world.server.as('author').call('plan/Group editPlanGroup', { plan_id: await plan(), group_id: await group() }))
/** The stranger wants to buy a copy. */
const order = thing(async (db, { stranger, author }) => (await openOrder(db, stranger, { id: await plan(), userId: author, name: '湖边', image: '', copyPrice: '9.9' }))!.id)
/**
 * The receipt is spelled from the order's id, so order 7 gives local-copy-7. plan/Order isPaid is
 * sent both, and they have to speak of the same order.
 */
const receipt = thing(async () => `local-copy-${await order()}`)
/**
 * The author shares the plan through the server, and the data of that reply is the id that
 * getShareInfo and addPlan are asked with.
 */
const invitation = thing(async () => (await world.server.as('author').call('plan/Friend addShareLog', { plan_id: await plan(), share_group: 'all' })).data!)
/**
 * The mark is written straight to the table, so that plan/Edit getNowEdit has an edit of the
 * friend's to tell of.
 */
const edited = thing(async (db, { friend }) => db.insert(planMarks).values({ kind: 'edit', planId: await plan(), userId: friend }))
/**
 * Without a position of somebody's, plan/Gps getUserGpsList would have nothing to list.
 */
const position = thing(async (db, { author }) => tellPosition(db, await plan(), author, { latitude: 30.26, longitude: 120.15 }))

// Fields hold the makers themselves, such as plan, and not ids, since the table is built while the
// module loads and no row has been made by then. Where a call is asked by user_id or plan_id
// alone, needs names the row it should come upon. The people in the fields fit the step: addFriend
// names the friend, removeUser the member, and isPaid is for the stranger because the order was
// opened in his name.
testRights({
  'ai/Suggest getData': { who: everybody, apart: ['buyer'], fields: { plan_id: plan } },

  'plan/Plan getData': { who: everybody, apart: ['buyer'], fields: { plan_id: plan } },
  'plan/Plan editPlan': { who: members, fields: { model: { id: plan, name: '改了' } } },
  'plan/Plan editImage': { who: members, fields: { plan_id: plan, image: '/pictures/place/1.svg' } },
  'plan/Plan copyPlan': { who: users, apart: ['buyer'], fields: { plan_id: plan } },
  'plan/Plan removePlan': { who: author, fields: { plan_id: plan } },
  'plan/Plan editTop': { who: author, fields: { id: plan, mode: 1 } },
  'plan/Plan setPlanFinish': { who: author, fields: { plan_id: plan, mode: 1 } },

  'plan/Plan getMyList': { who: author, needs: [filed], fields: { group_id: group } },
  'plan/Common getPlanHot': { who: everybody, closed: [], needs: [plan], fields: { user_id: authorId } },
  'plan/plan searchPlan': { who: everybody, closed: [], needs: [plan], fields: { user_id: authorId } },
  'plan/info getUserList': { who: everybody, closed: author, needs: [plan], fields: { user_id: authorId } },
  'plan/Area getCityList': { who: everybody, fields: { pid: 330000 } },
  'plan/Recommend getInfo': { who: everybody, apart: ['buyer'], fields: { id: plan, type: 'plan' } },

  'plan/Like edit': { who: users, apart: ['buyer'], fields: { plan_id: plan, type: 1 } },
  'plan/Collect edit': { who: users, apart: ['buyer'], fields: { plan_id: plan, type: 1 } },
  'plan/Ing edit': { who: users, apart: ['buyer'], fields: { plan_id: plan, type: 1 } },
  'plan/View addView': { who: everybody, apart: ['buyer'], fields: { plan_id: plan } },
  'plan/View removeLog': { who: users, closed: users, fields: { plan_id: plan } },
  'plan/Pass addPlan': { who: users, closed: [], fields: { plan_id: plan, pass: '246810' } },
  'plan/Edit editData': { who: members, fields: { plan_id: plan } },
  'plan/Edit getNowEdit': { who: members, needs: [edited], fields: { plan_id: plan } },
  'plan/Edit userCanEdit': { who: members, fields: { plan_id: plan } },
  'plan/Cache getInventory': { who: users, closed: users, fields: { plan_id: plan } },
  'plan/Cache editInventory': { who: users, apart: ['buyer'], fields: { plan_id: plan, change: { temp_id: '1', index: 0, name: '伞', isOk: true } } },

  'plan/Order addAppOrder': { who: [], fields: { plan_id: plan } },
  'plan/Order isPaid': { who: ['stranger'], closed: ['stranger'], apart: [], fields: { order_id: order, receipt } },

  'plan/Friend userIsInPlan': { who: members, fields: { plan_id: plan } },
  'plan/Friend getPlanUserList': { who: users, fields: { plan_id: plan } },
  'plan/Friend addFriend': { who: members, fields: { plan_id: plan, add_user_id: friend } },
  'plan/Friend removeUser': { who: author, fields: { plan_id: plan, add_user_id: member } },
  'plan/Friend addShareLog': { who: members, fields: { plan_id: plan, share_group: 'all' } },
  'plan/Friend getShareInfo': { who: everybody, closed: everybody, fields: { id: invitation } },
  'plan/Friend addPlan': { who: users, closed: users, apart: ['buyer'], fields: { id: invitation } },
  'Plan/plan outPlan': { who: ['stranger', 'member'], closed: ['stranger', 'member'], fields: { plan_id: plan } },
  'plan/Gps getUserGpsList': { who: members, needs: [position], fields: { plan_id: plan } },
  'plan/Gps removeUserGps': { who: members, fields: { plan_id: plan } },
  'plan/Gps editUserGps': { who: members, fields: { plan_id: plan, latitude: 30.25, longitude: 120.15 } },

  'plan/Group editData': { who: author, fields: { model: { id: group, name: '我的' } } },
  'plan/Group removeData': { who: author, fields: { id: group } },
  'plan/Group editPlanGroup': { who: author, fields: { plan_id: plan, group_id: group } },
})
