/*
 * Takes money out of a user's balance for a payout and later settles it as paid or refused. Asking
 * moves the money at once and stores a row beside it in one transaction; a refusal moves the same
 * cents back. Only a row in the state `waiting` can be settled.
 */
import type { Withdrawal } from '@contract/calls/user/money'
import type { Database } from '../database'
import { and, asc, desc, eq } from 'drizzle-orm'
import { once } from '../once'
import { withdrawals } from '../schema/ledger'
import { users } from '../schema/user'
import { moveMoney, toCents } from './money'
import { tell } from './notices'

const PAGE = 15
/**
 * In cents. Less is allowed only when it empties the balance.
 */
const LEAST = 100

const ways = { wechat: '微信', alipay: '支付宝', bank: '银行卡' }
const states = { waiting: '处理中', paid: '已到账', refused: '已退回' }

type Wish = Pick<typeof withdrawals.$inferInsert, 'cents' | 'way' | 'account' | 'holder'>

/** How it went: "before" is an earlier sending, whose money is on its way and can't be changed. */
type Outcome = 'done' | 'before' | 'little' | 'lacking'

export async function withdraw(db: Database, userId: number, wish: Wish, key?: string): Promise<{ id?: number, outcome: Outcome }> {
  // The callbacks below set this on their way, so it may be read only after `once` has finished.
  let outcome: Outcome = 'done'
  const id = await once(db, { userId, kind: 'withdrawal', key, content: wish }, async (tx) => {
    const [user] = await tx.select({ money: users.money }).from(users).where(eq(users.id, userId))
    // With 0.60 left, 60 cents may go; with 2.50 left, 60 cents are too little.
    if (wish.cents < LEAST && toCents(user?.money ?? 0) !== wish.cents)
      return void (outcome = 'little')
    if (!await moveMoney(tx, userId, { cents: -wish.cents, reason: '提现', detail: ways[wish.way] }))
      return void (outcome = 'lacking')
    // The row is written in the transaction that took the money, so neither stays without the
    // other.
    const [added] = await tx.insert(withdrawals).values({ userId, ...wish }).returning({ id: withdrawals.id })
    return added!.id
  }, async (_, first) => {
    // Here the key was used before: the id of the first withdrawal is given back and no money
    // moves again.
    outcome = 'before'
    return first
  })
  return { id, outcome }
}

export async function listWithdrawals(db: Database, userId: number, page = 1): Promise<Withdrawal[]> {
  const rows = await db.select().from(withdrawals).where(eq(withdrawals.userId, userId)).orderBy(desc(withdrawals.id)).limit(PAGE).offset((page - 1) * PAGE)
  // Cents become whole units, 1250 giving 12.5, and id 42 reads TX00000042. Of the account only
  // the last four characters are shown, and the time is in whole seconds.
  return rows.map(({ id, way, cents, state, account, holder, at }) => ({
    id,
    apply_type_text: ways[way],
    money: cents / 100,
    status: state,
    status_text: states[state],
    apply_info: `${holder} ****${account.slice(-4)}`,
    apply_sn: `TX${String(id).padStart(8, '0')}`,
    charge_money: 0,
    createtime: Math.floor(at.getTime() / 1000),
  }))
}

/** What the people behind the app have to pay out, the oldest first. */
export const waitingWithdrawals = (db: Database) => db.select().from(withdrawals).where(eq(withdrawals.state, 'waiting')).orderBy(asc(withdrawals.id))

/** Paid out, or refused, which brings the money back and tells its owner why. False where nothing waits. */
export function settleWithdrawal(db: Database, id: number, state: 'paid' | 'refused', reason = ''): Promise<boolean> {
  return db.transaction(async (tx) => {
    // The condition on the state makes this happen once: of two settlings at the same time, the
    // later one finds nothing waiting, gets no row and gives no money back.
    const [settled] = await tx.update(withdrawals).set({ state }).where(and(eq(withdrawals.id, id), eq(withdrawals.state, 'waiting'))).returning()
    if (settled && state === 'refused') {
      // Refund, notice and new state stand or fall together.
      await moveMoney(tx, settled.userId, { cents: settled.cents, reason: '提现退回', detail: ways[settled.way] })
      await tell(tx, { to: settled.userId, group: 'other', title: '提现未成功，钱已退回余额', note: reason, path: '/pages/user/wallet/index' })
    }
    return Boolean(settled)
  })
}
