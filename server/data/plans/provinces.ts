import type { Database } from '../database'
import { createHash } from 'node:crypto'
import { setTimeout as pause } from 'node:timers/promises'
import { eq, gt, sql } from 'drizzle-orm'
import { provinceByCity } from '../../services/gazetteer/cities'
import { isOneOf } from '../lists'
import { brought } from '../schema/brought'
import { plans } from '../schema/plan'

/** So many plans at a time: whoever saves one meanwhile hardly waits. */
const PART = 50

const lies = JSON.stringify([...provinceByCity].map(([city, province]) => ({ city, province })))
const known = createHash('sha256').update(lies).digest('base64')

/** Names the provinces in the next plans that were saved before the app knew of these; false after the last. */
function nameNext(db: Database): Promise<boolean> {
  return db.transaction(async (tx) => {
    const name = 'plans'
    await tx.insert(brought).values({ name, mark: '' }).onConflictDoNothing()
    const [row] = await tx.select().from(brought).where(eq(brought.name, name)).for('update')
    // The plan that was looked at last stands behind the mark until all are done.
    const [mark, last] = row!.mark.split(' ')
    if (mark === known && !last)
      return false
    const next = await tx.select({ id: plans.id }).from(plans).where(gt(plans.id, mark === known ? Number(last) : 0)).orderBy(plans.id).limit(PART).for('no key update')
    const ids = next.map(({ id }) => id)
    await tx.execute(sql`
      update ${plans} set keywords = lacking.provinces || ${plans.keywords} from (
        select id, string_agg(distinct province || ' ', '') as provinces
        from ${plans} cross join unnest(cities) as named(city) join json_to_recordset(${lies}::json) as lies(city text, province text) using (city)
        where ${isOneOf(plans.id, ids)} and strpos(keywords, province) = 0 group by id
      ) lacking where lacking.id = ${plans.id}`)
    await tx.update(brought).set({ mark: [known, ...ids.slice(-1)].join(' ') }).where(eq(brought.name, name))
    return ids.length > 0
  })
}

/** Plans are found by the provinces of their cities, also those that were saved before. In a large database that takes minutes, in which people go on. */
export async function nameProvinces(db: Database, signal?: AbortSignal): Promise<void> {
  for (let start = performance.now(); !signal?.aborted && await nameNext(db); start = performance.now())
    await pause(performance.now() - start)
}
