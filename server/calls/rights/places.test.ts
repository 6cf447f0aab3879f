/*
 * Gives testRights the calls on a place, its comments and collections, and on the author's log of
 * picked places.
 */
import { listPickedPlaces, logPlace } from '../../data/places/pickedPlaces'
import { author, everybody, testRights, users } from '../../testing/rights/frame'
import { place, thing } from '../../testing/rights/things'

/**
 * The id is read back from the first row of the author's list, so the place must be logged before
 * the list is read.
 */
const picked = thing(async (db, { author }) => {
  await logPlace(db, author, '断桥', { title: '断桥' })
  return (await listPickedPlaces(db, author, {}))[0]!.id
})

testRights({
  'map/Location getInfo': { who: everybody, fields: { id: place } },
  'map/Log removeLog': { who: author, fields: { id: picked } },

  'map.location.comment.Config getTag': { who: everybody, fields: { location_id: place } },
  'map.location.comment.Info addComment': { who: users, fields: { model: { location_id: place, score: 5, tag_list: [], content: '', images: [] } } },

  'map.location.Collect editData': { who: users, fields: { id: place, mode: 1 } },
  'map.location.Collect userIsCommentList': { who: everybody, fields: { location_list: [{ type: 'id', id: place }] } },
})
