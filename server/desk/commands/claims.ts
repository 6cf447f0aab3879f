/*
 * Lists what buyers claim, and settles one claim at a time. The open claims are read in either
 * case, since agreeing depends on the state a claim is in. Each deed comes back as true or false,
 * which is told as done or as not waiting for that.
 */
import type { Command } from '../command'
import { moveAfterSale } from '../../data/shop/afterSales'
import { openClaims, payAtOnce, settle } from '../../data/shop/merchant'
import { yuan } from '../../data/shop/orderViews'
import { numberOf, table } from '../command'

const states = { applied: 'asks', agreed: 'waits for the money', awaited: 'will send the goods back', sentBack: 'sent the goods back' } as Record<string, string>

export const claimsCommand: Command = {
  usage: {
    'claims': 'lists what buyers want to give back',
    'claims agree 7 杭州市文三路1号 王店': 'agrees to claim 7: what the buyer has goes to this address first; once more when it has come, and the money goes',
    'claims pay 7': 'pays it at once: the goods needn\'t come back',
    'claims refuse 7 已拆封': 'refuses it, with the reason for the buyer',
  },
  async run({ db, settings }, deed, id, ...words) {
    const claims = await openClaims(db)
    // Empty cells are dropped, so the columns of two rows needn't match.
    if (!deed)
      return table(claims.map(({ id, state, parcel, orderId, line, count, cents, reason, content, phone, images }) => [id, states[state] ?? '', parcel ?? '', `order ${orderId}`, `${line.title} ${line.kind} x${count}`, `¥${yuan(cents)}`, reason, content, phone, ...images].filter(Boolean)), 'No claims.')
    const [number, content] = [numberOf(id), words.join(' ')]
    // Functions, so that nothing is settled before the number and the deed are checked.
    const deeds: Record<string, () => Promise<boolean>> = {
      agree: () => settle(db, settings, number, content),
      pay: () => payAtOnce(db, settings, number, content),
      refuse: () => moveAfterSale(db, settings, number, 'refuse', 'merchant', { content }),
    }
    if (!number || !Object.hasOwn(deeds, deed))
      return undefined
    // Only the first "agree" needs an address, and only when there are goods to come back. Once
    // the claim has left "applied", the same words without an address go through.
    if (deed === 'agree' && !content && claims.some(({ id, state, hasGoods }) => id === number && state === 'applied' && hasGoods))
      return `Claim ${id}: say where its goods go, behind the number. "claims pay ${id}" doesn't ask for them.`
    return await deeds[deed]!() ? `Claim ${id}: done.` : `Claim ${id} doesn't wait for that.`
  },
}
