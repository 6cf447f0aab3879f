/*
 * States who may make the calls about a plan's bills, transfers and categories. The things made
 * here hang on the shared plan or on the author, and testRights gets them uncalled, as field
 * values or under needs. A row lists under needs what its call should find but its fields don't
 * name.
 */
import { addCategory } from '../../data/plans/billCategories'
import { bills, transfers } from '../../data/schema/bill'
import { author, members, testRights } from '../../testing/rights/frame'
import { authorId, friend, plan, thing } from '../../testing/rights/things'

/** The author's, which he shares with a friend who has left. */
const expense = thing(async (db, { author, friend }) => {
  // The friend is among the sharers though he isn't in the list of members, so the bill has
  // somebody outside the plan to settle with.
  const [bill] = await db.insert(bills).values({
    ...{ planId: await plan(), userId: author, payerId: author, icon: 'cup', category: '美食', price: 30, paidAt: new Date() },
    ...{ isShared: true, sharers: [author, friend], itemTempId: '1', itemPosition: 0, itemName: '粥' },
  }).returning()
  // One row was inserted, so returning gives exactly one back.
  return bill!.id
})
/** From that friend to the author. */
const transfer = thing(async (db, { author, friend }) => {
  // The author is the receiver, and the rows that change or remove the transfer list him alone.
  const [given] = await db.insert(transfers).values({ planId: await plan(), userId: friend, payerId: friend, receiverId: author, price: 10 }).returning()
  return given!.id
})
/**
 * Belongs to the author himself and needs no plan.
 */
const category = thing(async (db, { author }) => (await addCategory(db, author, { icon: 'vuesax-linear-pet', name: '猫' }))!)

/**
 * A new bill for 'plan/bill/Log editData', sent with id -1 instead of the id of a stored one.
 */
const written = { id: -1, plan_id: plan, price: 9, pay_time: 1_790_000_000, group_icon: 'vuesax-linear-bed', group_name: '住宿' }

testRights({
  'plan/bill/Info getInfo': { who: members, fields: { plan_id: plan } },
  'plan/bill/Info getGroupList': { who: members, needs: [expense], fields: { plan_id: plan } },
  'plan/bill/Info getDayList': { who: members, needs: [expense], fields: { plan_id: plan } },
  'plan/bill/Info getItemList': { who: members, needs: [expense], fields: { plan_id: plan } },
  'plan/bill/Log getLogList': { who: members, needs: [expense], fields: { plan_id: plan } },
  'plan/bill/Log getInfo': { who: members, fields: { id: expense } },
  'plan/bill/Log editData': { who: members, fields: { model: written } },
  'plan/bill/Log removeLog': { who: author, fields: { id: expense } },
  'plan/bill/Config setBudgetPrice': { who: members, fields: { plan_id: plan, price: 500 } },
  'plan/bill/Ainfo getPlanAAInfo': { who: members, fields: { plan_id: plan } },
  'plan/bill/Ainfo getAboutMyList': { who: members, fields: { plan_id: plan } },
  'plan/bill/Ainfo getAAGetList': { who: author, needs: [expense], fields: { plan_id: plan, aa_user_id: friend } },
  'plan/bill/Ainfo getAAPayList': { who: author, needs: [expense], fields: { plan_id: plan, aa_user_id: authorId } },
  'plan/bill/Transfer getLog': { who: members, needs: [transfer], fields: { plan_id: plan, mode: 'all' } },
  'plan/bill/Transfer addLog': { who: ['member'], fields: { plan_id: plan, mode: 0, to_user_id: authorId, price: 5 } },
  'plan/bill/Transfer changeStatus': { who: author, fields: { id: transfer, status: 1 } },
  'plan/bill/Transfer removeLog': { who: author, fields: { id: transfer } },
  'plan/bill/Temp removeTemp': { who: author, fields: { id: category } },
})
