/*
 * Answers the calls on the diary of a plan: reading it, choosing its readers, writing in it and
 * deleting from it. Rights are checked here by guards around a handler or by a question within it,
 * or the reader's id goes down to the data functions, which then decide. Writing takes one call
 * for new posts and changes alike, told apart by whether the id is above 0. Results of the data
 * functions are turned into replies here.
 */
import type { planDiaryCalls } from '@contract/calls/plan/diary'
import type { Handlers } from '../handler'
import { isWhole } from '@contract/call'
import { wholeDiaryPost } from '@contract/calls/plan/diary'
import { isBlockedBetween } from '../../data/people/friends'
import { asReadBy, countDiaries, listDiary, listDiaryPins, listOwnDiary, mayReadDiary, readDiaryPost, readPlayInfo, removeDiaryPost } from '../../data/plans/diary'
import { addDiaryPost, changeDiaryPost } from '../../data/plans/diarySave'
import { savePlan } from '../../data/plans/plans'
import { allowed, isAuthor, isMember } from '../../data/plans/rights'
import { isOwnPicture } from '../../services/bucket'
import { onPlan } from '../guards'
import { incomplete, noMore, ok, overtaken, ownRows, refuse, signedIn } from '../handler'
import { isTooFast, tooFast } from '../pace'

/** Longer than any address of ours. Those that were stored before stay. */
const LONGEST_ADDRESS = 300

/** What the expense book has of an entry. */
const ofBook = ['to_bill', 'buy_price', 'buy_name', 'group_icon', 'group_name'] as const

const closed = refuse('计划的主人未公开游记')
const gone = refuse('该游记已被删除，或不再对你开放')
/**
 * The keys are the words that addDiaryPost gives back instead of an id when it stores nothing.
 */
const refusals = { gone, outsider: refuse('您不是该计划的成员'), corrected: refuse('该游记已在别处修改过，请在游记中查看') }

/**
 * For the two lists a closed diary is answered with ok([]), as if it were empty; getPlanAuth is
 * the call that says it is closed.
 */
export const planDiaryHandlers: Handlers<typeof planDiaryCalls> = {
  'plan/Comment getList': onPlan(mayReadDiary, ok([]), async ({ db, me }, { plan_id, page }) => ok(await listDiary(db, plan_id, me?.id, page))),
  'plan/Comment getListMini': onPlan(mayReadDiary, ok([]), async ({ db, me }, { plan_id }) => ok(await listDiaryPins(db, plan_id, me?.id))),
  'plan/Comment getAll': ownRows(({ db, me }, { page }) => listOwnDiary(db, me.id, page)),
  // What somebody wrote stays his to read and to change, also when he has left.
  'plan/Comment getInfo': async ({ db, me }, { id }) => {
    const post = await readDiaryPost(db, id)
    if (!post)
      return noMore(gone.msg)
    // The block is asked about the writer of the post, who need not be the author of the plan.
    const isOpen = await allowed(db, post.plan_id, mayReadDiary(me?.id)) && !(me && await isBlockedBetween(db, me.id, post.user_id))
    return isOpen || post.user_id === me?.id ? ok(asReadBy(me?.id)(post)) : gone
  },
  'plan/Comment getCommentCount': async ({ db, me }, { plan_id }) => ok((await countDiaries(db, [plan_id], me?.id)).get(plan_id) ?? 0),
  'plan/Comment getPlayInfo': async ({ db, me }, { plan_id }) => {
    const info = await readPlayInfo(db, plan_id, me?.id)
    return info ? ok(info) : refuse('该计划的日志未公开')
  },
  'plan/Comment getPlanAuth': onPlan(mayReadDiary, closed, () => ok(true)),
  'plan/Comment editPlanAuth': signedIn(onPlan(isAuthor, refuse('仅作者可修改'), async ({ db, me }, { id, mode, ...origin }) =>
    await savePlan(db, me.id, id, { comment_show_auth: mode }, origin) === true ? ok(true, '权限修改成功') : overtaken)),

  'plan/Comment addData': signedIn(async ({ db, me, settings }, { model, from, key }) => {
    // Only a change that speaks of the expense needs membership, so one who has left may still
    // correct his text. An undefined field isn't spoken of, but false or '' is.
    if (model.id > 0 && ofBook.some(field => model[field] !== undefined) && !await allowed(db, model.plan_id, isMember(me.id)))
      return refuse('您不是该计划的成员，不能修改费用')
    const { images = [] } = model
    const long = images.filter(image => image.length > LONGEST_ADDRESS)
    // The stored post is read only if an address is too long. A new post has none stored, so a
    // long address is refused there; in a change it passes if the post has it already.
    const stored = long.length ? (await readDiaryPost(db, model.id))?.images : []
    if (!images.every(image => isOwnPicture(settings, image)) || !long.every(image => stored?.includes(image)))
      return refuse('请重新上传图片')
    if (await isTooFast({ db, me }, 'diary'))
      return tooFast
    if (model.id > 0) {
      const changed = await changeDiaryPost(db, me.id, model, { from, key })
      // 'overtaken' is a truthy string, so it has to be asked for before the test for success.
      return changed === 'overtaken' ? overtaken : changed ? ok(model.id, '修改成功') : gone
    }
    // A change may bring single fields, but a new post must be complete.
    if (!isWhole(wholeDiaryPost, model))
      return incomplete
    // A number is the id of the post; anything else names one of the refusals above.
    const added = await addDiaryPost(db, me.id, model, key)
    return typeof added === 'number' ? ok(added, '记录成功') : refusals[added]
  }),
  'plan/Comment deleteData': signedIn(async ({ db, me }, { id }) =>
    await removeDiaryPost(db, me.id, id) ? ok(true, '删除成功') : refuse('只能删除自己的游记')),
}
