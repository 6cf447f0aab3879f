import type { Database } from '../data/database'
import type { PlannerTask, TaskKind } from '../data/plans/tasks'
import type { ModelSettings } from './model/ask'
import { once } from '../data/once'
import { addTask, endTask, keepTask, takeOverTasks } from '../data/plans/tasks'
import { fairLine } from '../fairLine'
import { workOut } from './index'
import { Refusal } from './refusal'

interface Office { db: Database, settings: ModelSettings }

const SIGN_OF_LIFE = 5000
const MOST_TRIES = 3

/** Most wait for a language model, which may take minutes. */
const inTurn = fairLine({ places: 50, each: 2 })

/** Accepts what a user asks for and works on it while he does something else. Asked for again under its key, it stays one task. */
export async function startTask(office: Office, task: { userId: number, kind: TaskKind, content: string, name?: string }, key?: string): Promise<number> {
  let added: PlannerTask | undefined
  const add = async (tx: Database) => (added = await addTask(tx, task)).id
  const id = await once(office.db, { userId: task.userId, kind: 'task', key, content: task }, add, add)
  if (added)
    void work(office, added)
  return id
}

/** Takes up what another process left undone when it ended. */
export async function resumeTasks(office: Office, userId: number): Promise<void> {
  for (const task of await takeOverTasks(office.db, userId))
    void work(office, task)
}

async function work({ db, settings }: Office, { id, userId, kind, content, name, tries }: PlannerTask): Promise<void> {
  // Those that wait for their turn show signs of life, too.
  const keeping = setInterval(() => keepTask(db, id).catch(() => {}), SIGN_OF_LIFE).unref()
  try {
    if (tries > MOST_TRIES)
      throw new Refusal('试了几次都没有完成')
    const outcome = await inTurn({ who: userId }, () => workOut(kind, content, settings, userId))
    await endTask(db, id, { status: 'done', name: name || outcome.name, result: JSON.stringify(outcome.result) })
  }
  catch (error) {
    if (!(error instanceof Refusal))
      console.error('A planner task failed:', error)
    const reason = error instanceof Refusal ? error.message : '规划服务出了点问题'
    // Without the database the task stays as it is, and is taken up again.
    await endTask(db, id, { status: 'failed', reason }).catch(() => {})
  }
  finally {
    clearInterval(keeping)
  }
}
