import type { posts } from '../schema/post'

/** A film without a cover stands for itself: its first picture is shown. */
export function filmCover({ type, videoImage, video }: Pick<typeof posts.$inferSelect, 'type' | 'videoImage' | 'video'>): string {
  return videoImage || (type === 'video' ? video : '')
}
