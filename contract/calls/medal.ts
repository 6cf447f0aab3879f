import { z } from 'zod'
import { call, id, page, search, sendKey } from '../call'

export interface Medal {
  id: number
  name: string
  /** What earns it. */
  note: string
  is_get: boolean
  true_image: string
  /** As long as it isn't earned. */
  false_image: string
}

export interface MedalDetail extends Medal {
  /** When it was earned, in words; empty until then. */
  get_time: string
  /** The experience that it gives. */
  add_exp: number
  /** Who thought it up. */
  add_user_info: { avatar: string, nickname: string }
}

export interface MedalSuggestion {
  id: number
  name: string
  /** What would earn it. */
  note: string
  /** What its picture should show. */
  kyes: string
  images: string[]
  /** 0 waits, 1 accepted, 2 refused. */
  is_accept: 0 | 1 | 2
}

const suggestion = z.object({
  /** Empty for a new one. */
  id: z.union([z.literal(''), id]),
  name: z.string().trim().min(1, '请填写成就名称').max(10, '成就名称最多10个字'),
  note: z.string().trim().min(1, '请成就达成条件').max(1000, '达成条件最多1000个字'),
  kyes: z.string().trim().min(1, '配图关键词').max(10, '关键词最多10个字'),
  images: z.array(z.string().max(1000)).max(9, '最多上传9张图片'),
})

export type SuggestionModel = z.output<typeof suggestion>

export const medalCalls = {
  'medal/User getMedalList': call({}).answers<Medal[]>(),
  'medal/User getMedalInfo': call({ id }).answers<MedalDetail>(),
  /** How many medals the user hasn't been told of. What he has earned since the last look becomes his. */
  'medal/User getNotSeeCount': call({}).answers<number>(),
  'medal/User getNotSeeList': call({}).answers<Medal[]>(),
  'medal/User setSee': call({}).answers<boolean>(),

  'medal/Suggest getList': call({ page, search }).answers<MedalSuggestion[]>(),
  'medal/Suggest getInfo': call({ id }).answers<MedalSuggestion>(),
  'medal/Suggest editData': call({ model: suggestion, key: sendKey }).answers<number>(),
}
