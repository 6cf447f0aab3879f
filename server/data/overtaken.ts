import type { Database } from './database'
import { createHash } from 'node:crypto'
import { isSame, textOf } from '@contract/records/plan'
import { and, eq } from 'drizzle-orm'
import { sentKeys } from './schema/sent'

/** What the phone says of a change beside the change itself. */
export interface Sent<Fields> {
  /** What the changed fields were when its writer began. Pages that were open before an update don't tell. */
  from?: Partial<Fields>
  key?: string
}

/** Enough to know a value again. The value itself would outlive the record that it stood in. */
const digestOf = (value: unknown) => createHash('sha256').update(textOf(value) ?? '').digest('base64url').slice(0, 16)

/**
 * Whether a change of a stored record would go over what others have made of the same meanwhile. What came before under
 * its key is its writer's own, though he may not know that it arrived. Asked within the transaction that stores the change.
 */
export async function isOvertaken<Fields extends object>(tx: Database, userId: number, { from, key }: Sent<Fields>, changes: Partial<Fields>, stored: Fields): Promise<boolean> {
  if (!from)
    return false
  const own = and(eq(sentKeys.userId, userId), eq(sentKeys.kind, 'change'))
  const [before] = key ? await tx.select().from(sentKeys).where(and(own, eq(sentKeys.key, key))) : []
  const earlier: { [Field in keyof Fields]?: string } = before ? JSON.parse(before.answer) : {}
  const isKnown = (field: keyof Fields) => [from, changes].some(known => isSame(known[field], stored[field])) || earlier[field] === digestOf(stored[field])
  if ((Object.keys(from) as (keyof Fields)[]).some(field => field in stored && changes[field] !== undefined && !isKnown(field)))
    return true
  if (key) {
    const sent = Object.entries(changes).flatMap(([field, value]) => value === undefined ? [] : [[field, digestOf(value)]])
    const answer = JSON.stringify({ ...earlier, ...Object.fromEntries(sent) })
    await tx.insert(sentKeys).values({ userId, kind: 'change', key, answer }).onConflictDoUpdate({ target: [sentKeys.userId, sentKeys.kind, sentKeys.key], set: { answer } })
  }
  return false
}
