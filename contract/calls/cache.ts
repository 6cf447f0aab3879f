import { z } from 'zod'
import { call, id, page, search } from '../call'

const mode = z.literal('passing')

/** Ways through several cities that the user has searched: the phone alone reads what it sent. */
export const cacheCalls = {
  'Cache addData': call({ mode, data_json: z.string().min(2).max(4_000_000) }).answers<number>(),
  'Cache getData': call({ mode, page, search }).answers<{ id: number, data_json: string }[]>(),
  'Cache delData': call({ id }).answers<boolean>(),
}
