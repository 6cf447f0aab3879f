/*
 * Takes orders for the one car package, shows them to their user and moves them on. What `offer`
 * says at the time of ordering is copied into the row, so a later price or car leaves existing
 * orders as they are. `listCarOrders` and `readCarOrder` are bound to a user's id; `openCarOrders`
 * and `changeCarOrder` reach the orders of every user, so their callers have to decide who may use
 * them.
 */
import type { CarOffer, CarOrder } from '@contract/calls/baoche'
import type { Database } from '../database'
import { and, desc, eq, lt } from 'drizzle-orm'
import { once } from '../once'
import { tell } from '../people/notices'
import { carOrders } from '../schema/journey'
import { dateText, minuteText } from '../timeText'

const PAGE = 15
const DAY = 86_400_000

/** The one package that is on offer: the car comes in a week. */
export const offer = (now = Date.now()): CarOffer => ({ appointment_day: dateText(now + 7 * DAY), goods_name: '商务七座', goods_price: 800, all_price: 1000, price: 300 })

/** Its route begins with the city in which it is wanted. */
export function orderCar(db: Database, userId: number, wish: Pick<typeof carOrders.$inferInsert, 'name' | 'phone' | 'route'>, key?: string): Promise<number> {
  // The first function stores a new order. The second gets the id of one that is there already and
  // renews only name and phone, so day and prices stay as first agreed.
  return once(db, { userId, kind: 'car', key, content: wish }, async (tx) => {
    const { appointment_day: day, goods_name: car, goods_price: carPrice, all_price: total, price: deposit } = offer()
    // Day, car and prices come after the spread, so they win over anything of the same name in the
    // wish.
    const [added] = await tx.insert(carOrders).values({ ...wish, userId, day, car, carPrice, total, deposit }).returning({ id: carOrders.id })
    return added!.id
  }, async (tx, id) => {
    // The whole way may be settled by now, in the same city.
    const { name, phone } = wish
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
  // `and` leaves out undefined, so "all" filters by the user alone.
  const where = and(eq(carOrders.userId, userId), state === 'all' ? undefined : eq(carOrders.state, state))
  // Pages count from 1: page 2 skips 15 orders and shows the next 15, the newest id first.
  return (await db.select().from(carOrders).where(where).orderBy(desc(carOrders.id)).limit(PAGE).offset((page - 1) * PAGE)).map(toOrder)
}

export async function readCarOrder(db: Database, userId: number, id: number): Promise<CarOrder | undefined> {
  // Somebody else's order looks just like one that doesn't exist: both give undefined.
  const [order] = await db.select().from(carOrders).where(and(eq(carOrders.id, id), eq(carOrders.userId, userId)))
  return order && toOrder(order)
}

/**
 * Open means a state below 4. The oldest come first, and no limit cuts the list.
 */
export const openCarOrders = (db: Database) => db.select().from(carOrders).where(lt(carOrders.state, 4)).orderBy(carOrders.id)

/** Changes how far it is, and tells its user. */
export function changeCarOrder(db: Database, id: number, change: Partial<Pick<typeof carOrders.$inferInsert, 'state' | 'driver' | 'route'>>): Promise<boolean> {
  return db.transaction(async (tx) => {
    const [order] = await tx.update(carOrders).set(change).where(eq(carOrders.id, id)).returning()
    // The note is the first of driver, route and day that is given: a change of `state` and
    // `route` quotes the route, a change of `state` alone the day of the order. The notice is
    // written in the same transaction as the change.
    if (order)
      await tell(tx, { to: order.userId, group: 'other', title: '您的包车订单有新进展', note: change.driver ?? change.route ?? order.day, path: `/pages/journey/travel/details?id=${id}` })
    return order !== undefined
  })
}
