import { z } from 'zod'
import { call, text } from '../call'

export interface HotCity { name: string, image: string, scenic_note: string, views: number, city_code: string }
export interface Label { name: string, icon: string, code?: string }

const group = z.enum(['location', 'traffic'])

export const tagCalls = {
  /** What people look for in the square: the topics of recent posts. */
  'tag/Search getList': call({ group: z.literal('square') }).answers<string[]>(),
  'tag/Search getListImg': call({ group: z.literal('plan'), type: text.optional() }).answers<HotCity[]>(),
  'tag/Info getSysTagAll': call({}).answers<{ location: Label[], traffic: Label[] }>(),
  // A user's own labels, by what they are for.
  'tag/Info getUserTag': call({ group }).answers<string[]>(),
  'tag/Info addTag': call({ group, name: z.string().trim().min(1, '请输入标签名称').max(10, '标签最多10个字') }).answers<boolean>(),
  'tag/Info removeTag': call({ group, name: text }).answers<boolean>(),
}
