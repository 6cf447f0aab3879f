import type { Caller, Context } from './handler'
import { mayTry } from '../data/access/attempts'
import { refuse } from './handler'

/** More than anybody writes in a minute, and than a phone has kept to send when its line returns. */
const MOST = 60

/** Whether somebody writes what others get to read faster than people can. */
export async function isTooFast({ db, me }: Pick<Context, 'db'> & { me: Caller }, kind: 'post' | 'diary' | 'comment'): Promise<boolean> {
  return !await mayTry(db, `${kind} by ${me.id}`, MOST, 60)
}

export const tooFast = refuse('发布得太快了，请稍后再试')
