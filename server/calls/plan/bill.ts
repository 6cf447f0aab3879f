/*
 * Turns the calls on a plan's bills into reads and writes of the data layer and words the outcome
 * for the user. Guards settle access first: a member gets through, while someone else gets an
 * empty list or a refusal, depending on the call. Reading a single bill is wider, since maySettle
 * also admits people who have left, so that handler narrows the answer itself. Saving returns an
 * id, a word or a list of absent people, and each kind becomes a different reply.
 */
import type { planBillCalls } from '@contract/calls/plan/bill'
import type { Handlers } from '../handler'
import { listBillDays, listBilledItems, listBillGroups, listBills, readBillInfo, readBills, removeBill, setBudget } from '../../data/plans/bills'
import { saveBill } from '../../data/plans/billSave'
import { allowed, isMember, maySettle } from '../../data/plans/rights'
import { isOwnPicture } from '../../services/bucket'
import { onBill, onPlan } from '../guards'
import { ok, overtaken, refuse, signedIn } from '../handler'

const outsider = refuse('您不是该计划的成员')
const gone = refuse('该账单已被删除')

/**
 * The keys are the words that saveBill can answer with, so a new outcome there needs an entry here
 * before refusals[saved] can find its reply.
 */
const refusals = {
  outsider,
  overtaken,
  corrected: refuse('该账单已在别处修改过，请在账单中查看'),
  gone,
  writer: refuse('仅作者可编辑'),
  lack: refuse('请填写分类、金额和时间'),
  item: refuse('该预算已加入账单'),
}

export const planBillHandlers: Handlers<typeof planBillCalls> = {
  'plan/bill/Info getInfo': onPlan(isMember, outsider, async ({ db }, { plan_id }) => ok(await readBillInfo(db, plan_id))),
  'plan/bill/Info getGroupList': onPlan(isMember, ok([]), async ({ db }, { plan_id }) => ok(await listBillGroups(db, plan_id))),
  'plan/bill/Info getDayList': onPlan(isMember, ok([]), async ({ db }, { plan_id }) => ok(await listBillDays(db, plan_id))),
  'plan/bill/Info getItemList': onPlan(isMember, ok([]), async ({ db }, { plan_id }) => ok(await listBilledItems(db, plan_id))),
  'plan/bill/Log getLogList': onPlan(isMember, ok([]), async ({ db }, { plan_id, page, group_name, pay_user_id, day }) =>
    ok(await listBills(db, plan_id, { page, category: group_name, payerId: pay_user_id, day }))),
  'plan/bill/Log getInfo': onBill(maySettle, gone, async ({ db, me }, { id }) => {
    const [bill] = await readBills(db, [id])
    if (!bill)
      return gone
    // Membership is asked afresh for two people: the reader, and further down the bill's writer.
    const isHere = (userId?: number) => allowed(db, bill.plan_id, isMember(userId))
    // Whoever has left reads what he has a part in.
    if (!await isHere(me?.id))
      return [bill.pay_user_info, ...bill.aa_user_list].some(person => person.id === me?.id) ? ok({ ...bill, may_edit: 0 }) : gone
    // The writer may edit his own bill. Once he is no longer a member, the remaining members may
    // edit it too, so it doesn't stay frozen.
    return ok({ ...bill, may_edit: bill.user_id === me?.id || !await isHere(bill.user_id) ? 1 : 0 })
  }),

  'plan/bill/Log editData': signedIn(async ({ db, me, settings }, { model, from, key }) => {
    // An entry with a positive id is checked for membership here. A new one, sent with id -1, goes
    // on to saveBill.
    if (model.id > 0 && !await allowed(db, model.plan_id, isMember(me.id)))
      return outsider
    if (model.images?.some(image => !isOwnPicture(settings, image)))
      return refuse('请重新上传图片')
    const saved = await saveBill(db, me.id, model, key, from)
    // An object means that payer or sharers were not accepted. Its names are put in the message;
    // with an empty list the general wording is used.
    if (typeof saved === 'object')
      return refuse(saved.absent.length ? `${saved.absent.join('、')}不在计划中，请确认付款人和AA人员` : '付款人和AA人员须为计划成员')
    return typeof saved === 'number' ? ok(saved, '保存成功') : refusals[saved]
  }),
  'plan/bill/Log removeLog': signedIn(onBill(maySettle, gone, onBill(isMember, outsider, async ({ db, me }, { id }) =>
    await removeBill(db, me.id, id) ? ok(true, '删除成功') : refuse('只有记账人、付款人和计划作者可以删除')))),

  'plan/bill/Config setBudgetPrice': signedIn(onPlan(isMember, outsider, async ({ db }, { plan_id, price }) => {
    await setBudget(db, plan_id, price)
    return ok(true, '预算已保存')
  })),
}
