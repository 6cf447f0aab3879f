import type { Database } from '../database'
import { and, eq, inArray, notInArray } from 'drizzle-orm'
import { carOrders } from '../schema/journey'
import { withdrawals } from '../schema/ledger'
import { afterSales, shopOrders } from '../schema/shop'
import { users } from '../schema/user'
import { openAfterSales } from '../shop/moves'

/** What a user has to bring to an end before he can close his account, in words for him; empty when there is nothing. */
export async function openMatter(db: Database, userId: number): Promise<string> {
  const [user] = await db.select({ money: users.money }).from(users).where(eq(users.id, userId))
  if (Number(user?.money) > 0)
    return '账户还有余额，请先提现'
  if (await db.$count(shopOrders, and(eq(shopOrders.userId, userId), notInArray(shopOrders.state, ['cancelled', 'expired', 'done', 'refunded']))))
    return '还有未完成的订单，请先处理完毕'
  if (await db.$count(afterSales, and(eq(afterSales.userId, userId), inArray(afterSales.state, [...openAfterSales]))))
    return '还有处理中的售后，请等待完成'
  if (await db.$count(withdrawals, and(eq(withdrawals.userId, userId), eq(withdrawals.state, 'waiting'))))
    return '还有处理中的提现，请等待到账'
  if (await db.$count(carOrders, and(eq(carOrders.userId, userId), inArray(carOrders.state, [1, 2, 3]))))
    return '还有未完成的包车订单，请先处理完毕'
  return ''
}
