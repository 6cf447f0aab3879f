import type { Command } from '../command'
import { listWaiting, redeem, ship } from '../../data/shop/merchant'
import { yuan } from '../../data/shop/orderViews'
import { minuteText } from '../../data/timeText'
import { numberOf, table } from '../command'

export const ordersCommand: Command = {
  usage: {
    'orders': 'lists the paid orders that wait to be sent, and those that their buyers fetch',
    'orders ship 7 顺丰 SF12345678': 'sends out order 7 by this carrier in this parcel',
    'orders redeem 123456789012': 'hands over the piece of a pick-up code',
  },
  async run({ db }, deed, what, carrier, number = '') {
    if (!deed) {
      const { toShip, toHandOver } = await listWaiting(db)
      return table([...toShip, ...toHandOver].map(({ id, paidAt, total, delivery, date, consignee, phone, province, city, area, address }) => [id, minuteText(paidAt!), `¥${yuan(total)}`, delivery, date, consignee, phone, province + city + area + address]), 'Nothing to send or to hand over.')
    }
    if (deed === 'ship' && numberOf(what) && carrier) {
      const sent = await ship(db, numberOf(what), carrier, number)
      return sent ? `Order ${what}: ${sent} kinds of goods are on their way.` : `Nothing of order ${what} can be sent.`
    }
    if (deed === 'redeem' && what) {
      const done = await redeem(db, what)
      return done === true ? 'Hand it over.' : done
    }
  },
}
