import type { TripPlace } from '../../records/place'
import type { Person } from '../../records/user'
import { z } from 'zod'
import { before, call, id, moneyOrNone, page, sendKey, toggle } from '../../call'
import { POST_TITLE } from '../../records/post'
import { tripPlaceFields } from '../../tripPlaceFields'

/** One entry of the diary that a plan's travellers keep together. */
export interface DiaryPost extends TripPlace {
  id: number
  plan_id: number
  user_id: number
  userInfo: Person
  title: string
  content: string
  images: string[]
  /** Unix seconds of the moment that it tells of, and the same as text. */
  user_ing_time: number
  ingWordTime: string
  /** Whether it tells of an expense, and as the expense book has it: how much, on what, and in which category. */
  to_bill: 0 | 1
  buy_price: number | ''
  buy_name: string
  group_icon: string
  group_name: string
  /** Whether everybody reads it in the square, too, and whether changes go there by themselves: only where plan and diary are open to everybody. */
  in_square: 0 | 1
  to_square: 0 | 1
}

/** A post as the map shows it, with the first line of its text and its first picture alone: `getInfo` has the rest. */
export type DiaryPin = Pick<DiaryPost, 'id' | 'title' | 'content' | 'images' | 'user_ing_time' | keyof TripPlace>

/** A trip in figures, as far as the reader may know them. */
export interface PlayInfo {
  title: string
  /** So many days from the first moment in the diary to the last. */
  day: number
  log_count: number
  address_count: number
  price_all: number
}

const diaryReaders = ['all', 'in_user', 'follow', 'friend'] as const
export type DiaryReaders = typeof diaryReaders[number]

/** A new one comes whole; of a stored one, what isn't sent stays. */
export const wholeDiaryPost = z.object({
  title: z.string().max(POST_TITLE, `标题最多${POST_TITLE}个字`),
  content: z.string().max(5000, '正文最多5000个字'),
  images: z.array(z.string().max(1000)).min(1, '请至少上传一张图片').max(99, '最多上传99张图片'),
  /** Only then does what stands below count. */
  to_bill: toggle,
  buy_price: moneyOrNone,
  buy_name: z.string().max(200),
  group_icon: z.string().min(1, '请选择分类').max(60),
  group_name: z.string().min(1, '请选择分类').max(20),
  ...tripPlaceFields,
  user_ing_time: id,
})

const model = wholeDiaryPost.partial().extend({
  /** -1 for a new one. */
  id,
  plan_id: id,
  /** A new one also shows in the square; what is changed of one that does is changed there, too. */
  to_square: toggle.optional(),
  /** So many minutes the writer's clock was ahead of UTC then: the expense stands in the book at his hour. China's, if not given. */
  offset: z.number().int().min(-900).max(900).optional(),
})

export type DiaryModel = z.output<typeof model>
export type NewDiaryPost = DiaryModel & z.output<typeof wholeDiaryPost>

/** Readers get what the plan's `comment_show_auth` lets them see. */
export const planDiaryCalls = {
  'plan/Comment getList': call({ page, plan_id: id }).answers<DiaryPost[]>(),
  /** The newest thousand that have a place, the earliest first. */
  'plan/Comment getListMini': call({ plan_id: id }).answers<DiaryPin[]>(),
  /** The user's own, of all plans. */
  'plan/Comment getAll': call({ page }).answers<DiaryPost[]>(),
  'plan/Comment getInfo': call({ id }).answers<DiaryPost>(),
  'plan/Comment getCommentCount': call({ plan_id: id }).answers<number>(),
  'plan/Comment getPlayInfo': call({ plan_id: id }).answers<PlayInfo>(),
  'plan/Comment getPlanAuth': call({ plan_id: id }).answers<boolean>(),
  /** `version` is that of the plan which its author had before him. Code 6: it was changed elsewhere since, and nothing was done. */
  'plan/Comment editPlanAuth': call({ id, mode: z.enum(diaryReaders), version: id.optional(), key: sendKey }).answers<boolean, 6>(),
  'plan/Comment addData': call({ model, from: before(wholeDiaryPost), key: sendKey }).answers<number, 6>(),
  'plan/Comment deleteData': call({ id }).answers<boolean>(),
}
