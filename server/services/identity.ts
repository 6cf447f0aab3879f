import type { JsonWebKey } from 'node:crypto'
import type { Settings } from '../settings'
import { createPublicKey, verify } from 'node:crypto'
import { ask, refused } from './health'

/** The phone's local stand-in for an account provider; counts on this machine alone. */
const standIn = /^local-[0-9a-f]{32}$/

/** Whose accounts can be proved here. */
export function accountProviders({ local, wechatAppId, wechatSecret, appleAppId }: Pick<Settings, 'local' | 'wechatAppId' | 'wechatSecret' | 'appleAppId'>) {
  const canProve = { wechat: local || (wechatAppId && wechatSecret), apple: local || appleAppId }
  return (['wechat', 'apple'] as const).filter(name => canProve[name])
}

/**
 * A refusal throws, which `ask` catches, reports as a fault of the service and turns into
 * undefined.
 */
const read = <Answer>(reply: Response) => reply.ok ? reply.json() as Promise<Answer> : refused(reply)

/** Whom an authorisation code of a WeChat login stands for, asked of WeChat itself. */
export async function wechatIdentity({ local, wechatAppId, wechatSecret }: Settings, code: string): Promise<string | undefined> {
  if (local && standIn.test(code))
    return code
  if (!wechatAppId || !wechatSecret)
    return undefined
  const query = new URLSearchParams({ appid: wechatAppId, secret: wechatSecret, code, grant_type: 'authorization_code' })
  const answer = await ask('WeChat accounts', `https://api.weixin.qq.com/sns/oauth2/access_token?${query}`, {}, read<{ openid?: string, unionid?: string }>)
  // The unionid is one for all apps of the same WeChat developer account, the openid differs by
  // app, so the first wins where both come.
  return answer?.unionid ?? answer?.openid
}

interface Claims { iss: string, aud: string, exp: number, sub: string }

const decode = (part: string) => JSON.parse(Buffer.from(part, 'base64url').toString())

/** Whom an identity token stands for: signed by Apple, made for this app, still valid. */
export function readIdentityToken(token: string, keys: (JsonWebKey & { kid: string })[], audience: string, now = Date.now()): string | undefined {
  // Missing parts become empty strings, on which JSON.parse throws; a malformed token thus ends in
  // the catch as undefined, not as an error for the caller.
  try {
    const [head = '', body = '', signature = ''] = token.split('.')
    const { alg, kid } = decode(head) as { alg: string, kid: string }
    const key = keys.find(key => key.kid === kid)
    // The algorithm is fixed here, so the token's own header can't choose another.
    if (alg !== 'RS256' || !key)
      return undefined
    const signed = verify('RSA-SHA256', Buffer.from(`${head}.${body}`), createPublicKey({ key, format: 'jwk' }), Buffer.from(signature, 'base64url'))
    const { iss, aud, exp, sub } = decode(body) as Claims
    // `exp` counts seconds and `now` milliseconds: 1800000000 becomes 1800000000000 before they
    // are compared. The claims count only together with the signature.
    return signed && iss === 'https://appleid.apple.com' && aud === audience && exp * 1000 > now ? sub : undefined
  }
  catch {
    return undefined
  }
}

export async function appleIdentity({ local, appleAppId }: Settings, { openId, identityToken }: { openId?: unknown, identityToken?: unknown }): Promise<string | undefined> {
  if (local && typeof openId === 'string' && standIn.test(openId))
    return openId
  if (!appleAppId || typeof identityToken !== 'string')
    return undefined
  const answer = await ask('Apple accounts', 'https://appleid.apple.com/auth/keys', {}, read<{ keys: (JsonWebKey & { kid: string })[] }>)
  return answer && readIdentityToken(identityToken, answer.keys, appleAppId)
}
