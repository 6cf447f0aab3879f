/*
 * Makes a mood entry for one day, a mood of the author's own and a saved route, all under the
 * author's id, and gives them to testRights with the author as the one person named for each call.
 */
import { addOwnMood, keepMood } from '../../data/people/moods'
import { saveRoute } from '../../data/people/savedRoutes'
import { author, testRights } from '../../testing/rights/frame'
import { thing } from '../../testing/rights/things'

const picture = '/static/images/mood/happy.svg'

/**
 * The as const keeps the empty coordinates typed as the literal '' and not as string.
 */
const entry = {
  ...{ mood_image: picture, mood_name: '开心', user_images: [], user_note: '' },
  ...{ province_name: '', city_name: '', area_name: '', address: '', address_name: '', latitude: '' as const, longitude: '' as const },
}
const day = thing(async (db, { author }) => (await keepMood(db, author, '2026-05-01', entry))!)
const ownMood = thing((db, { author }) => addOwnMood(db, author, { image: picture, name: '出发' }))
const route = thing(async (db, { author }) => (await saveRoute(db, author, '%7B%7D'))!)

// What a person keeps for himself.
testRights({
  'sign/Log editSignLog': { who: author, fields: { id: day, user_image: [picture], user_note: '雾' } },
  'sign/Mood userRemove': { who: author, fields: { id: ownMood } },
  'Cache delData': { who: author, fields: { id: route } },
})
