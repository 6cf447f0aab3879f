/*
 * Answers the calls that turn wishes, notes and pictures into plans, lines of text or tickets.
 * Plans take long, so they become tasks: the caller gets an id at once and asks for the outcome
 * later, and each such question first resumes the user's unfinished tasks. Pictures and tickets
 * are read while the caller waits.
 */
import type { aiCalls, AiTask } from '@contract/calls/ai'
import type { TaskKind, TaskRow } from '../../data/plans/tasks'
import type { Caller, Context, Handlers } from '../handler'
import { listTasks, readTask } from '../../data/plans/tasks'
import { timeText } from '../../data/timeText'
import { readPicture } from '../../planner/reader/readPicture'
import { resumeTasks, startTask } from '../../planner/tasks'
import { understandPhoto } from '../../planner/ticket/photo'
import { understandTicket } from '../../planner/ticket/understand'
import { readUpload } from '../../uploads/readUpload'
import { tooOften } from '../guessing'
import { ok, refuse, signedIn } from '../handler'
import { isTooFast } from '../pace'

type JourneyCalls = Pick<typeof aiCalls, Extract<keyof typeof aiCalls, `ai/Journey ${string}`>>

const groups: Partial<Record<TaskKind, AiTask['group']>> = { wish: '行程规划', note: '文本识别2.0', list: '文本识别' }
/**
 * Both reads below are limited to these kinds, which is why toTask can rely on a group for each
 * row it gets.
 */
const kinds = Object.keys(groups) as TaskKind[]
const statuses = { failed: -2, running: 0, done: 1 } as const

const MOST_PICTURE = 20_000_000

const unreadable = refuse('这张图片读不了，换一张试试')

/**
 * Gives undefined if the picture can't be read, but an empty list if it has no text; the callers
 * rely on the difference.
 */
function linesIn({ settings, me, signal }: Context & { me: Caller }, url: string, pixels?: number): Promise<string[] | undefined> {
  return readPicture(() => readUpload(settings, url, MOST_PICTURE), { who: me.id, signal }, pixels)
}

/** Each takes the server some time: of hundreds at once, everybody else would feel it. */
function plan(kind: 'wish' | 'note') {
  // The pace is checked first, so a request that comes too fast starts no task.
  return async (office: Context & { me: Caller }, { content, key }: { content: string, key?: string }) =>
    await isTooFast(office, 'task') ? tooOften : ok(await startTask(office, { userId: office.me.id, kind, content }, key))
}

export const journeyHandlers: Handlers<JourneyCalls> = {
  'ai/Journey aiPlan': signedIn(plan('wish')),
  'ai/Journey textToAiAuto': signedIn(plan('note')),

  'ai/Journey getLogList': signedIn(async (office, { page, search }) => {
    // Comes before the list is read, as what another process left undone would otherwise stay
    // running for good.
    await resumeTasks(office, office.me.id)
    return ok((await listTasks(office.db, office.me.id, kinds, { page, search })).map(toTask))
  }),

  'ai/Journey getLogInfo': signedIn(async (office, { id }) => {
    const { db, me } = office
    await resumeTasks(office, me.id)
    const task = await readTask(db, me.id, id, kinds)
    return task ? ok({ ...toTask(task), request: task.result, userInfo: task.user }) : refuse('没有找到这条记录')
  }),

  'ai/Journey getImgText': signedIn(async (context, { url }) => {
    const lines = await linesIn(context, url)
    if (!lines)
      return unreadable
    // Sent as a string that holds a JSON array, so the app has to parse it once more.
    return lines.length ? ok(JSON.stringify(lines)) : refuse('没有在图片里找到文字')
  }),

  'ai/Journey getTicketInfoFromText': signedIn(async ({ settings }, { content }) => ok(await understandTicket(settings, content) ?? {})),
  'ai/Journey getTicketInfo': signedIn(async (context, { url }) => {
    // Passed as a function of the size, so the same picture can be read again at another one.
    const ticket = await understandPhoto(context.settings, pixels => linesIn(context, url, pixels))
    return ticket ? ok(ticket) : unreadable
  }),
}

function toTask({ id, kind, status, name, content, createdAt, reason }: TaskRow): AiTask {
  return { id, group: groups[kind]!, status: statuses[status], name, content, timeStr: timeText(createdAt), reason }
}
