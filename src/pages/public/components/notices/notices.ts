import type { Notice } from '@contract/records/notice'

const about = (thing: string) => [`like_${thing}`, `like_comment_${thing}`, `collect_${thing}`]
const said = (thing: string) => [`comment_${thing}`, `comment_${thing}_comment`]
const things = ['square', 'plan', 'feedback']

/** The kinds of notices side by side; the first holds them all. */
export const kinds = [
  { name: '全部', text: '暂无消息通知' },
  { name: '点赞收藏', text: '暂无点赞与收藏', group: things.flatMap(about) },
  { name: '评论', text: '暂无评论', group: things.flatMap(said) },
  { name: '追踪了你', text: '暂无追踪', group: ['follow_you'] },
]

/** The page that a notice leads to; nothing for one that leads nowhere. */
export function pathOf({ group, path, userInfo, data_json: { square_id, plan_id, feedback_id } }: Notice): string | undefined {
  if (group === 'other')
    return path || undefined
  if (group === 'follow_you')
    return userInfo && `/pages/public/userPage?id=${userInfo.id}`
  if (square_id)
    return `/pages/square/info?id=${square_id}`
  if (plan_id)
    return `/pages/travels/info?id=${plan_id}`
  return feedback_id ? `/pages/feedback/info?id=${feedback_id}` : undefined
}

/** The pictures at the end of a row: comments show one at most, follows none. */
export function picturesOf({ group, data_json: { images, video_image, image } }: Notice): string[] {
  const all = [images?.[0], video_image, image].filter(picture => !!picture) as string[]
  return group.startsWith('comment_') ? all.slice(0, 1) : all
}
