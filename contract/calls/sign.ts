import type { TripPlace } from '../records/place'
import { z } from 'zod'
import { before, call, id, page, search, sendKey, text } from '../call'
import { tripPlaceFields } from '../tripPlaceFields'

export interface Mood { image: string, name: string }

/** How a user felt on a day, and what he says of it. */
export interface MoodRecord extends TripPlace {
  id: number
  /** The day in words, and as `getDayInfo` takes it. */
  date: string
  sign_time: string
  mood_image: string
  mood_name: string
  user_images: string[]
  user_note: string
}

/** One day of a month. */
export interface MoodDay {
  time: { day: number }
  /** As `getDayInfo` takes it. */
  day: string
  is_sign: boolean
  signInfo: { mood_image: string }
}

/** "YYYY-MM-DD" by the phone's own clock. */
const day = z.string().regex(/^\d{4}-\d\d-\d\d$/)
/** Unix seconds of midnight on the 1st, by the phone's clock. */
const month = z.number().int().min(0).max(2 ** 35)

const picture = z.string().max(1000)
const pictures = z.array(picture).max(9, '最多上传9张图片')
const note = z.string().max(2000, '最多2000个字')

const entry = {
  mood_image: picture,
  mood_name: z.string().min(1, '请选择心情').max(100),
  user_images: pictures,
  user_note: note,
  ...tripPlaceFields,
}

const words = z.object({ user_image: pictures, user_note: note })
export type MoodWords = z.output<typeof words>

export type MoodEntry = z.output<z.ZodObject<typeof entry>>

export const signCalls = {
  /** How the reader felt today. */
  'sign/Log getDayIsSign': call({ day: day.optional() }).answers<{ is_sign: boolean, mood_name: string, mood_image: string }>(),
  'sign/Log getLogCalendar': call({ time: month }).answers<MoodDay[]>(),
  /** The most frequent first. */
  'sign/Log getLogGroupMonthCount': call({ time: month }).answers<{ mood_image: string, mood_name: string, count: number }[]>(),
  'sign/Log getLog': call({ page, search }).answers<MoodRecord[]>(),
  'sign/Log getDayInfo': call({ time: day }).answers<MoodRecord>(),
  'sign/Log userSign': call({ ...entry, day: day.optional(), key: sendKey }).answers<number>(),
  'sign/Log editSignLog': call({ id, ...words.partial().shape, from: before(words), key: sendKey }).answers<boolean, 6>(),

  /** Everybody's moods, the user's own, and what own ones may look like. */
  'sign/Mood getConfig': call({}).answers<Mood[]>(),
  'sign/Mood getUserList': call({}).answers<(Mood & { id: number })[]>(),
  'sign/Mood getImgList': call({}).answers<{ image: string }[]>(),
  'sign/Mood userAdd': call({ image: text, name: z.string().trim().min(1, '请输入心情名称').max(100) }).answers<number>(),
  'sign/Mood userRemove': call({ id }).answers<boolean>(),
}
