/*
 * Checks the shop's pure rules without a database: which buttons a buyer gets, what state an order
 * takes from its lines, what a bill comes to, and that refunds add up. Most cases sit right at a
 * limit, such as the return time or a coupon's minimum, so a changed constant or comparison shows
 * up here.
 */
import type { DeliveryType } from '@contract/records/shop'
import type { AfterSaleState, LineState, OrderState } from './moves'
import { describe, expect, it } from 'vitest'
import { lineButtons, orderButtons, stateOfPaid } from './moves'
import { couponKinds, reckon, refundOf, sumOf } from './prices'

const DAY = 86_400_000
/**
 * Only a done line gets a receipt date, so the number of days has no effect in the other states.
 * The default of 1 day lies within the return time.
 */
const lineOf = (state: LineState, afterSale?: AfterSaleState, received = 1) => ({ state, receivedAt: state === 'done' ? new Date(Date.now() - received * DAY) : null, afterSale: afterSale && { state: afterSale } })

describe('what a buyer can do', () => {
  it.each<[OrderState, DeliveryType, LineState[], string]>([
    ['unpaid', 'express', ['toShip'], 'cancel pay'],
    ['cancelled', 'express', ['toShip'], 'delete'],
    ['expired', 'express', ['toShip'], 'delete'],
    ['toShip', 'express', ['toShip'], ''],
    ['toShip', 'express', ['toShip', 'toReceive'], 'express'],
    ['toReceive', 'selfetch', ['toReceive'], 'express'],
    ['done', 'autosend', ['done'], 'delete express'],
    ['refunded', 'express', ['refunded'], 'delete'],
  ])('with an order that is %s by %s: %j', (state, delivery, lines, buttons) => {
    // Joined into one text, so the order of the buttons is tested along with their presence.
    expect(orderButtons({ state, delivery, lines: lines.map(line => lineOf(line)) }).join(' ')).toBe(buttons)
  })

  it('not take an order out of his lists while something of it is open', () => {
    expect(orderButtons({ state: 'done', delivery: 'express', lines: [lineOf('done', 'applied')] })).toEqual(['express'])
  })

  // Days 6 and 8 lie on either side of the 7 in which goods can be returned. A pickup line has no
  // "get", as the merchant hands it over.
  it.each<[LineState, AfterSaleState | undefined, number, DeliveryType, string]>([
    ['toShip', undefined, 0, 'express', 'aftersale'],
    ['toShip', 'applied', 0, 'express', 'aftersale_info'],
    ['toReceive', undefined, 0, 'express', 'aftersale get'],
    ['toReceive', 'refused', 0, 'express', 'aftersale_info re_aftersale get'],
    ['toReceive', undefined, 0, 'selfetch', 'aftersale'],
    ['done', undefined, 6, 'express', 'aftersale buy_again'],
    ['done', undefined, 8, 'express', 'buy_again'],
    ['refunded', 'refunded', 0, 'express', 'aftersale_info buy_again'],
  ])('with a line that is %s, after-sale %s, received %i days ago, by %s', (state, afterSale, days, delivery, buttons) => {
    expect(lineButtons(delivery, lineOf(state, afterSale, days)).join(' ')).toBe(buttons)
  })
})

// The least advanced line decides wherever it stands in the list, and refunded ones count only
// when nothing else is left.
it.each<[LineState[], LineState]>([
  [['done', 'toShip', 'toReceive'], 'toShip'],
  [['refunded', 'toReceive', 'done'], 'toReceive'],
  [['refunded', 'refunded'], 'refunded'],
])('an order of lines that are %j is %s', (states, state) => {
  expect(stateOfPaid(states.map(state => ({ state })))).toBe(state)
})

// 1999 misses the coupon's minimum by a cent, while 2000 reaches it: 2000 - 500 + 800 = 2300. From
// 9900 on the postage is waived.
it.each([
  [1999, 'express', couponKinds.five, { discount: 0, postage: 800, total: 2799 }],
  [2000, 'express', couponKinds.five, { discount: 500, postage: 800, total: 2300 }],
  [9899, 'store', undefined, { discount: 0, postage: 800, total: 10699 }],
  [9900, 'express', couponKinds.ten, { discount: 1000, postage: 0, total: 8900 }],
  [2000, 'selfetch', undefined, { discount: 0, postage: 0, total: 2000 }],
] as const)('goods for %i cents by %s cost', (cents, delivery, coupon, bill) => {
  expect(reckon([{ cents, count: 1 }], delivery, coupon)).toMatchObject(bill)
})

it.each([
  ['before shipping, with the postage', true],
  ['after shipping, without the postage', false],
])('all refunds together are what was paid: %s', (_, isVoid) => {
  // Goods are 3999 + 1414 = 5413, less 1000 by coupon, plus 800 postage: 5213 in total, of which
  // 4413 is for goods. Shares of that don't come out even, which puts the rounding to the test.
  const lines = [{ cents: 1333, count: 3 }, { cents: 707, count: 2 }]
  const { goods, postage, total } = reckon(lines, 'express', couponKinds.ten)
  const order = { goods, postage, total, returned: 0, refunded: 0 }
  const pieces = lines.flatMap(({ cents, count }) => Array.from({ length: count }, () => cents))
  for (const [i, cents] of pieces.entries()) {
    // The first piece gives back 1086 and the second, at the same price, 1087, as the running
    // total goes from 1086 to 2173. Only the last piece can make the order void and bring the
    // postage. The returned value is raised afterwards because refundOf adds the new piece itself.
    order.refunded += refundOf(order, cents, isVoid && i === pieces.length - 1)
    order.returned += cents
  }
  expect(order.refunded).toBe(isVoid ? total : total - postage)
  expect(order.returned).toBe(sumOf(lines))
})
