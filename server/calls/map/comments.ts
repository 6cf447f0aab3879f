/*
 * Handles check-ins at places: adding, moving in time, deleting and liking them, and reading the
 * comments and tags that came with them. A new check-in passes three tests before it is stored:
 * its pictures, its time and the user's pace. Times come from the app in seconds and are turned
 * into dates here.
 */
import type { mapCommentCalls } from '@contract/calls/map/comments'
import type { Handlers } from '../handler'
import { countSeasons, hotPlaceComments, likeCheckIn, listPlaceComments, ownPlaceComments } from '../../data/places/comments'
import { checkIn, hasVisit, listVisits, moveVisit, removeVisit, tagsOfPlace } from '../../data/places/visits'
import { isOwnPicture } from '../../services/bucket'
import { ok, ownRows, refuse, signedIn } from '../handler'
import { isTooFast, tooFast } from '../pace'

/** What can be said of any place. */
const usualTags = ['风景好', '值得一去', '适合拍照', '人少安静', '交通方便', '适合带娃', '性价比高', '需要排队']

/**
 * The shared answer for deleting, moving or liking a check-in that isn't found.
 */
const gone = refuse('打卡记录不存在')
const toDate = (seconds: number) => new Date(seconds * 1000)

/**
 * Shared by adding and moving, so that a time refused for a new check-in can't be set afterwards.
 */
const ahead = refuse('打卡时间不能晚于现在')
/** It is what clocks show at the place: in the Pacific up to six hours more than in China, and phones' own differ by some minutes. */
const isAhead = (seconds = 0) => seconds * 1000 > Date.now() + 6 * 3_600_000 + 600_000

export const mapCommentHandlers: Handlers<typeof mapCommentCalls> = {
  'map.location.comment.Config getTag': async ({ db }, { location_id }) => {
    const said = await tagsOfPlace(db, location_id)
    // What visitors said comes first, and the usual tags fill up to twelve. With five said tags
    // that are not among the usual eight, seven usual ones still fit.
    return ok([...new Set([...said, ...usualTags])].slice(0, 12).map(name => ({ name })))
  },
  'map.location.comment.Info addComment': signedIn(async ({ db, me, settings }, { model: { sign_time, ...comment }, key }) => {
    // An empty list passes, so a check-in needs no picture.
    if (!comment.images.every(image => isOwnPicture(settings, image)))
      return refuse('请重新上传图片')
    // With the server's clock at 12:00, times up to 18:10 pass. A time left out counts as 0 here
    // and passes too.
    if (isAhead(sign_time))
      return ahead
    if (await isTooFast({ db, me }, 'visit'))
      return tooFast
    // No time, or 0, is stored as now. The key goes along so that a repeated sending can be told
    // from a second visit.
    const id = await checkIn(db, me.id, { ...comment, visitedAt: sign_time ? toDate(sign_time) : new Date() }, key)
    if (!id)
      return refuse('地点不存在')
    // Its answer was lost, and he has deleted it since: what he has of it on his phone stays there.
    return await hasVisit(db, me.id, id) ? ok(id, '打卡成功') : refuse('这次打卡已被你删除。修改后可以重新提交')
  }),
  'map.location.comment.Info deleteComment': signedIn(async ({ db, me }, { id }) => await removeVisit(db, me.id, id) ? ok(true, '删除成功') : gone),
  'map.location.comment.Info editSignTime': signedIn(async ({ db, me }, { id, sign_time }) => {
    // The same limit as for adding; times in the past are not restricted here.
    if (isAhead(sign_time))
      return ahead
    return await moveVisit(db, me.id, id, toDate(sign_time)) ? ok(true, '修改成功') : gone
  }),
  'map.location.comment.Like editData': signedIn(async ({ db, me }, { id, mode }) => await likeCheckIn(db, me.id, id, mode === 1) ? ok(mode) : gone),

  'map.location.comment.Info getTimeTag': async ({ db, me }, { location_id }) => ok(await countSeasons(db, me?.id, location_id)),
  'map.location.comment.Info getHotComment': async ({ db, me }, { location_id }) => ok(await hotPlaceComments(db, me?.id, location_id)),
  'map.location.comment.Info getAllComment': async ({ db, me }, { location_id, ...query }) => ok(await listPlaceComments(db, me?.id, location_id, query)),
  'map.location.comment.Info myLocationComment': ownRows(({ db, me }, { location_id }) => ownPlaceComments(db, me.id, location_id)),

  'map.location.Collect getMyLogFinish': ownRows(({ db, me }, query) => listVisits(db, me.id, query)),
}
