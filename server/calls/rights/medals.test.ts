/*
 * Gives testRights four medal calls, each with the people named for it and the fields to send.
 * Both suggestion calls work on one suggestion that the author saves first, and the edit sends the
 * same model back under another name.
 */
import { saveSuggestion } from '../../data/people/medalSuggestions'
import { author, everybody, testRights } from '../../testing/rights/frame'
import { authorId, thing } from '../../testing/rights/things'

const model = { name: '追雾人', note: '看过三次雾', kyes: '雾', images: [] }
const suggestion = thing(async (db, { author }) => (await saveSuggestion(db, author, { id: '', ...model }))!)

testRights({
  'user/Common getUserMedal': { who: everybody, fields: { user_id: authorId } },
  'medal/User getMedalInfo': { who: everybody, fields: { id: 1 } },
  'medal/Suggest getInfo': { who: author, fields: { id: suggestion } },
  'medal/Suggest editData': { who: author, fields: { model: { id: suggestion, ...model, name: '等雾人' } } },
})
