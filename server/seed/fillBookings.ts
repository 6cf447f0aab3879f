/*
 * Gives one account a past train ride, a coming flight and two car orders, and another account a
 * withdrawal that is settled at once. The records are made by the functions of the data layer;
 * only the first car order is then changed directly in its table. Both accounts must already be in
 * the map of people.
 */
import type { Database } from '../data/database'
import { blankTravelRecord } from '@contract/records/journey'
import { eq } from 'drizzle-orm'
import { orderCar } from '../data/journeys/cars'
import { addJourney } from '../data/journeys/journeys'
import { settleWithdrawal, withdraw } from '../data/people/withdrawals'
import { carOrders } from '../data/schema/journey'
import { cityOf } from '../services/gazetteer/cities'
import { sights } from '../services/gazetteer/tables'

/**
 * In seconds, unlike the milliseconds of getTime, because journeys carry their times in seconds.
 */
const DAY = 86_400

/**
 * Describes one end of a journey under prefixed fields: 'start' turns `name` and `time` into
 * `start_name` and `start_time`. The name must be exactly that of a sight, or the destructuring
 * throws.
 */
function endOf(side: 'start' | 'end', name: string, time: number) {
  const { address, latitude, longitude, district, city_code } = sights.find(sight => sight.name === name)!
  const { province, name: city } = cityOf(city_code)
  const end = { name, address, latitude, longitude, time, province_name: province, city_name: city, area_name: district }
  return Object.fromEntries(Object.entries(end).map(([field, value]) => [`${side}_${field}`, value]))
}

/** What ready accounts have booked, and one withdrawal. */
export async function fillBookings(db: Database, people: Map<string, number>, now: Date): Promise<void> {
  const [lin, bear] = [people.get('林小满')!, people.get('大熊的周末')!]
  // Eight in the morning in China.
  const today = Math.floor(now.getTime() / 1000 / DAY) * DAY
  // The train left 20 days ago and took 1500 seconds, 25 minutes; the flight leaves in 12 days and
  // takes 6300 seconds, an hour and three quarters.
  const journeys = [
    { group: 'railway', flight_brand: '高铁', flight_number: 'G7512', login_number: '12B', seat: '6车7F号', price: 47.5, ...endOf('start', '杭州东站', today - 20 * DAY), ...endOf('end', '绍兴站', today - 20 * DAY + 1500) },
    { group: 'flight', flight_brand: '厦门航空', flight_number: 'MF8066', login_number: '12', seat: '39A', price: 680, note: '靠窗，看海', ...endOf('start', '杭州萧山国际机场', today + 12 * DAY), ...endOf('end', '厦门高崎国际机场', today + 12 * DAY + 6300) },
  ]
  // The blank record comes first, so that it fills just the fields a journey doesn't give. The
  // cast is needed because endOf loses the field names; a misspelt one isn't noticed by the type
  // checker.
  for (const journey of journeys)
    await addJourney(db, lin, { ...blankTravelRecord(), ...journey } as unknown as Parameters<typeof addJourney>[2])

  const car = await orderCar(db, lin, { name: '林小满', phone: '13800000001', route: '杭州市' })
  // Moves the first order on and replaces its route, while the second, made after it, stays as
  // orderCar leaves it.
  await db.update(carOrders).set({ state: 2, driver: '陈师傅', route: '西湖—龙井村—九溪' }).where(eq(carOrders.id, car))
  await orderCar(db, lin, { name: '林小满', phone: '13800000001', route: '杭州市' })
  const { id: paid } = await withdraw(db, bear, { cents: 2000, way: 'alipay', account: '13800000002', holder: '熊' })
  await settleWithdrawal(db, Number(paid), 'paid')
}
