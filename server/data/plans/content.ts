import type { Database } from '../database'
import { Buffer } from 'node:buffer'
import { eq } from 'drizzle-orm'
import { plans } from '../schema/plan'

/** How many bytes of plans one process keeps at hand: some 300 heavy ones. */
const CAPACITY = 48_000_000

export const EMPTY_CONTENT = Buffer.from('{"list":[],"map":{}}')

interface Content { version: number, bytes: Buffer }

/** The contents read last, the oldest first. Their version is compared with the stored one at every read. */
class RecentContents {
  /** What is being read now, by plan and version: many who open a plan together wait for one reading. */
  readonly coming = new Map<string, Promise<Buffer>>()
  private readonly contents = new Map<number, Content>()
  private size = 0

  get(planId: number, version: number): Buffer | undefined {
    const content = this.contents.get(planId)
    if (content?.version !== version)
      return undefined
    this.contents.delete(planId)
    this.contents.set(planId, content)
    return content.bytes
  }

  set(planId: number, content: Content): void {
    this.drop(planId)
    this.contents.set(planId, content)
    this.size += content.bytes.length
    for (const [oldest] of this.contents) {
      if (this.size <= CAPACITY)
        break
      this.drop(oldest)
    }
  }

  private drop(planId: number): void {
    this.size -= this.contents.get(planId)?.bytes.length ?? 0
    this.contents.delete(planId)
  }
}

const recent = new WeakMap<Database, RecentContents>()

/** The days of a plan as JSON, from memory while nobody saved it since. */
export async function readContent(db: Database, planId: number, version: number): Promise<Buffer> {
  const contents = recent.get(db) ?? new RecentContents()
  recent.set(db, contents)
  const kept = contents.get(planId, version)
  if (kept !== undefined)
    return kept

  async function read() {
    const [row] = await db.select({ version: plans.version, bytes: plans.content }).from(plans).where(eq(plans.id, planId))
    if (!row)
      return EMPTY_CONTENT
    contents.set(planId, row)
    return row.bytes
  }
  const name = `${planId} ${version}`
  const reading = contents.coming.get(name) ?? read().finally(() => contents.coming.delete(name))
  contents.coming.set(name, reading)
  return reading
}
