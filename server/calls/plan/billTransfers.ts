/*
 * Handles the settling of debts between two people of a plan: sums, open relations, the bills
 * behind them and the transfers that pay them off. The guards use maySettle and not membership, so
 * that someone who has left can still clear his affairs, and the handlers then limit what he sees
 * to his own. A transfer is written with addLog, then answered by its receiver or removed; the
 * data functions get the caller's id and decide whether he may do that.
 */
import type { planBillTransferCalls } from '@contract/calls/plan/billTransfers'
import type { Handlers } from '../handler'
import { listBills } from '../../data/plans/bills'
import { sumRelations } from '../../data/plans/billSettlement'
import { addTransfer, answerTransfer, listRelations, listTransfers, readRelations, removeTransfer } from '../../data/plans/billTransfers'
import { allowed, isMember, maySettle } from '../../data/plans/rights'
import { isOwnPicture } from '../../services/bucket'
import { onPlan, onTransfer } from '../guards'
import { noMore, ok, refuse, signedIn } from '../handler'

const outsider = refuse('您不是该计划的成员')
const gone = refuse('该转账记录已被删除')

export const planBillTransferHandlers: Handlers<typeof planBillTransferCalls> = {
  'plan/bill/Ainfo getPlanAAInfo': signedIn(onPlan(maySettle, outsider, async ({ db, me }, { plan_id }) =>
    ok(sumRelations([...(await readRelations(db, plan_id, me.id)).values()])))),
  'plan/bill/Ainfo getAboutMyList': signedIn(onPlan(maySettle, ok([]), async ({ db, me }, { plan_id }) => ok(await listRelations(db, plan_id, me.id)))),
  'plan/bill/Ainfo getAAGetList': signedIn(onPlan(maySettle, ok([]), async ({ db, me }, { plan_id, aa_user_id, page }) =>
    ok(await listBills(db, plan_id, { page, payerId: me.id, sharerId: aa_user_id })))),
  'plan/bill/Ainfo getAAPayList': signedIn(onPlan(maySettle, ok([]), async ({ db, me }, { plan_id, aa_user_id, page }) =>
    ok(await listBills(db, plan_id, { page, payerId: aa_user_id, sharerId: me.id })))),

  'plan/bill/Transfer getLog': signedIn(onPlan(maySettle, ok([]), async ({ db, me }, { plan_id, mode, page, log_user_id }) => {
    // An id of 0 means that no partner was chosen.
    const withId = log_user_id || undefined
    // Everybody's transfers are shown only to a member who asks for 'all' without naming a
    // partner. In the other cases the list is limited to the caller's own.
    const isOwn = mode !== 'all' || withId !== undefined || !await allowed(db, plan_id, isMember(me.id))
    // Mode 0 keeps what he paid, mode 1 what he received, and 'all' both. Leaving of undefined
    // lifts the limit to his own.
    return ok(await listTransfers(db, plan_id, me.id, { page, withId, of: isOwn ? { userId: me.id, received: mode !== 0, paid: mode !== 1 } : undefined }))
  })),
  'plan/bill/Transfer addLog': signedIn(onPlan(maySettle, outsider, async ({ db, me, settings }, { plan_id, mode, to_user_id, key, same, ...transfer }) => {
    if (transfer.images?.some(image => !isOwnPicture(settings, image)))
      return refuse('请重新上传图片')
    // Whoever left stands among them while something is open or was settled.
    const partners = await listRelations(db, plan_id, me.id)
    if (!partners.some(({ user_id }) => user_id === to_user_id))
      return refuse('请选择计划成员')
    // In mode 1 the caller is the receiver, otherwise the payer. Swapping the two would turn the
    // debt round.
    const [payerId, receiverId] = mode === 1 ? [to_user_id, me.id] : [me.id, to_user_id]
    const id = await addTransfer(db, plan_id, me.id, { payerId, receiverId, ...transfer }, { key, same })
    // An object is a question and not a failure: the other side has a like transfer. The client
    // can send the call again with same set to this id, or to 0 for a separate one.
    if (typeof id === 'object')
      return { code: 6, msg: '对方已经记录过这笔转账', data: id.alike }
    return id ? ok(id, '记录成功') : noMore('之前那笔转账已被处理或删除。如需另记一笔，请再点“记录”')
  })),
  'plan/bill/Transfer changeStatus': signedIn(onTransfer(maySettle, gone, async ({ db, me }, { id, status }) =>
    await answerTransfer(db, me.id, id, status) ? ok(true, status === 1 ? '已确认收款' : '已标记为未收到') : refuse('只有收款人可以确认，且只能确认一次'))),
  'plan/bill/Transfer removeLog': signedIn(onTransfer(maySettle, gone, async ({ db, me }, { id }) =>
    await removeTransfer(db, me.id, id) ? ok(true, '删除成功') : refuse('已确认的转账不能删除，其他只有付款人、收款人和计划作者可以删除'))),
}
