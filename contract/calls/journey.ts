import type { TravelCard, TravelRecord } from '../records/journey'
import { z } from 'zod'
import { before, call, id, latitude, longitude, moneyOrNone, page, sendKey } from '../call'

const short = z.string().max(200)
const seconds = (lack: string) => z.coerce.number(lack).int(lack).min(1, lack).max(1e11, lack)
const position = <Degrees extends z.ZodType>(degrees: Degrees, lack: string) => z.any().refine(value => value !== '', lack).pipe(degrees)

/** A new one comes whole; of a stored one, what isn't sent stays. */
export const wholeJourney = z.object({
  group: z.enum(['flight', 'railway']),
  flight_brand: short,
  flight_number: short,
  login_number: short,
  seat: short,
  start_name: short,
  start_address: short,
  start_province_name: short,
  start_city_name: short,
  start_area_name: short,
  start_latitude: position(latitude, '请选择起始位置'),
  start_longitude: position(longitude, '请选择起始位置'),
  start_time: seconds('请选择出发时间'),
  end_name: short,
  end_address: short,
  end_province_name: short,
  end_city_name: short,
  end_area_name: short,
  end_latitude: position(latitude, '请选择终点位置'),
  end_longitude: position(longitude, '请选择终点位置'),
  end_time: seconds('请选择到达时间'),
  images: z.array(z.string().max(1000)).max(1),
  note: z.string().max(2000),
  price: moneyOrNone,
})

export type Journey = z.output<typeof wholeJourney>

const model = wholeJourney.partial().extend({ id: z.union([z.literal('').transform(() => undefined), id]).optional() })

/** Flights and trains that a user has booked. They are his alone. */
export const journeyCalls = {
  /** The next one first, by what the phone's clock shows, and behind those to come the ones that are over. */
  'journey/Traffic getList': call({ page, group: z.enum(['', 'flight', 'railway']).optional(), now: z.number().int().min(0).max(2 ** 35).optional() }).answers<TravelCard[]>(),
  'journey/Traffic getInfo': call({ id }).answers<TravelRecord>(),
  /** Answers the record's id; one without an id is a new one. */
  'journey/Traffic editData': call({ model, from: before(wholeJourney), key: sendKey }).answers<number, 6>(),
  'journey/Traffic removeData': call({ id }).answers<boolean>(),
  /** How many have not set off yet. */
  'journey/Traffic getNotGoCount': call({}).answers<number>(),
}
