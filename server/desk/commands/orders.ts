import type { Command } from '../command'
import { isMobile } from '@contract/mobile'
import { correctAddress, correctParcel, redeem, ship, waitingOrders } from '../../data/shop/merchant'
import { yuan } from '../../data/shop/orderViews'
import { minuteText } from '../../data/timeText'
import { numberOf, table } from '../command'

type Waiting = Awaited<ReturnType<typeof waitingOrders>>[number]

const nameOf = ({ title, kind }: { title: string, kind: string }) => `${title} ${kind}`

function toRow({ id, isSample, paidAt, total, delivery, date, lines, remark, store, consignee, phone, province, city, area, address }: Waiting) {
  const goods = lines.map(line => `${nameOf(line)} x${line.pieces}${line.isHeld ? ' (wait: see "claims")' : ''}`).join(', ')
  return [id, isSample ? 'sample' : minuteText(paidAt!), `¥${yuan(total)}`, delivery, date, goods, remark && `"${remark}"`, store ?? '', consignee, phone, province + city + area + address].filter(Boolean)
}

export const ordersCommand: Command = {
  usage: {
    'orders': 'lists the paid orders that wait to be sent, and those that their buyers fetch',
    'orders ship 7 顺丰 SF12345678': 'sends out order 7 by this carrier in this parcel',
    'orders parcel 7 顺丰 SF12345679': 'corrects carrier and number of what was sent last',
    'orders address 7 王芳 13900000001 杭州市文三路1号': 'corrects the receiver of an order that isn\'t sent yet',
    'orders redeem 123456789012': 'hands over the piece of a pick-up code, or of several',
  },
  async run({ db, settings }, deed, what, ...words) {
    if (!deed)
      return table((await waitingOrders(db)).map(toRow), `Nothing to send or to hand over.${settings.local ? '' : ' The goods are samples, and can\'t be ordered where others reach the server.'}`)
    const [id, [carrier, ...number]] = [numberOf(what), words]
    if (deed === 'ship' && id && carrier) {
      const sent = await ship(db, id, carrier, number.join(''))
      return sent ? `Order ${id}: ${sent} kinds of goods are on their way.` : `Nothing of order ${id} can be sent.`
    }
    if (deed === 'parcel' && id && carrier)
      return await correctParcel(db, id, carrier, number.join('')) ? `Order ${id}: done.` : `Nothing of order ${id} was sent.`
    const [consignee, phone, ...address] = words
    if (deed === 'address' && id && consignee && phone && isMobile(phone) && address.length)
      return await correctAddress(db, id, consignee, phone, address.join(' ')) ? `Order ${id}: done.` : `Order ${id} doesn't wait to be sent.`
    if (deed === 'redeem' && what) {
      const told: string[] = []
      // The buyer's first picture holds all of his codes.
      for (const code of [what, ...words].join(',').split(/[,，]+/)) {
        const done = await redeem(db, code)
        told.push(typeof done === 'string' ? `${code}: ${done}` : `${code}: hand over ${nameOf(done)}.`)
      }
      return told.join('\n')
    }
  },
}
