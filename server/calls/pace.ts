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

export const tooFast = refuse('发布得太快了，请稍后再试')
