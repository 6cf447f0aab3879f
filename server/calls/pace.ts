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

/** In bytes: far more than anybody writes in an hour, or has written while he had no line. */
const MOST_WRITTEN = 50 * 1024 * 1024
/** What each user has sent to be stored in this hour. */
const written = new Map<number, number>()
setInterval(() => written.clear(), 3_600_000).unref()

/** Counts what somebody sends, and tells whether he fills the disk that everybody needs. */
export function writesTooMuch(userId: number, bytes: number): boolean {
  written.set(userId, (written.get(userId) ?? 0) + bytes)
  return written.get(userId)! > MOST_WRITTEN
}

export const tooFast = refuse('发布得太快了，请稍后再试')
