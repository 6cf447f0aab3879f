/*
 * Gives one page of the 'system' answers, also to callers who haven't signed in.
 */
import type { otherCalls } from '@contract/calls/other'
import type { Handlers } from './handler'
import { listAnswers } from '../data/books'
import { ok } from './handler'

export const otherHandlers: Handlers<typeof otherCalls> = {
  'other.faqList': async ({ db }, { page }) => ok(await listAnswers(db, 'system', page)),
}
