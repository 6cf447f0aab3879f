/*
 * States who may see and change journeys and car orders. Both belong to the one who made them, so
 * their rows list the author; looking at an offer and ordering a car are for any user.
 */
import { blankTravelRecord } from '@contract/records/journey'
import { orderCar } from '../../data/journeys/cars'
import { addJourney } from '../../data/journeys/journeys'
import { author, testRights, users } from '../../testing/rights/frame'
import { thing } from '../../testing/rights/things'

/**
 * The id is blanked after the spread, which would otherwise bring its own; the row that edits puts
 * the journey's id after the record for the same reason.
 */
const record = { ...blankTravelRecord(), id: undefined, start_latitude: 24.5, start_longitude: 118.1, start_time: 1, end_latitude: 40, end_longitude: 116.6, end_time: 2, price: 0 }
const journey = thing(async (db, { author }) => addJourney(db, author, record))
const car = thing((db, { author }) => orderCar(db, author, { name: '小满', phone: '13800000001' }))

// The 2 is a fixed id, not a thing made here.
testRights({
  'journey/Traffic getInfo': { who: author, fields: { id: journey } },
  'journey/Traffic editData': { who: author, fields: { model: { ...record, id: journey } } },
  'journey/Traffic removeData': { who: author, fields: { id: journey } },

  'baoche/Order getPreOrderInfo': { who: users, fields: { id: 2 } },
  'baoche/Order subOrder': { who: users, fields: { id: 2, user_name: '小满', user_phone: '13800000001' } },
  'baoche/Order getOrderInfo': { who: author, fields: { id: car } },
})
