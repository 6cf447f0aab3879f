/*
 * Lists the paid orders that wait, sends one out, takes it back, or hands over goods for pick-up
 * codes. Each deed checks its own words; a call that fits none runs to the end and answers
 * undefined.
 */
import type { Command } from '../command'
import { redeem, ship, takeBack, waitingOrders } from '../../data/shop/merchant'
import { yuan } from '../../data/shop/orderViews'
import { minuteText } from '../../data/timeText'
import { numberOf, table } from '../command'

type Waiting = Awaited<ReturnType<typeof waitingOrders>>[number]

const nameOf = ({ title, kind }: { title: string, kind: string }) => `${title} ${kind}`

function toRow({ id, isSample, paidAt, total, delivery, date, lines, remark, store, consignee, phone, province, city, area, address }: Waiting) {
  const goods = lines.map(line => `${nameOf(line)} x${line.pieces}${line.isHeld ? ' (wait: see "claims")' : ''}`).join(', ')
  // A sample shows that word in place of a time, so paidAt is read for the other orders alone.
  // Empty cells are dropped, which makes rows differ in length.
  return [id, isSample ? 'sample' : minuteText(paidAt!), `¥${yuan(total)}`, delivery, date, goods, remark && `"${remark}"`, store ?? '', consignee, phone, province + city + area + address].filter(Boolean)
}

export const ordersCommand: Command = {
  usage: {
    'orders': 'lists the paid orders that wait to be sent, and those that their buyers fetch',
    'orders ship 7 顺丰 SF12345678': 'sends out order 7 by this carrier in this parcel',
    'orders back 7': 'takes that back, where it was another order or parcel: it waits to be sent again',
    'orders redeem 123456789012': 'hands over the piece of a pick-up code, or of several',
  },
  async run({ db, settings }, deed, what, ...words) {
    if (!deed)
      return table((await waitingOrders(db)).map(toRow), `Nothing to send or to hand over.${settings.local ? '' : ' The goods are samples, and can\'t be ordered where others reach the server.'}`)
    // For "redeem" the second word is a code, so that branch uses what itself and leaves id alone.
    const [id, [carrier, ...number]] = [numberOf(what), words]
    if (deed === 'ship' && id && carrier) {
      // A parcel number typed in pieces becomes one: "SF123 456" is sent as SF123456.
      const sent = await ship(db, id, carrier, number.join(''))
      return sent ? `Order ${id}: ${sent} kinds of goods are on their way.` : `Nothing of order ${id} can be sent.`
    }
    if (deed === 'back' && id)
      return await takeBack(db, id) ? `Order ${id} waits to be sent.` : `Nothing of order ${id} is on its way, or its buyer asks for his money: see "claims".`
    if (deed === 'redeem' && what) {
      // Codes may be parted by spaces or by either kind of comma: "12 34，56" gives three. Each has
      // its own line in the answer.
      const told: string[] = []
      // The buyer's first picture holds all of his codes.
      for (const code of [what, ...words].join(',').split(/[,，]+/)) {
        // A string tells why there is nothing to hand over, and the loop goes on to the next code;
        // otherwise it is the goods.
        const done = await redeem(db, code)
        told.push(typeof done === 'string' ? `${code}: ${done}` : `${code}: hand over ${nameOf(done)}.`)
      }
      return told.join('\n')
    }
  },
}
