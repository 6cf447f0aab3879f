/*
 * Sets and takes back likes and collections, and lists them from both sides: the posts a person
 * marked, and the people who marked a post. `fansOf` builds both handlers of the second kind,
 * which differ in `kind` alone.
 */
import type { squareMarkCalls } from '@contract/calls/square/marks'
import type { Handlers } from '../handler'
import { likeComment, markPost } from '../../data/marks'
import { markedPosts } from '../../data/posts/posts'
import { listFans } from '../../data/posts/record'
import { isPostAuthor, postAllowed } from '../../data/posts/rights'
import { ok, ownRows, refuse, signedIn } from '../handler'

/** Who marked a post is for its author alone. */
function fansOf(kind: 'like' | 'collect') {
  // Others get an empty list, not a refusal. The arguments are typed by hand because this handler
  // is built outside the table that would give them their types.
  return ownRows(async ({ db, me }, { id, page }: { id: number, page?: number }) =>
    await postAllowed(db, id, isPostAuthor(me.id)) ? listFans(db, me.id, id, kind, page) : [])
}

export const squareMarkHandlers: Handlers<typeof squareMarkCalls> = {
  'square/Like like': signedIn(async ({ db, me }, { pid, group, type }) => {
    // With a `group` other than 'square', `pid` is a comment's id. A `type` of 1 marks, and 0
    // takes the mark back.
    const found = group === 'square'
      ? await markPost(db, me.id, pid, 'like', type === 1)
      : await likeComment(db, me.id, pid, type === 1, 'square')
    return found ? ok(type, type ? '点赞成功' : '已取消点赞') : refuse('内容不存在')
  }),
  'square/Like getLog': ownRows(({ db, me }, query) => markedPosts(db, me.id, 'like', query)),

  'square/Collect edit': signedIn(async ({ db, me }, { square_id, type }) =>
    await markPost(db, me.id, square_id, 'collect', type === 1) ? ok(type, type ? '收藏成功' : '已取消收藏') : refuse('内容不存在')),
  'square/Collect getLog': ownRows(({ db, me }, query) => markedPosts(db, me.id, 'collect', query)),

  'square/Like getLikeList': fansOf('like'),
  'square/Collect geCollectList': fansOf('collect'),
}
