import type { SQL, SQLWrapper } from 'drizzle-orm'
import { sql } from 'drizzle-orm'

/** Whether a moment lies within the last so many seconds. One far ahead was noted by a clock that was wrong, and is over. */
export const isRecent = (at: SQLWrapper, seconds: number): SQL<boolean> => sql<boolean>`(${at} between now() - make_interval(secs => ${seconds}) and now() + interval '1 minute')`
