/*
 * Prepares what visitors find or leave at a place and in its city: visits, introductions, groups,
 * articles, tags and shops. What the author writes goes through the data functions under his id,
 * so that the rows for the author alone have an owner to go by, while the rest is put straight
 * into the tables. The table then asks for each by its id, or by place or city with needs naming
 * the row that should turn up.
 */
import { introduce } from '../../data/places/introductions'
import { addPlace } from '../../data/places/places'
import { checkIn } from '../../data/places/visits'
import { articles, books, cityTags, placeGroups, stores } from '../../data/schema/city'
import { places } from '../../data/schema/place'
import { author, everybody, testRights, users } from '../../testing/rights/frame'
import { place, thing } from '../../testing/rights/things'

const quanzhou = '350500'
/**
 * Spread into each row that has coordinates, so the places and the shop lie on the same spot.
 */
const spot = { latitude: 24.9, longitude: 118.58 }

/**
 * The visit is dated at the start of 1970, far from the 1_700_000_000 that editSignTime sends, so
 * the new time is a real change.
 */
const visit = thing(async (db, { author }) =>
  (await checkIn(db, author, { location_id: await place(), score: 5, tag_list: [], content: '很好', images: [], visitedAt: new Date(0) }))!)
const introduction = thing(async (db, { author }) => (await introduce(db, author, await place(), '<p>湖</p>'))!)
/**
 * This place has a note of its own, which gives the call for generated content some text about it
 * to go on.
 */
const described = thing(async (db) => {
  const [row] = await db.insert(places).values({ name: '石桥', note: '宋代的桥。', ...spot }).returning()
  return row!.id
})
/**
 * The group gets the fixed id 1, so that is returned without reading the row back. It lists the
 * place by id, which therefore has to exist first.
 */
const group = thing(async (db) => {
  await db.insert(placeGroups).values({ id: 1, cityCode: quanzhou, name: '必看', image: '', places: [await place()] })
  return 1
})
/**
 * Each call of this makes a new maker, here for an article in the book of a city or of the system.
 * The book is stored before the article that names it by its code.
 */
function article(book: string, id: number) {
  return thing(async (db) => {
    await db.insert(books).values({ code: book, name: '' })
    await db.insert(articles).values({ id, book, name: '', content: '' })
    return id
  })
}
/**
 * The database gives the id, so it is read from the returned row; the shop below does the same.
 */
const tag = thing(async (db) => {
  const [row] = await db.insert(cityTags).values({ cityCode: quanzhou, name: '古城' }).returning()
  return row!.id
})
/**
 * City and dish match what city/Store getStoreList asks for, 350500 and specialty 1; with another
 * value in either the shop could not be expected in the list.
 */
const store = thing(async (db) => {
  const [row] = await db.insert(stores).values({ cityCode: quanzhou, type: '餐馆', name: '面线糊', dishes: [1], ...spot }).returning()
  return row!.id
})

/**
 * A complete form for a new shop, with the fields that are not filled in sent empty. The as const
 * keeps those typed as the literal '' and not as string.
 */
const submitted = { id: '' as const, group_id: 1, name: '面线糊', image: '/store/shop.jpg', note: '早上开门', more_images: '' as const, rich_text_json: '' as const, realname: '王山', phone: '', province_name: '福建省', city_name: '泉州市', area_name: '', address: '西街1号', ...spot, openhours: '', openweeks: [], specialty_ids: [] }

/**
 * The author stands in addedBy, which is what ties the place to him for map.Location removeData.
 */
const added = thing(async (db, { author }) => addPlace(db, { name: '外婆家', ...spot, addedBy: author }))

// The comment lists are asked by place, so they name the visit in needs, while the calls that
// change a visit take its id and thereby make it.
testRights({
  'map.Location removeData': { who: author, fields: { id: added } },
  'map.location.comment.Info deleteComment': { who: author, fields: { id: visit } },
  'map.location.comment.Info editSignTime': { who: author, fields: { id: visit, sign_time: 1_700_000_000 } },
  'map.location.comment.Like editData': { who: users, fields: { id: visit, mode: 1 } },
  'map.location.comment.Info getTimeTag': { who: everybody, needs: [visit], fields: { location_id: place } },
  'map.location.comment.Info getHotComment': { who: everybody, needs: [visit], fields: { location_id: place } },
  'map.location.comment.Info getAllComment': { who: everybody, needs: [visit], fields: { location_id: place } },
  'map.location.comment.Info myLocationComment': { who: author, needs: [visit], fields: { location_id: place } },

  'map.location.Amend editData': { who: users, fields: { model: { location_id: place, content: '<p>湖</p>', id: '' } } },
  'map.location.Amend getLogInfo': { who: everybody, fields: { id: introduction } },
  'map.location.Amend getLocationLog': { who: everybody, needs: [introduction], fields: { location_id: place } },
  'map.location.Amend getMyLog': { who: author, needs: [introduction], fields: { location_id: place } },
  'map.location.Amend remove': { who: author, fields: { id: introduction } },
  'map.location.Ai getAiLocationContent': { who: users, fields: { location_id: described } },

  'map.location.Group getInfo': { who: everybody, fields: { group_id: group } },
  'map.location.Group getList': { who: everybody, fields: { group_id: group } },
  'map/Book getBookInfo': { who: everybody, fields: { id: article(quanzhou, 3_505_001) } },
  'help/Index getInfo': { who: everybody, fields: { id: article('system', 1) } },
  'help/Problem getInfo': { who: everybody, fields: { id: article('system', 1) } },

  'city/Tag tagLike': { who: users, fields: { id: tag } },
  'city/Store getStoreList': { who: everybody, needs: [store], fields: { city_code: quanzhou, specialty_ids: [1] } },
  'store/Common getStoreInfo': { who: everybody, fields: { id: store } },
  'store/Submit sendData': { who: users, fields: { model: submitted } },
})
