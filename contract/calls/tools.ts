import { z } from 'zod'
import { call, id, latitude, longitude, page, search, sendKey, text } from '../call'

const detail = z.union([z.string(), z.number()]).optional()

export interface WeatherAnswer {
  observe: { weather: string, degree: number }
  cityInfo: { province_name: string, city_name: string }
  /** Reckoned from the season, since nobody here can measure or forecast. */
  is_estimate: boolean
  /** Yesterday first, then today and the days after. */
  forecast_24h: { time: string, day_weather: string, min_degree: number, max_degree: number }[]
}

/** A text, or a page on the web, whose places the user wants to have. */
export interface NoteTask {
  id: number
  title: string
  group: 'xiaohongshu' | 'text'
  /** Not begun, done, under way, failed. */
  status: 0 | 1 | 2 | 3
}

/** A place that such a text names, as it is found on the map. */
export interface NotePlace {
  title: string
  /** The name as the text has it. */
  old_name: string
  address: string
  province: string
  city: string
  district: string
  location: { lat: number, lng: number }
  label: string
  note: string
  /** Yuan; empty where the text names no price. */
  price: number | ''
  /** Seconds of the day; empty where it names no time. */
  startTime: number | ''
}

/** As long as the page lets people type. */
const str = z.string().trim().min(1).max(100_000)

export const toolCalls = {
  /** An answer within the answer: the inner code tells whether the point has an address. */
  'tools/Map decodeGps': call({ lat: latitude, lng: longitude }).answers<DecodedPoint | { code: 0, data?: undefined }>(),
  /** The city that the reader's network belongs to; empty when nobody can tell. */
  'tools/Common ipInfo': call({}).answers<{ city: string }>(),
  'tools/Weather getAddressWeather': call({ province_name: text, city_name: text }).answers<WeatherAnswer>(),

  /** "cache": a picture to take as it is; "web": one to download and upload; empty: none found. */
  'tools/Dowimg getFileImage': call({
    model: z.object({ longitude: detail, latitude: detail, province: detail, city: detail, district: detail, address: detail, address_name: detail }),
  }).answers<{ status: 'cache' | 'web' | '', url: string }>(),
  'tools/Dowimg setCosImage': call({ web_image: text, cos_image: text }).answers<boolean>(),

  'tools/Xiaohongshu xiaohongshu': call({ str, key: sendKey }).answers<boolean>(),
  'tools/Xiaohongshu textToMap': call({ str, name: z.string().trim().min(1).max(20), key: sendKey }).answers<boolean>(),
  'tools/Xiaohongshu getMyList': call({ page, search }).answers<NoteTask[]>(),
  'tools/Xiaohongshu getInfo': call({ id }).answers<{ map_json: NotePlace[] }>(),
  'tools/Xiaohongshu removeData': call({ id }).answers<boolean>(),
}

interface DecodedPoint {
  code: 1
  title: string
  address: string
  data: GpsAddress
}

export interface GpsAddress {
  nation: string
  province: string
  city: string
  district: string
  address: string
  address_name: string
}
