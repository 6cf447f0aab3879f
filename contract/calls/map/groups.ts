/*
 * Calls that read a group of places by its id: the group itself, and its places in pages, each
 * with a note.
 */
import type { PlaceGroup, PlaceRecord } from '../../records/place'
import { call, id, page } from '../../call'

export const mapGroupCalls = {
  'map.location.Group getInfo': call({ group_id: id }).answers<PlaceGroup>(),
  'map.location.Group getList': call({ page, group_id: id }).answers<(PlaceRecord & { note: string })[]>(),
}
