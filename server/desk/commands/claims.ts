import type { Command } from '../command'
import { moveAfterSale } from '../../data/shop/afterSales'
import { openClaims, settle } from '../../data/shop/merchant'
import { yuan } from '../../data/shop/orderViews'
import { numberOf, table } from '../command'

const states = { applied: 'asks', agreed: 'waits for the money', sentBack: 'sent the goods back' } as Record<string, string>

export const claimsCommand: Command = {
  usage: {
    'claims': 'lists what buyers want to give back',
    'claims agree 7': 'agrees to claim 7; once more when its goods have come back, and the money goes',
    'claims refuse 7 已拆封': 'refuses it, with the reason for the buyer',
  },
  async run({ db, settings }, deed, id, ...reason) {
    if (!deed)
      return table((await openClaims(db)).map(({ id, state, parcel, orderId, line, count, cents, reason, content, phone, images }) => [id, states[state] ?? '', parcel ?? '', `order ${orderId}`, `${line.title} ${line.kind} x${count}`, `¥${yuan(cents)}`, reason, content, phone, ...images].filter(Boolean)), 'No claims.')
    if (!numberOf(id) || !['agree', 'refuse'].includes(deed))
      return undefined
    const isDone = deed === 'agree' ? await settle(db, settings, numberOf(id)) : await moveAfterSale(db, settings, numberOf(id), 'refuse', 'merchant', { content: reason.join(' ') })
    return isDone ? `Claim ${id}: done.` : `Claim ${id} doesn't wait for that.`
  },
}
