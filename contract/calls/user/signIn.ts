import { z } from 'zod'
import { call, text } from '../../call'

/** Who has signed in is told at once: what he was writing stands there yet, and nobody else may meet it. */
interface Session { token: string, user_id: number }

const mobile = z.string().max(20)
const code = z.string().max(10)

export const userSignInCalls = {
  'user/Login checkMobile': call({ mobile }).answers<boolean>(),
  'user/Login sendLoginCode': call({ mobile }).answers<null>(),
  'user/Login smsLogin': call({ mobile, code }).answers<Session>(),
  'user/Login accountLogin': call({ account: mobile, password: z.string().max(100) }).answers<Session>(),
  'user/Login wxAppOauth': call({ code: text }).answers<Session>(),
  /** The record that the phone got of the user, as it came. */
  'user/Login appLogin': call({ openId: z.unknown().optional(), identityToken: z.unknown().optional() }).answers<Session>(),
  'user/Login logout': call({}).answers<null>(),
  'user/Login changeMobileCode': call({ mobile }).answers<null>(),
  'user/Login bindMobile': call({ mobile, code }).answers<null>(),
  /** The platform hands the number over encrypted, with the code of a sign-in made just before. */
  'user/Wx bindPhone': call({ iv: text, encryptedData: text, code: text }).answers<null>(),
}
