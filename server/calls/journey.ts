import type { journeyCalls } from '@contract/calls/journey'
import type { Handlers } from './handler'
import { countAhead, listJourneys, readJourney, removeJourney, saveJourney } from '../data/journeys/journeys'
import { isOwnPicture } from '../services/bucket'
import { ok, refuse, signedIn } from './handler'

const gone = refuse('该行程已被删除')

export const journeyHandlers: Handlers<typeof journeyCalls> = {
  'journey/Traffic getList': signedIn(async ({ db, me }, { page, group }) => ok(await listJourneys(db, me.id, { page, kind: group }))),
  'journey/Traffic getInfo': signedIn(async ({ db, me }, { id }) => {
    const record = await readJourney(db, me.id, id)
    return record ? ok(record) : gone
  }),
  'journey/Traffic editData': signedIn(async ({ db, me, settings }, { model, key }) => {
    if (!model.images.every(image => isOwnPicture(settings, image)))
      return refuse('请重新上传图片')
    const id = await saveJourney(db, me.id, model, key)
    return id ? ok(id, model.id ? '修改成功' : '添加成功') : gone
  }),
  'journey/Traffic removeData': signedIn(async ({ db, me }, { id }) => await removeJourney(db, me.id, id) ? ok(true, '删除成功') : gone),
  'journey/Traffic getNotGoCount': signedIn(async ({ db, me }) => ok(await countAhead(db, me.id))),
}
