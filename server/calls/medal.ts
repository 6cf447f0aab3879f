/*
 * Answers for medals and for the suggestions of new ones. Medals are given while the unseen ones
 * are being counted, not when something is done to earn them, so the count should be asked for
 * before the list. Suggestions can be edited by their user until they have been decided.
 */
import type { medalCalls } from '@contract/calls/medal'
import type { Handlers } from './handler'
import { awardMedals, countNewMedals, listMedals, listNewMedals, markMedalsSeen, readMedal } from '../data/people/medals'
import { listSuggestions, readSuggestion, saveSuggestion } from '../data/people/medalSuggestions'
import { isOwnPicture } from '../services/bucket'
import { noMore, ok, ownRows, refuse, signedIn } from './handler'

export const medalHandlers: Handlers<typeof medalCalls> = {
  'medal/User getMedalList': async ({ db, me }) => ok(await listMedals(db, me?.id)),
  'medal/User getMedalInfo': async ({ db, me }, { id }) => {
    const medal = await readMedal(db, me?.id, id)
    return medal ? ok(medal) : refuse('成就不存在')
  },
  'medal/User getNotSeeCount': async ({ db, me }) => {
    // Someone not signed in gets 0 rather than a refusal.
    if (!me)
      return ok(0)
    // Must come before the count, or a medal earned just now would be missing from this answer.
    await awardMedals(db, me.id)
    return ok(await countNewMedals(db, me.id))
  },
  'medal/User getNotSeeList': ownRows(({ db, me }) => listNewMedals(db, me.id)),
  'medal/User setSee': signedIn(async ({ db, me }) => {
    // Ends the news for now: the count then leaves these medals out.
    await markMedalsSeen(db, me.id)
    return ok(true)
  }),

  'medal/Suggest getList': signedIn(async ({ db, me }, { page }) => ok(await listSuggestions(db, me.id, page))),
  'medal/Suggest getInfo': signedIn(async ({ db, me }, { id }) => {
    const suggestion = await readSuggestion(db, me.id, id)
    return suggestion ? ok(suggestion) : noMore('该建议不存在')
  }),
  'medal/Suggest editData': signedIn(async ({ db, me, settings }, { model, key }) => {
    // A suggestion without pictures passes, as every is true for an empty list.
    if (!model.images.every(image => isOwnPicture(settings, image)))
      return refuse('请重新上传图片')
    // No id comes back when the suggestion can't be edited any longer. The model's own id decides
    // between the two success messages.
    const id = await saveSuggestion(db, me.id, model, key)
    return id ? ok(id, model.id ? '修改成功' : '提交成功') : refuse('该建议已审核，无法继续编辑')
  }),
}
