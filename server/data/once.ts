import type { Database } from './database'
import { createHash } from 'node:crypto'
import { and, eq, lt, sql } from 'drizzle-orm'
import { sentKeys } from './schema/sent'
import { soon } from './soon'

interface Sent {
  userId: number
  /** The kind of thing, such as "post". */
  kind: string
  /** Made by the phone for what it sends; without one each sending counts. */
  key: string | undefined
  /** All that was sent. */
  content: unknown
}

/** Nothing is sent again after so long. */
export async function forgetSent(db: Database): Promise<void> {
  await db.delete(sentKeys).where(lt(sentKeys.at, sql`now() - interval '30 days'`))
}

const digestOf = (content: unknown) => createHash('sha256').update(JSON.stringify(content)).digest('base64url')

/**
 * Whether something newer has come under this key. Phones give up what gets no answer, and their writers go on writing; a
 * dead line still brings it once it is back, after what was sent since. The same from another window is no older.
 */
export async function isOutrun(db: Database, { userId, kind, key, content, turn }: Sent & { key: string, turn: number }): Promise<boolean> {
  const digest = digestOf(content)
  const latest = sql`${sentKeys.answer}::bigint`
  const noted = await db.insert(sentKeys).values({ userId, kind: `turn of ${kind}`, key, digest, answer: String(turn) }).onConflictDoUpdate({
    target: [sentKeys.userId, sentKeys.kind, sentKeys.key],
    set: { digest, answer: sql`greatest(${latest}, ${turn})` },
    setWhere: sql`${latest} <= ${turn} or ${sentKeys.digest} = ${digest}`,
  }).returning({ key: sentKeys.key, ...soon(db) })
  return !noted.length
}

/** What was sent ends unstored: something newer came first. */
export class Outrun extends Error {}

/**
 * The database for whoever does what was sent. Something newer may come while he is at it: each transaction asks again, and then holds
 * off what else comes under this key.
 */
export function unlessOutrun(db: Database, sent: Parameters<typeof isOutrun>[1]): Database {
  const transaction: Database['transaction'] = (work, config) => db.transaction(async (tx) => {
    if (await isOutrun(tx, sent))
      throw new Outrun()
    return work(tx)
  }, config)
  return Object.assign(Object.create(db), { transaction })
}

/**
 * Does what a phone has sent, in one transaction. Sent again, because its answer was lost or somebody tapped twice,
 * it gets the first answer and nothing happens. Whoever has changed it since thinks that it never arrived: `change`
 * brings the first one up to date, and answers for it. Both answer undefined where nothing was done: what `add` refused
 * may come again, and what `change` refused leaves the first one as it is known.
 */
export async function once<Answer>(
  db: Database,
  { userId, kind, key, content }: Sent,
  add: (tx: Database) => Promise<Answer>,
  change: (tx: Database, first: NonNullable<Answer>) => Promise<Answer>,
): Promise<Answer> {
  if (!key)
    return db.transaction(add)
  const same = and(eq(sentKeys.userId, userId), eq(sentKeys.kind, kind), eq(sentKeys.key, key))
  const digest = digestOf(content)
  return db.transaction(async (tx) => {
    // Whoever comes second waits here for the first one's end.
    const added = await tx.insert(sentKeys).values({ userId, kind, key }).onConflictDoNothing().returning({ key: sentKeys.key })
    const [known] = added.length ? [] : await tx.select().from(sentKeys).where(same).for('update')
    if (known?.digest === digest)
      return JSON.parse(known.answer)
    const answer = known ? await change(tx, JSON.parse(known.answer)) : await add(tx)
    if (answer !== undefined)
      await tx.update(sentKeys).set({ digest, answer: JSON.stringify(answer) }).where(same)
    else if (!known)
      await tx.delete(sentKeys).where(same)
    return answer
  })
}
