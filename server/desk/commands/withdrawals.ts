/*
 * Lists the waiting withdrawals, or settles one as paid or refused.
 */
import type { Command } from '../command'
import { settleWithdrawal, waitingWithdrawals } from '../../data/people/withdrawals'
import { numberOf, table } from '../command'

export const withdrawalsCommand: Command = {
  usage: {
    'withdrawals': 'lists the balances that wait to be paid out',
    'withdrawals paid 7': 'says that withdrawal 7 has been paid',
    'withdrawals refuse 7 "户名与账号不符"': 'gives the money back to the balance, and says why',
  },
  async run({ db }, deed, id, ...words) {
    // Amounts are kept in cents: 1250 is shown as ¥12.50.
    if (!deed)
      return table((await waitingWithdrawals(db)).map(row => [row.id, `¥${(row.cents / 100).toFixed(2)}`, row.way, row.account, row.holder]), 'No withdrawals are waiting.')
    if ((deed !== 'paid' && deed !== 'refuse') || !numberOf(id))
      return undefined
    // Whatever follows the id is joined by spaces, so a reason typed without quotes arrives whole
    // too; without any it is an empty string.
    return await settleWithdrawal(db, numberOf(id), deed === 'paid' ? 'paid' : 'refused', words.join(' ')) ? `Withdrawal ${id}: done.` : `There is no withdrawal ${id} waiting.`
  },
}
