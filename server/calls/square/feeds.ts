/*
 * Serves the banners of the square, its lists of posts and the count of unseen ones.
 * Recommendations and search run for anybody, with the viewer's id where there is one, while the
 * handlers inside `ownRows`, `own` and `signedIn` use `me.id` without a check.
 */
import type { Banner, squareFeedCalls } from '@contract/calls/square/feeds'
import type { Handlers } from '../handler'
import { bestPlan } from '../../data/plans/feeds'
import { countUnseen, friendsPosts, markSeen, postsNaming, recommendedPosts } from '../../data/posts/posts'
import { pictures } from '../../pictures/urls'
import { ok, own, ownRows, signedIn } from '../handler'

function banner(name: string, title: string, note: string, path: string): Banner {
  // `name` joins the two texts that are also passed to the picture, as in 看看别人怎么玩，现成的攻略，拷贝就能走.
  return { image: pictures.banner(name, { title, note }), name: `${title}，${note}`, jump_type: 'path', appid: '', path }
}

export const squareFeedHandlers: Handlers<typeof squareFeedCalls> = {
  'square/Swiper getList': async ({ db }) => {
    // There may be no plan to show; the first banner then leads to `/pages/travels/createGuidance`
    // instead of `/pages/travels/info`.
    const example = await bestPlan(db)
    return ok([
      banner('karst', '把想去的地方排进日子', '一天一天写好，和朋友一起出发', example ? `/pages/travels/info?id=${example.id}` : '/pages/travels/createGuidance'),
      banner('nightMarket', '今晚去哪座城', '好吃的、好玩的，都在这城', '/pages/index/map'),
      banner('beach', '看看别人怎么玩', '现成的攻略，拷贝就能走', '/pages/travels/search'),
    ])
  },
  'square/Topic getRecommend': async ({ db, me }, query) => ok(await recommendedPosts(db, me?.id, query)),
  'square/Topic search': async ({ db, me }, query) => ok(await recommendedPosts(db, me?.id, query)),
  'square/Topic getTipMe': ownRows(({ db, me }, query) => postsNaming(db, me.id, query)),
  'square/Topic getMyFriendList': ownRows(({ db, me }, query) => friendsPosts(db, me.id, query)),
  'square/Friend getNoSee': own(0, ({ db, me }) => countUnseen(db, me.id)),
  'square/Friend seeTime': signedIn(async ({ db, me }) => {
    await markSeen(db, me.id)
    return ok(true)
  }),
}
