import type { Author } from '@contract/records/user'
import { users } from '../schema/user'
import { levelOf } from './levels'

/** What a query selects of a `Person`. */
export const personFields = { id: users.id, nickname: users.nickname, avatar: users.avatar }

/** The same of an author; `toAuthor` makes the record of it. */
export const authorFields = { ...personFields, exp: users.exp }

export function toAuthor({ id, nickname, avatar, exp }: { id: number, nickname: string, avatar: string, exp: number }): Author {
  return { id, nickname, avatar, level_info: levelOf(exp) }
}
