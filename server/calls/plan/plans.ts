/*
 * Answers the calls that open, save, copy, remove and sort plans, turning what the data layer
 * returns into a reply with a code and a message. Saving and copying run their checks first and
 * write last, so a refusal leaves no half-made plan. Both go through the same limit on new plans.
 * A write that finds nothing to change comes back falsy, and only then is the reason looked up.
 */
import type { plansCalls } from '@contract/calls/plan/plans'
import type { PlanContent } from '@contract/records/plan'
import type { Database } from '../../data/database'
import type { Caller, Context, Handlers } from '../handler'
import { readCard } from '../../data/plans/cards'
import { EMPTY_CONTENT } from '../../data/plans/content'
import { readTicks } from '../../data/plans/marks'
import { beginPlan, copyPlan, everExisted, exists, findBegun, readPlan, removePlan, savePlan, sortPlan } from '../../data/plans/plans'
import { allowed, isAuthor } from '../../data/plans/rights'
import { isFull } from '../../data/plans/room'
import { isOwnPicture } from '../../services/bucket'
import { onPlan } from '../guards'
import { ok, refuse, signedIn } from '../handler'
import { isTooFast, tooFast } from '../pace'
import { copyCodeOf } from './copying'
import { readDays, toDetail, toLocked } from './detail'
import { feedHandlers } from './feeds'
import { dropReaderMarks } from './readerMarks'

const gone = refuse('计划已被删除')
const notYours = refuse('您没有权限修改该计划')
/**
 * Runs after a failed write, so the extra query costs nothing when saving works. A plan that still
 * exists means the caller lacked the right to change it.
 */
const whyNot = async (db: Database, planId: number) => await exists(db, planId) ? notYours : gone
const full = refuse('计划占用的空间已满，请先删除不需要的计划')
const authorFull = refuse('计划作者的空间已满，请他先删除不需要的计划')
/**
 * Keyed by the codes that copyCodeOf gives when copying is not allowed; a further code there needs
 * its message here.
 */
const copyRefusals = { 3: '原作者禁止复制', 4: '追踪作者后才可复制', 5: '付费后才可复制' }

/** Why somebody can't have another plan, if so. */
async function tooMany(context: Context & { me: Caller }) {
  // Pace is checked before space, so somebody who is over both limits hears about the pace.
  // Undefined means go ahead.
  if (await isTooFast(context, 'plan'))
    return tooFast
  return await isFull(context.db, context.me.id) ? full : undefined
}

/** Ten times what long trips have. More would keep everybody busy who opens, draws or checks the plan. */
const MOST_ITEMS = 2000
/**
 * Each component counts as one, plus one for each of its links: a day with three components, one
 * of them holding two links, makes 5.
 */
const countItems = ({ list }: PlanContent) => list.reduce((sum, { componentList }) => sum + componentList.reduce((sum, { link }) => sum + 1 + (link?.length ?? 0), 0), 0)

/**
 * The feed handlers are spread first, so a handler below would win over one of the same name.
 */
export const plansHandlers: Handlers<typeof plansCalls> = {
  ...feedHandlers,

  'plan/Plan getData': async ({ db, me }, { plan_id, mini }) => {
    const stored = await readPlan(db, me?.id, plan_id)
    if (!stored)
      return await everExisted(db, plan_id) ? gone : ok(null, '内容不存在')
    // An author who may not read their own plan is told it is deleted. Others get code 3 with a
    // reduced view to show in its place.
    if (!stored.mayRead)
      return stored.plan.userId === me?.id ? gone : { code: 3, msg: '该计划未公开', data: toLocked(stored, await readCard(db, me?.id, plan_id)) }
    return ok(toDetail(stored, me?.id, mini ? EMPTY_CONTENT : await readDays(db, me?.id, stored)))
  },

  'plan/Plan editPlan': signedIn(async (context, { model: { id, version, ...fields }, key }) => {
    const { db, me } = context
    // Counted before any query runs. Exactly 2000 items still pass.
    if (fields.plan_json && countItems(fields.plan_json) > MOST_ITEMS)
      return refuse(`一份计划最多${MOST_ITEMS}项，请分成几份`)
    if (fields.plan_json)
      await dropReaderMarks(fields.plan_json, () => readTicks(db, id, me.id))
    // One that is sent again is there already.
    const refusal = id <= 0 && !await findBegun(db, me.id, key) && await tooMany(context)
    if (refusal)
      return refusal
    // An id of zero or below stands for a plan not stored yet. The key goes along in both cases,
    // the version only when an existing plan is saved.
    const saved = id <= 0 ? await beginPlan(db, me.id, fields, key) : await savePlan(db, me.id, id, fields, { version, key })
    if (saved === 'full')
      return await allowed(db, id, isAuthor(me.id)) ? full : authorFull
    // An object means the save met a newer state, which is sent back so that the caller can go on
    // from it.
    if (typeof saved === 'object')
      return { code: 6, msg: '计划已被其他成员修改', data: saved.newer }
    if (!saved)
      return whyNot(db, id)
    return typeof saved === 'number' ? ok(saved, '创建成功') : ok(id, '保存成功')
  }),

  'plan/Plan getBegun': signedIn(async ({ db, me }, { key }) => ok(await findBegun(db, me.id, key))),

  'plan/Plan editImage': signedIn(async ({ db, me, settings }, { plan_id, image }) => {
    if (!isOwnPicture(settings, image))
      return refuse('请重新上传图片')
    return await savePlan(db, me.id, plan_id, { image }) ? ok(true, '封面已更换') : whyNot(db, plan_id)
  }),

  'plan/Plan copyPlan': signedIn(async (context, { plan_id, name = '' }) => {
    const { db, me } = context
    const stored = await readPlan(db, me.id, plan_id)
    if (!stored)
      return gone
    if (!stored.mayRead)
      return refuse('该计划未公开，或你与作者之间已拉黑')
    const code = copyCodeOf(stored, me.id)
    // Code 1 is the only one that lets the copy go on, and the plan limits are checked only after
    // it.
    if (code !== 1)
      return { code, msg: copyRefusals[code] }
    const refusal = await tooMany(context)
    if (refusal)
      return refusal
    const copy = await copyPlan(db, me.id, stored, name.trim())
    return copy ? ok(copy, '复制成功') : gone
  }),

  'plan/Plan removePlan': signedIn(async ({ db, me }, { plan_id }) =>
    await removePlan(db, me.id, plan_id) ? ok(true, '删除成功') : refuse('只有作者可以删除计划')),

  'plan/Plan editTop': signedIn(onPlan(isAuthor, notYours, async ({ db }, { id, mode }) => {
    // Mode 1 is stored as true and mode 0 as false.
    await sortPlan(db, id, { isTop: mode === 1 })
    return ok(mode, mode ? '置顶成功' : '已取消置顶')
  })),

  'plan/Plan setPlanFinish': signedIn(onPlan(isAuthor, notYours, async ({ db }, { plan_id, mode }) => {
    await sortPlan(db, plan_id, { isFinish: mode === 1 })
    return ok(mode, mode ? '归档成功' : '取消归档成功')
  })),
}
