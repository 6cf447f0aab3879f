import { z } from 'zod'
import { call, text } from '../call'

export interface HotCity { name: string, image: string, scenic_note: string, views: number, city_code: string }
export interface Label { name: string, icon: string, code?: string }

export const tagCalls = {
  'tag/Search getListImg': call({ group: z.literal('plan'), type: text.optional() }).answers<HotCity[]>(),
  'tag/Info getSysTagAll': call({}).answers<{ location: Label[], traffic: Label[] }>(),
}
