import { z } from 'zod'
import { call, text } from '../call'

export interface Banner { image: string, jump_type: 'mini' | 'path', appid: string, path: string }
export interface HomeIcon { icon_image: string, name: string, path: string }
export interface HotCity { name: string, image: string, scenic_note: string, views: number, city_code: string }

export const homeCalls = {
  'square/Swiper getList': call({}).answers<Banner[]>(),
  'design/Config getIndexIcon': call({}).answers<HomeIcon[]>(),
  'tag/Search getListImg': call({ group: z.literal('plan'), type: text.optional() }).answers<HotCity[]>(),
  /** How the reader felt today. */
  'sign/Log getDayIsSign': call({}).answers<{ is_sign: boolean, mood_name: string, mood_image: string }>(),
  /** The page behind the code of a shared link, without its leading slash. */
  'Wxcode sceneToPath': call({ scene: z.string().max(50) }).answers<string>(),
}
