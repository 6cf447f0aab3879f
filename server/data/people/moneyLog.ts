import type { WalletLog } from '@contract/calls/money'
import type { MoneyRow } from '@contract/calls/user/money'
import type { Database } from '../database'
import { and, desc, eq, gt, gte, lt, sql } from 'drizzle-orm'
import { moneyLog } from '../schema/ledger'
import { users } from '../schema/user'
import { minuteText } from '../timeText'

const PAGE = 15

const inYuan = (cents: number) => cents / 100

/** The face beside a change is that of the other side, or one's own. */
function rowsOf(db: Database) {
  return db.select({ row: moneyLog, avatar: users.avatar })
    .from(moneyLog)
    .innerJoin(users, eq(users.id, sql`coalesce(${moneyLog.otherUserId}, ${moneyLog.userId})`))
    .orderBy(desc(moneyLog.at), desc(moneyLog.id))
    .limit(PAGE)
}

export async function listMoney(db: Database, userId: number, page = 1): Promise<MoneyRow[]> {
  const rows = await rowsOf(db).where(eq(moneyLog.userId, userId)).offset((page - 1) * PAGE)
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
  const direction = { all: undefined, add: gt(moneyLog.cents, 0), reduce: lt(moneyLog.cents, 0) }[status]
  const where = and(eq(moneyLog.userId, userId), gte(moneyLog.at, from), lt(moneyLog.at, until), direction)
  const [rows, [sums]] = await Promise.all([
    rowsOf(db).where(where).offset((page - 1) * PAGE),
    db.select({
      count: sql<number>`count(*)::int`,
      income: sql<number>`coalesce(sum(${moneyLog.cents}) filter (where ${moneyLog.cents} > 0), 0)::float`,
      expend: sql<number>`coalesce(sum(${moneyLog.cents}) filter (where ${moneyLog.cents} < 0), 0)::float`,
    }).from(moneyLog).where(where),
  ])
  return {
    wallet_logs: {
      data: rows.map(({ row: { id, reason, detail, at, cents }, avatar }) => ({ id, avatar, type_name: reason, title: detail, wallet: inYuan(cents), createtime: Math.floor(at.getTime() / 1000) })),
      last_page: Math.max(1, Math.ceil(sums!.count / PAGE)),
    },
    income: inYuan(sums!.income),
    expend: inYuan(sums!.expend),
  }
}
