/*
 * Reads a user's wallet log for a span of days, taking those days as they run in China.
 */
import type { moneyCalls } from '@contract/calls/money'
import type { Handlers } from './handler'
import { readWallet } from '../data/people/moneyLog'
import { ok, refuse, signedIn } from './handler'

const DAY = 86_400_000
/** Hours ahead of UTC. */
const CHINA = 8

/**
 * Gives midnight in China as UTC milliseconds: 2024/3/5 becomes 4 March 16:00 UTC. Months count
 * from 0, and Date.UTC carries the negative hour into the day before.
 */
function dayOf(text: string) {
  const [year, month, day] = text.split('/').map(Number) as [number, number, number]
  return Date.UTC(year, month - 1, day, -CHINA)
}

export const moneyHandlers: Handlers<typeof moneyCalls> = {
  'money.walletLog': signedIn(async ({ db, me }, { status, date, page }) => {
    // The span is two dates joined by a hyphen, such as 2024/3/1-2024/3/5, so the dates themselves
    // need slashes.
    const [from, last] = date.split('-').map(dayOf) as [number, number]
    // A day is added so that the last day is covered whole; the same date twice gives a span of 24
    // hours.
    return last < from ? refuse('结束日期不能早于开始日期') : ok(await readWallet(db, me.id, { status, page, from: new Date(from), until: new Date(last + DAY) }))
  }),
}
