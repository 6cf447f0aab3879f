import type { Command } from '../command'
import { moveAfterSale } from '../../data/shop/afterSales'
import { openClaims, settle } from '../../data/shop/merchant'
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
      return table((await openClaims(db)).map(claim => [claim.id, states[claim.state] ?? '', `order ${claim.orderId}`, `${claim.count} pieces`, claim.reason, claim.content, claim.phone]), 'No claims.')
    if (!numberOf(id) || !['agree', 'refuse'].includes(deed))
      return undefined
    const isDone = deed === 'agree' ? await settle(db, settings, numberOf(id)) : await moveAfterSale(db, settings, numberOf(id), 'refuse', 'merchant', { content: reason.join(' ') })
    return isDone ? `Claim ${id}: done.` : `Claim ${id} doesn't wait for that.`
  },
}
