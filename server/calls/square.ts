/*
 * Serves the square: its banners, lists of posts, the count of unseen ones, likes and collections.
 * Lists of a person's own answer a guest with nothing, and the count with 0, while calls that
 * change something are wrapped in `signedIn` and use `me.id` unchecked. Recommendations and
 * another person's posts take the viewer's id where there is one.
 */
import type { Banner, squareCalls } from '@contract/calls/square'
import type { Handlers } from './handler'
import { likeComment, markPost } from '../data/marks'
import { bestPlan } from '../data/plans/feeds'
import { countUnseen, friendsPosts, markedPosts, markSeen, postsOf, recommendedPosts } from '../data/posts/posts'
import { pictures } from '../pictures/urls'
import { ok, refuse, signedIn } from './handler'

function banner(name: string, title: string, note: string, path: string): Banner {
  return { image: pictures.banner(name, { title, note }), jump_type: 'path', appid: '', path }
}

export const squareHandlers: Handlers<typeof squareCalls> = {
  'square/Swiper getList': async ({ db }) => {
    // With a plan to show, the first banner opens it, for id 7 at `/pages/travels/info?id=7`.
    // Without one it leads to `/pages/travels/createGuidance`, so the banner has a target either
    // way.
    const example = await bestPlan(db)
    return ok([
      banner('karst', '把想去的地方排进日子', '一天一天写好，和朋友一起出发', example ? `/pages/travels/info?id=${example.id}` : '/pages/travels/createGuidance'),
      banner('nightMarket', '今晚去哪座城', '好吃的、好玩的，都在这城', '/pages/index/map'),
      banner('beach', '看看别人怎么玩', '现成的攻略，拷贝就能走', '/pages/travels/search'),
    ])
  },
  'square/Topic getRecommend': async ({ db, me }, query) => ok(await recommendedPosts(db, me?.id, query)),
  'square/Topic search': async ({ db, me }, query) => ok(await recommendedPosts(db, me?.id, query)),
  'square/Topic getMyFriendList': async ({ db, me }, query) => ok(me ? await friendsPosts(db, me.id, query) : []),
  'square/Friend getNoSee': async ({ db, me }) => ok(me ? await countUnseen(db, me.id) : 0),
  'square/Friend seeTime': signedIn(async ({ db, me }) => {
    await markSeen(db, me.id)
    return ok(true)
  }),

  'square/Publish getList': async ({ db, me }, query) => ok(me ? await postsOf(db, me.id, me.id, query) : []),
  'square/Publish getUserList': async ({ db, me }, { user_id, ...query }) => ok(user_id ? await postsOf(db, me?.id, user_id, query) : []),

  'square/Like like': signedIn(async ({ db, me }, { pid, group, type }) => {
    // `pid` is a post's id when `group` is 'square' and a comment's otherwise. A `type` of 1 sets
    // the like, and 0 takes it back.
    const found = group === 'square'
      ? await markPost(db, me.id, pid, 'like', type === 1)
      : await likeComment(db, me.id, pid, type === 1, 'square')
    // `found` is about the post or comment, not about the like: taking a like back succeeds too,
    // and `type` then picks the message.
    return found ? ok(type, type ? '点赞成功' : '已取消点赞') : refuse('内容不存在')
  }),
  'square/Like getLog': async ({ db, me }, query) => ok(me ? await markedPosts(db, me.id, 'like', query) : []),

  'square/Collect edit': signedIn(async ({ db, me }, { square_id, type }) =>
    await markPost(db, me.id, square_id, 'collect', type === 1) ? ok(type, type ? '收藏成功' : '已取消收藏') : refuse('内容不存在')),
  'square/Collect getLog': async ({ db, me }, query) => ok(me ? await markedPosts(db, me.id, 'collect', query) : []),
}
