import type { PostCard, PostRecord } from '../../records/post'
import { z } from 'zod'
import { before, call, id, latitude, longitude, sendKey } from '../../call'
import { POST_TITLE } from '../../records/post'
import { feed } from './query'

const address = z.string().max(1000)
const name = z.string().max(200)
const empty = z.literal('')

/** A new one comes whole; of a stored one, what isn't sent stays. */
export const wholePost = z.object({
  title: z.string().trim().min(1, '请输入标题').max(POST_TITLE, `标题最多${POST_TITLE}个字`),
  content: z.string().max(5000),
  images: z.array(address).max(9, '最多上传9张图片'),
  video: address,
  video_image: address,
  link_plan_ids: z.array(id).max(1),
  tag_list: z.array(z.string().trim().max(20)).max(100),
  link_user: z.array(id).max(9, '最多只能选择9人'),
  /** What the post shows of its place; without it, there is no place at all. */
  address: name,
  province_name: name,
  city_name: name,
  area_name: name,
  latitude: z.union([empty, latitude]),
  longitude: z.union([empty, longitude]),
})

const model = wholePost.partial().extend({
  /** -1 for a new one. */
  id,
  type: z.enum(['image', 'video']),
  /** The stored one stays where this is absent. */
  address_name: name.optional(),
}).refine(({ type, images }) => type === 'video' || !images || images.length > 0, '请至少上传一张图片').refine(({ type, video }) => type === 'image' || video !== '', '请上传视频')

export type PostModel = z.output<typeof model>

export const squarePostCalls = {
  'square/Publish getList': call(feed).answers<PostCard[]>(),
  'square/Publish getUserList': call(feed).answers<PostCard[]>(),

  'square/Publish getInfo': call({ id }).answers<PostRecord>(),
  /** Sent again with its `key`, because an answer was lost, a post stays one. */
  'square/Publish addData': call({ model, from: before(wholePost), key: sendKey }).answers<number, 6>(),
  'square/Publish deleteData': call({ id }).answers<boolean>(),
  'square/View addLog': call({ square_id: id }).answers<boolean>(),
  /** Topics to choose from: those of recent posts. */
  'square/Tag getSendTag': call({}).answers<{ name: string }[]>(),
}
