/*
 * Shows a user his money and his withdrawals, and takes a new wish to withdraw. The amount goes on
 * in cents; what comes back decides the answer, the id between success and refusal, the outcome on
 * the words.
 */
import type { userMoneyCalls } from '@contract/calls/user/money'
import type { Handlers } from '../handler'
import { toCents } from '../../data/people/money'
import { listMoney } from '../../data/people/moneyLog'
import { listWithdrawals, withdraw } from '../../data/people/withdrawals'
import { ok, refuse, sentBefore, signedIn } from '../handler'

/**
 * Keyed by the outcomes of withdraw: each of them needs its words here.
 */
const words = { done: '提现申请已提交', before: sentBefore, little: '最低提现1元，或一次提完余额', lacking: '余额不足' }

export const userMoneyHandlers: Handlers<typeof userMoneyCalls> = {
  'user/Money getMoneyLog': signedIn(async ({ db, me }, { page }) => ok(await listMoney(db, me.id, page))),
  'user/Money withdraw': signedIn(async ({ db, me }, { money, key, ...wish }) => {
    const { id, outcome } = await withdraw(db, me.id, { ...wish, cents: toCents(money) }, key)
    return id ? ok(id, words[outcome]) : refuse(words[outcome])
  }),
  'user/Money getWithdrawLog': signedIn(async ({ db, me }, { page }) => ok(await listWithdrawals(db, me.id, page))),
}
