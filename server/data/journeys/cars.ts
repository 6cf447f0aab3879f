import type { CarOffer, CarOrder } from '@contract/calls/baoche'
import type { Database } from '../database'
import { and, desc, eq, lt } from 'drizzle-orm'
import { once } from '../once'
import { carOrders } from '../schema/journey'
import { dateText, minuteText } from '../timeText'

const PAGE = 15
const DAY = 86_400_000

/** The one package that is on offer: the car comes in a week. */
export const offer = (now = Date.now()): CarOffer => ({ appointment_day: dateText(now + 7 * DAY), goods_name: '商务七座', goods_price: 800, all_price: 1000, price: 300 })

export function orderCar(db: Database, userId: number, name: string, phone: string, key?: string): Promise<number> {
  return once(db, { userId, kind: 'car', key, content: [name, phone] }, async (tx) => {
    const { appointment_day: day, goods_name: car, goods_price: carPrice, all_price: total, price: deposit } = offer()
    const [added] = await tx.insert(carOrders).values({ userId, name, phone, day, car, carPrice, total, deposit }).returning({ id: carOrders.id })
    return added!.id
  }, async (tx, id) => {
    await tx.update(carOrders).set({ name, phone }).where(eq(carOrders.id, id))
    return id
  })
}

function toOrder(order: typeof carOrders.$inferSelect): CarOrder {
  return {
    id: order.id,
    status: order.state,
    appointment_day: order.day,
    goods_name: order.car,
    goods_price: order.carPrice,
    all_price: order.total,
    price: order.deposit,
    timeStr: minuteText(order.at),
    user_name: order.name,
    user_phone: order.phone,
    work_name: order.driver,
    route: order.route,
  }
}

export async function listCarOrders(db: Database, userId: number, state: CarOrder['status'] | 'all', page = 1): Promise<CarOrder[]> {
  const where = and(eq(carOrders.userId, userId), state === 'all' ? undefined : eq(carOrders.state, state))
  return (await db.select().from(carOrders).where(where).orderBy(desc(carOrders.id)).limit(PAGE).offset((page - 1) * PAGE)).map(toOrder)
}

export async function readCarOrder(db: Database, userId: number, id: number): Promise<CarOrder | undefined> {
  const [order] = await db.select().from(carOrders).where(and(eq(carOrders.id, id), eq(carOrders.userId, userId)))
  return order && toOrder(order)
}

export const openCarOrders = (db: Database) => db.select().from(carOrders).where(lt(carOrders.state, 4)).orderBy(carOrders.id)

export async function changeCarOrder(db: Database, id: number, change: Partial<Pick<typeof carOrders.$inferInsert, 'state' | 'driver' | 'route'>>): Promise<boolean> {
  return (await db.update(carOrders).set(change).where(eq(carOrders.id, id)).returning({ id: carOrders.id })).length > 0
}
