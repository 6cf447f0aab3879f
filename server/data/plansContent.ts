import type { Database } from './database'
import { eq } from 'drizzle-orm'
import { plans } from './schema/plan'

/** How many characters of plans one process keeps at hand: some 200 heavy ones. */
const CAPACITY = 20_000_000

export const EMPTY_CONTENT = '{"list":[],"map":{}}'

interface Content { version: number, text: string }

/** The contents read last, the oldest first. Their version is compared with the stored one at every read. */
class RecentContents {
  private readonly contents = new Map<number, Content>()
  private size = 0

  get(planId: number, version: number): string | undefined {
    const content = this.contents.get(planId)
    if (content?.version !== version)
      return undefined
    this.contents.delete(planId)
    this.contents.set(planId, content)
    return content.text
  }

  set(planId: number, content: Content): void {
    this.drop(planId)
    this.contents.set(planId, content)
    this.size += content.text.length
    for (const [oldest] of this.contents) {
      if (this.size <= CAPACITY)
        break
      this.drop(oldest)
    }
  }

  private drop(planId: number): void {
    this.size -= this.contents.get(planId)?.text.length ?? 0
    this.contents.delete(planId)
  }
}

const recent = new WeakMap<Database, RecentContents>()

/** The days of a plan as JSON text, from memory while nobody saved it since. */
export async function readContent(db: Database, planId: number, version: number): Promise<string> {
  const contents = recent.get(db) ?? new RecentContents()
  recent.set(db, contents)
  const kept = contents.get(planId, version)
  if (kept !== undefined)
    return kept
  const [row] = await db.select({ version: plans.version, text: plans.content }).from(plans).where(eq(plans.id, planId))
  if (!row)
    return EMPTY_CONTENT
  contents.set(planId, row)
  return row.text
}
