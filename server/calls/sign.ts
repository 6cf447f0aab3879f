/*
 * Serves the daily mood record and the moods people add for themselves. Handlers check the
 * pictures they are sent before writing, hand the caller's own id to the data functions and turn
 * what comes back into a reply. An empty result becomes a refusal that says what was missing or
 * already there.
 */
import type { signCalls } from '@contract/calls/sign'
import type { Handlers } from './handler'
import { addOwnMood, changeMood, countMoods, dayOf, keepMood, listMoods, listOwnMoods, monthOf, moodPictures, readMonth, readMood, removeOwnMood, systemMoods } from '../data/people/moods'
import { isOwnPicture } from '../services/bucket'
import { noMore, ok, overtaken, ownRows, refuse, signedIn } from './handler'

const foreign = refuse('请重新上传图片')
const gone = noMore('该天暂无签到')

/** Moods are their user's own. */
export const signHandlers: Handlers<typeof signCalls> = {
  'sign/Log getDayIsSign': async ({ db, me }, { day }) => {
    // A guest has no mood to read, so he is told `is_sign: false` with empty texts and isn't
    // refused.
    const mood = me && await readMood(db, me.id, dayOf(day))
    return ok({ is_sign: Boolean(mood), mood_name: mood?.mood_name ?? '', mood_image: mood?.mood_image ?? '' })
  },
  'sign/Log getLogCalendar': signedIn(async ({ db, me }, { time }) => ok(await readMonth(db, me.id, monthOf(time)))),
  'sign/Log getLogGroupMonthCount': signedIn(async ({ db, me }, { time }) => ok(await countMoods(db, me.id, monthOf(time)))),
  'sign/Log getLog': signedIn(async ({ db, me }, { page }) => ok(await listMoods(db, me.id, page))),
  'sign/Log getDayInfo': signedIn(async ({ db, me }, { time }) => {
    // `time` goes in as it came, without `dayOf`, which would swap a day further back for today.
    const mood = await readMood(db, me.id, time)
    return mood ? ok(mood) : gone
  }),
  'sign/Log userSign': signedIn(async ({ db, me, settings }, { day, key, ...entry }) => {
    // `mood_image` comes from the client too, so it is checked along with the user's pictures. One
    // that fails refuses the whole entry before anything is kept.
    if (![entry.mood_image, ...entry.user_images].every(image => isOwnPicture(settings, image)))
      return foreign
    // A repeat with the same key gets the first id back, while another key on the same day gets
    // nothing and is refused.
    const id = await keepMood(db, me.id, dayOf(day), entry, key)
    return id ? ok(id, '签到成功') : refuse('今日心情已打卡')
  }),
  'sign/Log editSignLog': signedIn(async ({ db, me, settings }, { id, from, key, ...changes }) => {
    // An edit may leave `user_image` out; then there is nothing to check.
    if (changes.user_image?.some(image => !isOwnPicture(settings, image)))
      return foreign
    const changed = await changeMood(db, me.id, id, changes, { from, key })
    // 'overtaken' is itself truthy, so it has to be tested before `changed`, or it would be
    // reported as a success.
    return changed === 'overtaken' ? overtaken : changed ? ok(true, '修改成功') : gone
  }),

  'sign/Mood getConfig': () => ok(systemMoods),
  'sign/Mood getUserList': ownRows(({ db, me }) => listOwnMoods(db, me.id)),
  'sign/Mood getImgList': () => ok(moodPictures.map(image => ({ image }))),
  'sign/Mood userAdd': signedIn(async ({ db, me }, mood) =>
    moodPictures.includes(mood.image) ? ok(await addOwnMood(db, me.id, mood), '添加成功') : refuse('请选择心情图标')),
  'sign/Mood userRemove': signedIn(async ({ db, me }, { id }) =>
    await removeOwnMood(db, me.id, id) ? ok(true, '移除成功') : refuse('该心情不存在')),
}
