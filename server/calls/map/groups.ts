/*
 * Shows a group of places: its heading, and its places page by page, where the group's hot_note
 * takes the position of each place's own note.
 */
import type { mapGroupCalls } from '@contract/calls/map/groups'
import type { Handlers } from '../handler'
import { placesOfGroup, readGroup } from '../../data/places/groups'
import { ok, refuse } from '../handler'

export const mapGroupHandlers: Handlers<typeof mapGroupCalls> = {
  'map.location.Group getInfo': async ({ db }, { group_id }) => {
    const group = await readGroup(db, group_id)
    // Names the fields one by one, so anything else in the group's record stays out of the answer.
    return group ? ok({ name: group.name, note: group.note, top_image: group.image }) : refuse('景点合集不存在')
  },
  'map.location.Group getList': async ({ db }, { group_id, page }) =>
    ok((await placesOfGroup(db, group_id, page)).map(place => ({ ...place, note: place.hot_note }))),
}
