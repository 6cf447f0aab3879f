import type { mapCommentCalls } from '@contract/calls/map/comments'
import type { Handlers } from '../handler'
import { checkIn, tagsOfPlace } from '../../data/places/visits'
import { ok, refuse, signedIn } from '../handler'

/** What can be said of any place. */
const usualTags = ['风景好', '值得一去', '适合拍照', '人少安静', '交通方便', '适合带娃', '性价比高', '需要排队']

export const mapCommentHandlers: Handlers<typeof mapCommentCalls> = {
  'map.location.comment.Config getTag': async ({ db }, { location_id }) => {
    const said = await tagsOfPlace(db, location_id)
    return ok([...new Set([...said, ...usualTags])].slice(0, 12).map(name => ({ name })))
  },
  'map.location.comment.Info addComment': signedIn(async ({ db, me }, { model: { sign_time, ...comment } }) => {
    const id = await checkIn(db, me.id, { ...comment, visitedAt: sign_time ? new Date(sign_time * 1000) : new Date() })
    return id ? ok(id, '打卡成功') : refuse('地点不存在')
  }),
}
