/*
 * Lets signed-in users see the one package on offer, order a car with it and read their own
 * orders. The handlers check the package, turn the city code into a name and leave storage to the
 * functions for car orders.
 */
import type { baocheCalls } from '@contract/calls/baoche'
import type { Handlers } from './handler'
import { listCarOrders, offer, orderCar, readCarOrder } from '../data/journeys/cars'
import { resolveCity } from '../services/gazetteer/cities'
import { ok, refuse, signedIn } from './handler'

/** The id of the one package. */
const PACKAGE = 2
const noPackage = refuse('该套餐已下架')
/**
 * An unknown or absent code gives an empty name instead of a refusal, so an order can go in
 * without a route.
 */
const cityName = (code?: string) => resolveCity(code)?.name ?? ''

export const baocheHandlers: Handlers<typeof baocheCalls> = {
  'baoche/Order getPreOrderInfo': signedIn((_, { id, city_code }) => id === PACKAGE ? ok({ ...offer(), city_name: cityName(city_code) }) : noPackage),
  'baoche/Order subOrder': signedIn(async ({ db, me }, { id, city_code, user_name, user_phone, key }) =>
    id === PACKAGE ? ok(await orderCar(db, me.id, { name: user_name, phone: user_phone, route: cityName(city_code) }, key), '预约已提交') : noPackage),
  'baoche/Order getOrderList': signedIn(async ({ db, me }, { order_status, page }) => ok(await listCarOrders(db, me.id, order_status, page))),
  'baoche/Order getOrderInfo': signedIn(async ({ db, me }, { id }) => {
    // The lookup gets the caller's id along with the order's, and an empty result becomes a
    // refusal.
    const order = await readCarOrder(db, me.id, id)
    return order ? ok(order) : refuse('没有找到该订单')
  }),
}
