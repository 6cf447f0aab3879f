/*
 * Reads the log of balance changes for two views: a plain list, and a wallet that can be narrowed
 * by time and direction and has sums. Both take their rows from listChanges, which sets the order
 * and the page size. Amounts are stored in cents and leave here in yuan.
 */
import type { WalletLog } from '@contract/calls/money'
import type { MoneyRow } from '@contract/calls/user/money'
import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import { and, eq, gt, gte, lt, sql } from 'drizzle-orm'
import { idsOf, inOrder, isOneOf } from '../lists'
import { moneyLog } from '../schema/ledger'
import { users } from '../schema/user'
import { minuteText } from '../timeText'

const PAGE = 15

/**
 * The sign stays: -700 becomes -7.
 */
const inYuan = (cents: number) => cents / 100

/** One page, the latest first. The face beside a change is that of the other side, or one's own. */
async function listChanges(db: Database, where: SQL | undefined, page: number) {
  // The ids of the page are picked first and the joined rows read after. That second query has no
  // order of its own, so inOrder restores the one of the ids.
  const ids = await idsOf(db, moneyLog.id, { where, order: [moneyLog.at], page, size: PAGE })
  const rows = await db.select({ row: moneyLog, avatar: users.avatar })
    .from(moneyLog)
    .innerJoin(users, eq(users.id, sql`coalesce(${moneyLog.otherUserId}, ${moneyLog.userId})`))
    .where(isOneOf(moneyLog.id, ids))
  return inOrder(ids, rows, ({ row }) => row.id)
}

export async function listMoney(db: Database, userId: number, page = 1): Promise<MoneyRow[]> {
  const rows = await listChanges(db, eq(moneyLog.userId, userId), page)
  // A change without a detail shows its reason alone, with no hyphen after it.
  return rows.map(({ row: { id, reason, detail, at, cents }, avatar }) => ({ id, oper: { avatar }, memo: [reason, detail].filter(Boolean).join('-'), timeStr: minuteText(at), wallet: inYuan(cents) }))
}

interface Choice {
  status: 'all' | 'add' | 'reduce'
  /** The first moment, and the first one after the last day. */
  from: Date
  until: Date
  page?: number
}

export async function readWallet(db: Database, userId: number, { status, from, until, page = 1 }: Choice): Promise<WalletLog> {
  // and() skips undefined, so "all" adds no condition.
  const direction = { all: undefined, add: gt(moneyLog.cents, 0), reduce: lt(moneyLog.cents, 0) }[status]
  const where = and(eq(moneyLog.userId, userId), gte(moneyLog.at, from), lt(moneyLog.at, until), direction)
  // The sums cover the whole choice and not just the page. They share its condition, so with "add"
  // expend is 0.
  const [rows, [sums]] = await Promise.all([
    listChanges(db, where, page),
    db.select({
      count: sql<number>`count(*)::int`,
      income: sql<number>`coalesce(sum(${moneyLog.cents}) filter (where ${moneyLog.cents} > 0), 0)::float`,
      expend: sql<number>`coalesce(sum(${moneyLog.cents}) filter (where ${moneyLog.cents} < 0), 0)::float`,
    }).from(moneyLog).where(where),
  ])
  // 31 changes make 3 pages, and none still makes 1. expend is 0 or negative, as the cents are.
  return {
    wallet_logs: {
      data: rows.map(({ row: { id, reason, detail, at, cents }, avatar }) => ({ id, avatar, type_name: reason, title: detail, wallet: inYuan(cents), createtime: Math.floor(at.getTime() / 1000) })),
      last_page: Math.max(1, Math.ceil(sums!.count / PAGE)),
    },
    income: inYuan(sums!.income),
    expend: inYuan(sums!.expend),
  }
}
