import type { Caller, Context } from './handler'
import { mayTry } from '../data/access/attempts'
import { refuse } from './handler'

type Written = 'post' | 'diary' | 'comment' | 'visit' | 'introduction' | 'place' | 'store' | 'tag' | 'feedback' | 'plan' | 'message' | 'task'

/** More than anybody writes in a minute, and than a phone has kept to send when its line returns. */
const MOST = 60
const MOST_MESSAGES = 300

/** Whether somebody writes what others get to read, or has plans made, faster than people can. */
export async function isTooFast({ db, me }: Pick<Context, 'db'> & { me: Pick<Caller, 'id'> }, kind: Written): Promise<boolean> {
  return !await mayTry(db, `${kind} by ${me.id}`, kind === 'message' ? MOST_MESSAGES : MOST, 60)
}

/**
 * In bytes: far more than anybody writes in an hour, or has written while he had no line. Plans and saved ways have rooms of their own, but
 * travel whole at each save: what stood there before takes the disk's room, and everybody's time, until it is cleared away.
 */
const MOST_WRITTEN = { records: 50 * 1024 * 1024, plans: 300 * 1024 * 1024 }
/** What each user has sent to be stored in this hour. */
const written = { records: new Map<number, number>(), plans: new Map<number, number>() }
setInterval(() => Object.values(written).forEach(sizes => sizes.clear()), 3_600_000).unref()

/** Counts what somebody sends, and tells whether he fills the disk that everybody needs. */
export function writesTooMuch(userId: number, bytes: number, what: keyof typeof written = 'records'): boolean {
  const size = (written[what].get(userId) ?? 0) + bytes
  written[what].set(userId, size)
  return size > MOST_WRITTEN[what]
}

export const tooFast = refuse('发布得太快了，请稍后再试')
