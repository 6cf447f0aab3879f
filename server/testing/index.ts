import type { FieldsOf, ReplyOf } from '@contract/call'
import type { CallName, Calls } from '@contract/calls'
import type { Database } from '../data/database'
import type { Listen } from '../data/database/calling'
import { eq } from 'drizzle-orm'
import { openSession } from '../data/access/tokens'
import { users } from '../data/schema/user'
import { buildServer } from '../http/server'
import { settings } from '../settings'
import { freshDatabase } from './freshDatabase'

export { beforeEmptying } from './freshDatabase'

/** The real server over an empty database, for one test file or one test: a new one takes the old one's place. */
export async function freshServer() {
  const { db, listen } = await freshDatabase()
  return serverOver(db, listen)
}

const nobodyListens: Listen = () => async () => {}

export function serverOver(db: Database, listen = nobodyListens) {
  const app = buildServer({ db, listen, settings: { ...settings, local: true, dataFolder: '.cache/test-data' } })
  const tokens = new Map<number | string, Promise<string>>()

  async function signIn(who: number | string) {
    if (typeof who === 'number')
      return openSession(db, who)
    const [user] = await db.select({ id: users.id }).from(users).where(eq(users.nickname, who))
    const [added] = user ? [user] : await db.insert(users).values({ nickname: who }).returning({ id: users.id })
    return openSession(db, added!.id)
  }

  /** The session of a user, by id or nickname. Nobody of that name yet? Then he joins. */
  function tokenOf(who: number | string) {
    const token = tokens.get(who) ?? signIn(who)
    tokens.set(who, token)
    return token
  }

  /** A client of the server: signed in as somebody, or signed out. */
  function as(who?: number | string) {
    return {
      async call<Name extends CallName>(name: Name, fields: FieldsOf<Calls[Name]> & { key?: string, turn?: number }): Promise<ReplyOf<Calls[Name]>> {
        const token = who === undefined ? '' : await tokenOf(who)
        const url = name.includes(' ') ? `/api/${name.replace(' ', '/')}` : `/shop/${name}`
        const reply = await app.inject({ method: 'POST', url, headers: { token }, payload: fields as object })
        return reply.json()
      },
    }
  }

  return { db, listen, app, as, tokenOf, call: as().call }
}

export type TestServer = ReturnType<typeof serverOver>
