import type { planBillCalls } from '@contract/calls/plan/bill'
import type { Handlers } from '../handler'
import { listBillGroups, listBills, readBillInfo, setBudget } from '../../data/plans/bills'
import { isMember } from '../../data/plans/rights'
import { onPlan } from '../guards'
import { ok, refuse, signedIn } from '../handler'

const outsider = refuse('您不是该计划的成员')

export const planBillHandlers: Handlers<typeof planBillCalls> = {
  'plan/bill/Info getInfo': onPlan(isMember, outsider, async ({ db }, { plan_id }) => ok(await readBillInfo(db, plan_id))),
  'plan/bill/Info getGroupList': onPlan(isMember, ok([]), async ({ db }, { plan_id }) => ok(await listBillGroups(db, plan_id))),
  'plan/bill/Log getLogList': onPlan(isMember, ok([]), async ({ db }, { plan_id, page, group_name, pay_user_id }) =>
    ok(await listBills(db, plan_id, { page, category: group_name, payerId: pay_user_id }))),
  'plan/bill/Config setBudgetPrice': signedIn(onPlan(isMember, outsider, async ({ db }, { plan_id, price }) => {
    await setBudget(db, plan_id, price)
    return ok(true, '预算已保存')
  })),
}
