/*
 * Keeps the introductions that users write for places, and has one written for a place that has
 * none. A user's text is cleaned first, then tested for content and pace, and then changed or
 * added. The written one runs between beginWriting and endWriting, which must stay paired.
 */
import type { mapAmendCalls } from '@contract/calls/map/amend'
import type { Handlers } from '../handler'
import { beginWriting, changeIntroduction, endWriting, introduce, introductionsOf, ownIntroductions, readIntroduction, removeIntroduction } from '../../data/places/introductions'
import { getPlace } from '../../data/places/places'
import { describePlace } from '../../planner/describePlace'
import { cleanHtml, saysSomething } from '../../services/cleanHtml'
import { ok, ownRows, refuse, signedIn } from '../handler'
import { isTooFast, tooFast } from '../pace'

export const mapAmendHandlers: Handlers<typeof mapAmendCalls> = {
  'map.location.Amend editData': signedIn(async ({ db, me, settings }, { model, key }) => {
    // The cleaned text is what gets tested and stored, so markup that cleans down to nothing is
    // refused as empty.
    const content = cleanHtml(settings, model.content)
    if (!saysSomething(content))
      return refuse('提交内容不得为空')
    // Stands before the split, so changes are held to the same pace as new introductions.
    if (await isTooFast({ db, me }, 'introduction'))
      return tooFast
    if (model.id)
      return await changeIntroduction(db, me.id, model.id, content) ? ok(model.id, '提交成功') : refuse('记录不存在')
    // An empty result means the place wasn't found; an id may also belong to an earlier sending
    // with the same key.
    const id = await introduce(db, me.id, model.location_id, content, key)
    if (!id)
      return refuse('地点不存在')
    // Its answer was lost, and he has deleted it since: what he has of it on his phone stays there.
    return await readIntroduction(db, id) ? ok(id, '提交成功') : refuse('这段介绍已被你删除。修改后可以重新提交')
  }),
  'map.location.Amend getLogInfo': async ({ db }, { id }) => {
    const introduction = await readIntroduction(db, id)
    return introduction ? ok(introduction) : refuse('记录不存在')
  },
  'map.location.Amend getLocationLog': async ({ db, me }, { location_id, page }) => ok(await introductionsOf(db, me?.id, location_id, page)),
  'map.location.Amend getMyLog': ownRows(({ db, me }, { location_id, page }) => ownIntroductions(db, me.id, location_id, page)),
  'map.location.Amend remove': signedIn(async ({ db, me }, { id }) =>
    await removeIntroduction(db, me.id, id) ? ok(true, '删除成功') : refuse('记录不存在')),

  'map.location.Ai getAiLocationContent': signedIn(async ({ db, me, settings }, { location_id }) => {
    const place = await getPlace(db, me.id, location_id)
    if (!place)
      return refuse('地点不存在')
    // Answers before anything is begun, so a place that has its text isn't described again.
    if (place.content)
      return ok(true)
    // Lets one request go on to the writing while others are told to come back later.
    if (!await beginWriting(db, location_id))
      return refuse('正在撰写介绍，请稍后再来看看')
    // A failure becomes an empty text, so that endWriting below is still reached and the place
    // isn't left marked as being written.
    const content = await describePlace(settings, place).catch(() => '')
    // Called with an empty text too, since it has to close what beginWriting opened.
    await endWriting(db, location_id, content)
    return content ? ok(true) : refuse('还不了解这个地方，你可以来写第一段介绍')
  }),
}
