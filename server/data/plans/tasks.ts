/*
 * Stores the tasks that users give the planner and tracks whether somebody still works on them. A
 * row comes in through addTask, is renewed by keepTask during the work and gets its outcome from
 * endTask; a running one that falls silent is claimed through takeOverTasks. Listing, reading and
 * removing match owner and kinds in the query itself, while keepTask and endTask go by id alone,
 * so their caller must already hold the task.
 */
import type { Author } from '@contract/records/user'
import type { Database } from '../database'
import { and, desc, eq, getTableColumns, ilike, inArray, not, or, sql } from 'drizzle-orm'
import { authorFields, toAuthor } from '../people/author'
import { isRecent } from '../recent'
import { plannerTasks } from '../schema/task'
import { users } from '../schema/user'
import { containing } from '../search'

const PAGE = 20

export type PlannerTask = typeof plannerTasks.$inferSelect
export type TaskKind = PlannerTask['kind']
/** Lists leave out what takes room. */
export type TaskRow = Omit<PlannerTask, 'result'>

/**
 * Dropped from the selection itself, so a list query doesn't even fetch the results; the columns
 * left match TaskRow.
 */
const { result: _, ...row } = getTableColumns(plannerTasks)

export async function addTask(db: Database, task: Pick<PlannerTask, 'userId' | 'kind' | 'content'> & { name?: string }): Promise<PlannerTask> {
  const [added] = await db.insert(plannerTasks).values(task).returning()
  return added!
}

/** The user's own, the newest first. */
export function listTasks(db: Database, userId: number, kinds: TaskKind[], { page = 1, search = '' }: { page?: number, search?: string }): Promise<TaskRow[]> {
  // A blank search leaves this undefined, which and() skips, so the list isn't narrowed.
  const found = search.trim() ? or(ilike(plannerTasks.name, containing(search)), ilike(plannerTasks.content, containing(search))) : undefined
  // Pages start at 1: page 3 skips 40 rows and returns the next 20 at most.
  return db.select(row).from(plannerTasks).where(and(eq(plannerTasks.userId, userId), inArray(plannerTasks.kind, kinds), found)).orderBy(desc(plannerTasks.id)).limit(PAGE).offset((page - 1) * PAGE)
}

/** With the user who asked. */
export async function readTask(db: Database, userId: number, id: number, kinds: TaskKind[]): Promise<PlannerTask & { user: Author } | undefined> {
  const [found] = await db.select({ task: getTableColumns(plannerTasks), author: authorFields }).from(plannerTasks).innerJoin(users, eq(users.id, plannerTasks.userId)).where(and(eq(plannerTasks.id, id), eq(plannerTasks.userId, userId), inArray(plannerTasks.kind, kinds)))
  return found && { ...found.task, user: toAuthor(found.author) }
}

export async function removeTask(db: Database, userId: number, id: number, kinds: TaskKind[]): Promise<boolean> {
  // Another user's task, or one of another kind, isn't matched and answers false, just like an id
  // that doesn't exist.
  const removed = await db.delete(plannerTasks).where(and(eq(plannerTasks.id, id), eq(plannerTasks.userId, userId), inArray(plannerTasks.kind, kinds))).returning({ id: plannerTasks.id })
  return removed.length > 0
}

/**
 * Fields left out keep their stored values, but at least one must be given: Drizzle throws on an
 * empty set.
 */
export async function endTask(db: Database, id: number, outcome: Partial<Pick<PlannerTask, 'status' | 'name' | 'result' | 'reason'>>): Promise<void> {
  await db.update(plannerTasks).set(outcome).where(eq(plannerTasks.id, id))
}

export async function keepTask(db: Database, id: number): Promise<void> {
  await db.update(plannerTasks).set({ workedAt: sql`now()` }).where(eq(plannerTasks.id, id))
}

/** Without a sign of work for so many seconds, the process that worked on a task is gone. */
const SILENCE = 20

/** The user's tasks that nobody works on any more; whoever gets them here has them alone. */
export function takeOverTasks(db: Database, userId: number): Promise<PlannerTask[]> {
  // Finding and claiming are one statement: a second caller waits for the row lock, then meets the
  // renewed workedAt and passes the row by. The returned tries already counts this take-over.
  return db.update(plannerTasks)
    .set({ workedAt: sql`now()`, tries: sql`${plannerTasks.tries} + 1` })
    .where(and(eq(plannerTasks.userId, userId), eq(plannerTasks.status, 'running'), not(isRecent(plannerTasks.workedAt, SILENCE))))
    .returning()
}
