import type { Database } from '../data/database'
import { sql } from 'drizzle-orm'
import { plans } from '../data/schema/plan'
import { provinceByCity } from '../services/gazetteer/cities'
import { isNews } from './bring'

/** Plans are found by the provinces of their cities: also those that were saved before the app knew of these. */
export async function bringProvinces(db: Database): Promise<void> {
  const rows = [...provinceByCity].map(([city, province]) => ({ city, province }))
  if (!await isNews(db, plans, rows))
    return
  await db.execute(sql`
    update ${plans} set keywords = lacking.provinces || ${plans.keywords} from (
      select id, string_agg(distinct province || ' ', '') as provinces
      from ${plans} cross join unnest(cities) as named(city) join json_to_recordset(${JSON.stringify(rows)}::json) as lies(city text, province text) using (city)
      where strpos(keywords, province) = 0 group by id
    ) lacking where lacking.id = ${plans.id}`)
}
