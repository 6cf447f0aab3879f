import type { FieldsOf } from '@contract/call'
import type { CallName, Calls } from '@contract/calls'
import type { Thing } from './things'
import { sql } from 'drizzle-orm'
import { beforeAll, expect, it } from 'vitest'
import { serverOver } from '..'
import { blocks, follows } from '../../data/schema/user'
import { freshDatabase } from '../freshDatabase'
import { beginAnew, isMade, plan, post, world } from './things'

/** From the least to the most. The stranger follows the author; the member travels by the author's plan. */
const people = ['nobody', 'stranger', 'member', 'author'] as const
type Who = typeof people[number]
/** Whom the author has blocked, and who has paid for his plan. */
type Apart = 'blocked' | 'buyer'

export const everybody: Who[] = [...people]
export const users: Who[] = ['stranger', 'member', 'author']
export const members: Who[] = ['member', 'author']
export const author: Who[] = ['author']

/** Fields in which a thing may stand for its value. */
type Sent<Value> = Value | Thing<Value> | (Value extends object ? { [Key in keyof Value]: Sent<Value[Key]> } : never)

interface Right<Name extends CallName> {
  /** Who gets something by the call, or changes something. */
  who: Who[]
  /** The same while only members may read the author's plan; the members among the others, when this isn't given. */
  closed?: Who[]
  /** Who of these two gets that of an open thing, when he is blocked, or of a closed plan, when he has paid. What a closed plan gives a stranger, when this isn't given. */
  apart?: Apart[]
  /** What has to be there, so that there is something to get. */
  needs?: Thing<unknown>[]
  fields: Sent<FieldsOf<Calls[Name]>>
}

async function settled(fields: unknown): Promise<unknown> {
  if (typeof fields === 'function')
    return fields()
  if (Array.isArray(fields))
    return Promise.all(fields.map(settled))
  if (typeof fields !== 'object' || !fields)
    return fields
  const values: Record<string, unknown> = {}
  for (const [key, value] of Object.entries(fields))
    values[key] = await settled(value)
  return values
}

/** Everything that is stored, in a few letters. */
async function fingerprint() {
  const { rows } = await world.server.db.execute(sql`
    select md5(string_agg(md5(query_to_xml(format('select * from %I t order by t::text', tablename), true, true, '')::text), '')) as print
    from pg_tables where schemaname = 'public' and tablename not in ('tokens', 'attempts')`) as unknown as { rows: { print: string }[] }
  return rows[0]!.print
}

/** Does something, and takes back what it left in the database. */
async function undone<Result>(work: () => Promise<Result>): Promise<Result> {
  const { db } = world.server
  await db.execute(sql`savepoint before`)
  try {
    return await work()
  }
  finally {
    await db.execute(sql`rollback to savepoint before`)
    await db.execute(sql`release savepoint before`)
  }
}

const nothing = [false, null, 0, [], undefined].map(value => JSON.stringify(value))

/** Who gets or changes something by a call. */
async function whoCan<Name extends CallName>(name: Name, { needs = [], fields }: Right<Name>, outsider: Apart): Promise<(Who | Apart)[]> {
  for (const needed of needs)
    await needed()
  const sent = await settled(fields) as FieldsOf<Calls[Name]>
  const before = await fingerprint()
  const able: (Who | Apart)[] = []
  for (const who of [...people, outsider]) {
    await undone(async () => {
      const { code, data } = await world.server.as(who === 'nobody' ? undefined : who).call(name, sent)
      if ((code === 1 && !nothing.includes(JSON.stringify(data))) || await fingerprint() !== before)
        able.push(who)
    })
  }
  return able
}

/** Tries each call as everybody: with what everybody may read, and with a private plan where it speaks of one. */
export function testRights(rights: { [Name in CallName]?: Right<Name> }) {
  // All of it happens in one transaction, so that each step can be taken back.
  beforeAll(async () => {
    const { db } = await freshDatabase()
    let end = () => {}
    const over = new Promise<void>(resolve => end = resolve)
    let transaction: Promise<void>
    await new Promise<void>((begun, reject) => {
      transaction = db.transaction((tx) => {
        world.server = serverOver(tx)
        begun()
        return over
      }).catch(reject)
    })
    const { ids, server } = world
    for (const who of ['stranger', 'blocked', 'buyer', 'member', 'author', 'friend'] as const)
      ids[who] = (await server.as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id
    await server.db.insert(blocks).values({ userId: ids.author, toUserId: ids.blocked })
    await server.db.insert(follows).values([
      { userId: ids.stranger, toUserId: ids.author },
      ...[ids.stranger, ids.member, ids.author].flatMap(id => [{ userId: id, toUserId: ids.friend }, { userId: ids.friend, toUserId: id }]),
    ])
    return () => {
      end()
      return transaction
    }
  })

  it.each(Object.entries(rights) as [CallName, Right<CallName>][])('%s', async (name, right) => {
    const { who, closed = who.filter(one => members.includes(one)), apart = closed.includes('stranger') ? ['blocked', 'buyer'] : [] } = right
    for (const [showStatus, able, outsider] of [['all', who, 'blocked'], ['self', closed, 'buyer']] as const) {
      beginAnew(showStatus)
      const can = await undone(() => whoCan(name, right, outsider))
      expect(can.filter(one => one !== outsider), `plan for ${showStatus}`).toEqual(able)
      if (isMade(plan) || isMade(post))
        expect(can.includes(outsider), outsider).toBe(apart.includes(outsider))
      if (!isMade(plan))
        break
    }
  })
}
