/*
 * Answers the calls for what a reader attaches to a plan: likes, collections, views, trips under
 * way, an entered pass, the note of who is editing, and checklist ticks. Setting something asks
 * for a right to the plan, while taking one's own mark back from the view log or the current trips
 * does not. Lists go through listMarked, which finds the plans by kind of mark.
 */
import type { planMarkCalls } from '@contract/calls/plan/marks'
import type { Handlers } from '../handler'
import { markPlan } from '../../data/marks'
import { sumBills } from '../../data/plans/bills'
import { countMarked, listMarked } from '../../data/plans/cards'
import { countDiaries } from '../../data/plans/diary'
import { currentEditor, markForOneself, noteEditor, openWithPass, readTicks, replaceTicks, setTick, viewPlan } from '../../data/plans/marks'
import { allowed, mayEdit, mayMark, mayRead } from '../../data/plans/rights'
import { onPlan } from '../guards'
import { guessing } from '../guessing'
import { ok, ownRows, refuse, signedIn } from '../handler'

const closed = refuse('该计划未公开')
const unwelcome = refuse('该计划未公开，或你与作者之间已拉黑')

type ListedMark = 'like' | 'collect' | 'view'

/** The reader's own marked plans; nobody has none. */
function listOf(kind: ListedMark) {
  return ownRows(async ({ db, me }, fields: { page?: number, search?: string }) =>
    (await listMarked(db, me.id, kind, fields)).map(data => ({ plan_id: data.id, data })))
}

/** Likes and collections: whoever sees the plan's card may set them. */
function toggleOf(kind: 'like' | 'collect', done: string, undone: string) {
  // The right travels into markPlan with the write instead of being asked beforehand, and a falsy
  // result means it was not met. The answer echoes type: 1 comes with done, 0 with undone.
  return signedIn(async ({ db, me }, { plan_id, type }: { plan_id: number, type: 0 | 1 }) =>
    await markPlan(db, me.id, plan_id, kind, type === 1, mayMark(me.id)) ? ok(type, type ? done : undone) : unwelcome)
}

/**
 * Passes are limited under a key of plan and user, such as 'pass of plan 7 by 3', so tries at one
 * plan don't count against another plan or user. Whoever may not edit gets a plain 0 or null from
 * editData and getNowEdit, but a refusal from userCanEdit.
 */
export const planMarkHandlers: Handlers<typeof planMarkCalls> = {
  'plan/Like edit': toggleOf('like', '点赞成功', '已取消点赞'),
  'plan/Like getList': listOf('like'),
  'plan/Collect edit': toggleOf('collect', '收藏成功', '已取消收藏'),
  'plan/Collect getList': listOf('collect'),

  'plan/View addView': async ({ db, me }, { plan_id }) => ok(await viewPlan(db, plan_id, me?.id, mayRead(me?.id))),
  'plan/View getLog': listOf('view'),
  'plan/View removeLog': signedIn(async ({ db, me }, { plan_id }) => {
    // No right is asked, so a plan that has been closed since can still be taken out of the log.
    await markForOneself(db, plan_id, me.id, 'view', false)
    return ok(true, '删除成功')
  }),

  'plan/Ing edit': signedIn(async ({ db, me }, { plan_id, type }) => {
    // Only starting needs the right to read. With type 0 the check is skipped, so a trip can be
    // ended after its plan was closed.
    if (type && !await allowed(db, plan_id, mayRead(me.id)))
      return closed
    await markForOneself(db, plan_id, me.id, 'ing', type === 1)
    return ok(type, type ? '行程已开始' : '行程已结束')
  }),
  'plan/Ing getCount': signedIn(async ({ db, me }) => ok(await countMarked(db, me.id, 'ing'))),
  'plan/Ing getList': ownRows(async ({ db, me }, fields) => {
    const cards = await listMarked(db, me.id, 'ing', fields)
    const ids = cards.map(card => card.id)
    // Both figures are fetched for all cards together and looked up by plan id below, which saves
    // a query for each card.
    const [diaries, spent] = [await countDiaries(db, ids, me.id), await sumBills(db, ids)]
    // The sum spent is shown to those in the plan: with 120 spent, a member gets 120 and another
    // reader 0. Plans without bills or diaries are missing from the maps and count as 0.
    return cards.map(data => ({
      plan_id: data.id,
      data,
      in_plan: data.in_plan,
      play_info: { user_count: data.joinUserInfoListCount, price_all: data.in_plan ? spent.get(data.id) ?? 0 : 0, log_count: diaries.get(data.id) ?? 0 },
    }))
  }),

  'plan/Pass addPlan': signedIn(guessing(({ me }, { plan_id }) => [[`pass of plan ${plan_id} by ${me.id}`, 10, 600]], async ({ db, me }, { plan_id, pass }) =>
    await openWithPass(db, plan_id, me.id, pass) ? ok(true, '验证成功') : refuse('密码错误'))),

  'plan/Edit editData': signedIn(onPlan(mayEdit, ok(0), async ({ db, me }, { plan_id }) => ok(await noteEditor(db, plan_id, me.id)))),
  'plan/Edit getNowEdit': onPlan(mayEdit, ok(null), async ({ db, me }, { plan_id }) => ok(await currentEditor(db, plan_id, me?.id) ?? null)),
  'plan/Edit userCanEdit': signedIn(onPlan(mayEdit, refuse('您没有编辑该计划的权限'), () => ok(true))),

  'plan/Cache getInventory': signedIn(async ({ db, me }, { plan_id }) => ok({ data_json: await readTicks(db, plan_id, me.id) })),
  'plan/Cache editInventory': signedIn(onPlan(mayRead, closed, async ({ db, me }, { plan_id, change, data_json }) => {
    // A single change wins when both fields are sent, and with neither nothing is written, though
    // the answer is still true. An array as data_json clears the ticks, since an empty object is
    // stored for it.
    if (change)
      await setTick(db, plan_id, me.id, change, change.isOk)
    else if (data_json)
      await replaceTicks(db, plan_id, me.id, Array.isArray(data_json) ? {} : data_json)
    return ok(true)
  })),
}
