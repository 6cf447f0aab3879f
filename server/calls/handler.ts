import type { Call, DataOf, InputOf } from '@contract/call'
import type { Database } from '../data/database'
import type { Settings } from '../settings'

/** Who is asking, from the token alone. */
export interface Caller { id: number, token: string }

export interface Context {
  db: Database
  /** Nobody, for a signed-out reader. */
  me: Caller | undefined
  /** A token was sent that opens no session any more. */
  isOver?: boolean
  /** The network address that asks, for limits alone. */
  address: string
  /** Ends when whoever asks has hung up. */
  signal?: AbortSignal
  settings: Settings
}

type SpecialOf<C> = C extends Call<any, any, infer Special> ? Special : never

export type Answer<C> = { code: 1, msg: string, data: DataOf<C> } | { code: 0 | 401 | 488 | SpecialOf<C>, msg: string, data?: unknown }

export type Handler<C> = (context: Context, fields: InputOf<C>) => Promise<Answer<C>> | Answer<C>

/** A family's handlers must cover its calls: one that is missing, or a renamed field, does not compile. */
export type Handlers<Family> = { [Name in keyof Family]: Handler<Family[Name]> }

export function ok<Data>(data: Data, msg = '') {
  return { code: 1 as const, msg, data }
}

export function refuse(msg: string) {
  return { code: 0 as const, msg }
}

/** For a record that surely is no more: phones give up what was begun about it. */
export const noMore = (msg: string) => ({ ...refuse(msg), isGone: true as const })

/** Said where a thing that had arrived before can't be changed by sending it again. */
export const sentBefore = '之前的提交已经成功，这次的修改没有生效'

/** Others have changed the same since: nothing was stored. */
export const overtaken = { code: 6 as const, msg: '这里已在别处修改过' }

/** Of a stored record a phone sends what was changed; a new one has to come whole. */
export const incomplete = refuse('内容不完整，请检查后重试')

/** For what only a signed-in user can do: everybody else is answered 401. */
export function signedIn<Fields, Result>(handler: (context: Context & { me: Caller }, fields: Fields) => Result) {
  return (context: Context, fields: Fields): Result | { code: 401, msg: string } => {
    const { me } = context
    return me ? handler({ ...context, me }, fields) : { code: 401, msg: '请先登录' }
  }
}

export const sessionOver = { code: 401 as const, msg: '登录已失效，请重新登录' }

/** For what pages show of one's own. A stranger has nothing; whose session is over is told so, or his account would look empty. */
export function own<Fields, Data>(nothing: Data, read: (context: Context & { me: Caller }, fields: Fields) => Promise<Data>) {
  return async (context: Context, fields: Fields) => {
    const { me, isOver } = context
    if (!me && isOver)
      return sessionOver
    return ok(me ? await read({ ...context, me }, fields) : nothing)
  }
}

export function ownRows<Fields, Row>(list: (context: Context & { me: Caller }, fields: Fields) => Promise<Row[]>) {
  return own<Fields, Row[]>([], list)
}
