import { z } from 'zod'
import { call } from '../../call'

export const userAccountCalls = {
  /** To the number of the account. */
  'user/Account sendSms': call({}).answers<null>(),
  /** Answers the key that closes the account, for some minutes. */
  'user/Account checkSms': call({
    code: z.string().max(10),
    note: z.string().max(200),
    images: z.array(z.string().max(500)).max(9),
  }).answers<string>(),
  'user/Account closeUser': call({ code_key: z.string().max(100) }).answers<null>(),

  /** Nothing is kept of the identity card. */
  'user/Real real': call({ name: z.string().trim().min(1).max(30), idCard: z.string().trim().min(1).max(30) }).answers<null>(),
}
