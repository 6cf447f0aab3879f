import type { BillModel } from '@contract/calls/plan/bill'
import type { Database } from '../database'
import type { Sent } from '../overtaken'
import { and, eq, inArray, sql } from 'drizzle-orm'
import { tellPlanChat } from '../chat/write'
import { hold } from '../lock'
import { isOvertaken } from '../overtaken'
import { bills } from '../schema/bill'
import { planMembers, plans } from '../schema/plan'
import { users } from '../schema/user'
import { readBills } from './bills'
import { changeBook } from './billTransfers'
import { enterOnce } from './enterOnce'
import { listLeavers } from './members'
import { toAddress } from './tripPlace'

/** Why an expense can't be stored: "overtaken" where the same was changed elsewhere since, "corrected" for a new one that stands there already, "outsider" for one of somebody who isn't in the plan; `absent` are the names of those in it who aren't in the plan. */
type BillRefusal = 'gone' | 'overtaken' | 'corrected' | 'outsider' | 'writer' | 'lack' | 'item' | { absent: string[] }

function toColumns({ pay_time, ...model }: Omit<BillModel, 'plan_id'>) {
  return {
    icon: model.group_icon,
    category: model.group_name,
    note: model.note,
    price: model.price,
    images: model.images,
    paidAt: pay_time === undefined ? undefined : new Date(pay_time * 1000),
    ...toAddress(model),
  }
}

async function isLate(tx: Database, me: number, { id, ...model }: Omit<BillModel, 'plan_id'>, sent: Sent<BillModel>): Promise<boolean> {
  const [stored] = await readBills(tx, [id])
  const known = stored && { ...stored, pay_user_id: stored.pay_user_info.id, aa_user_ids: stored.aa_user_list.map(({ id }) => id) }
  return !!known && await isOvertaken<Partial<BillModel>>(tx, me, sent, model.need_aa === 0 ? { ...model, aa_user_ids: [] } : model, known)
}

/**
 * Stores an expense and answers its id. Whoever wrote it may change it, and any member once that one has left; what isn't sent stays.
 * Payer and participants are members, or have left: then it is stored only when its writer knows that.
 */
export function saveBill(db: Database, me: number, model: BillModel, key?: string, from?: Partial<BillModel>): Promise<number | BillRefusal> {
  if (model.id > 0)
    return db.transaction(tx => store(tx, me, model, { from, key }))
  return enterOnce<BillRefusal>(db, { userId: me, kind: 'bill', key, content: model, table: bills, words: sql`${bills}::text` }, (tx, id = -1) => store(tx, me, { ...model, id }))
}

async function store(tx: Database, me: number, { plan_id: planId, item, ...model }: BillModel, sent: Sent<BillModel> = {}): Promise<number | BillRefusal> {
  // Nobody leaves before it is stored.
  await hold(tx, plans, planId)
  const members = (await tx.select({ id: planMembers.userId }).from(planMembers).where(eq(planMembers.planId, planId))).map(({ id }) => id)
  const [stored] = model.id > 0 ? await tx.select().from(bills).where(and(eq(bills.planId, planId), eq(bills.id, model.id))) : []
  if (model.id > 0 && !stored)
    return 'gone'
  if (stored && stored.userId !== me && members.includes(stored.userId))
    return 'writer'
  if (stored && await isLate(tx, me, model, sent))
    return 'overtaken'

  const isShared = model.need_aa === undefined ? stored?.isShared ?? false : model.need_aa === 1
  const named = model.need_aa === undefined ? stored?.sharers : model.aa_user_ids
  const sharers = isShared ? [...new Set(named ?? members)].sort((a, b) => a - b) : []
  const payerId = model.pay_user_id ?? stored?.payerId ?? me
  const known = [...members, ...stored ? [stored.payerId, ...stored.sharers] : []]
  const others = [payerId, ...sharers].filter(person => !known.includes(person))
  const brought = toColumns(model)
  const mayStay = others.length && model.with_absent ? (await listLeavers(tx, planId)).map(person => person.user_id) : []
  const absent = others.filter(person => !mayStay.includes(person))
  if (absent.length)
    return { absent: (await tx.select({ name: users.nickname }).from(users).where(inArray(users.id, absent)).orderBy(users.id)).map(({ name }) => name) }

  const columns = { ...brought, payerId, sharers, isShared }
  if (stored) {
    await changeBook(tx, planId, () => tx.update(bills).set(columns).where(eq(bills.id, stored.id)))
    return stored.id
  }
  const { icon, category, price, paidAt } = columns
  if (!icon || !category || !price || !paidAt)
    return 'lack'
  const origin = item && { itemTempId: item.temp_id, itemPosition: item.index, itemName: item.name }
  const row = { ...columns, icon, category, price, paidAt, ...origin, planId, userId: me }
  const [added] = await changeBook(tx, planId, () => tx.insert(bills).values(row).onConflictDoNothing().returning({ id: bills.id }))
  if (!added)
    return 'item'
  await tellPlanChat(tx, me, planId, 'bill', added.id)
  return added.id
}
