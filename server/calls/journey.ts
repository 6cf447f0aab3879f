/*
 * Answers the app's calls about one user's journeys, from listing and reading to saving, removing
 * and counting. Each handler passes me.id on to the data functions, so a journey is looked up
 * together with its user. Saving takes one of two paths: a record with an id is changed, one
 * without is added.
 */
import type { journeyCalls } from '@contract/calls/journey'
import type { Handlers } from './handler'
import { isWhole } from '@contract/call'
import { wholeJourney } from '@contract/calls/journey'
import { addJourney, changeJourney, countAhead, listJourneys, readJourney, removeJourney } from '../data/journeys/journeys'
import { isOwnPicture } from '../services/bucket'
import { incomplete, noMore, ok, overtaken, refuse, signedIn } from './handler'

/**
 * One answer shared by reading, changing and removing, for when the journey isn't found.
 */
const gone = noMore('该行程已被删除')

export const journeyHandlers: Handlers<typeof journeyCalls> = {
  'journey/Traffic getList': signedIn(async ({ db, me }, { group, ...query }) => ok(await listJourneys(db, me.id, { ...query, kind: group }))),
  'journey/Traffic getInfo': signedIn(async ({ db, me }, { id }) => {
    const record = await readJourney(db, me.id, id)
    return record ? ok(record) : gone
  }),
  'journey/Traffic editData': signedIn(async ({ db, me, settings }, { model: { id, ...record }, from, key }) => {
    // Checked before either path, so a foreign picture stops a change as well as an addition. A
    // record without images passes.
    if (record.images?.some(image => !isOwnPicture(settings, image)))
      return refuse('请重新上传图片')
    if (id) {
      // The result has three outcomes: 'overtaken', another truthy value for success, or a falsy
      // one when there is nothing to change.
      const changed = await changeJourney(db, me.id, id, record, { from, key })
      // 'overtaken' is itself truthy, so it must be compared before the plain truth test, or it
      // would be answered as a success.
      return changed === 'overtaken' ? overtaken : changed ? ok(id, '修改成功') : gone
    }
    // Needed for additions alone: a change may carry just some of the fields.
    if (!isWhole(wholeJourney, record))
      return incomplete
    const added = await addJourney(db, me.id, record, key)
    // Its answer was lost, and he has deleted it since: what he has of it on his phone stays there.
    return await readJourney(db, me.id, added) ? ok(added, '添加成功') : refuse('该行程添加过，已被你删除。修改后可以重新添加')
  }),
  'journey/Traffic removeData': signedIn(async ({ db, me }, { id }) => await removeJourney(db, me.id, id) ? ok(true, '删除成功') : gone),
  'journey/Traffic getNotGoCount': signedIn(async ({ db, me }) => ok(await countAhead(db, me.id))),
}
