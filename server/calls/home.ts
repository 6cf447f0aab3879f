/*
 * Answers what a start page shows: banners, icons, cities and the reader's mood, and turns share
 * codes into page paths. All of it works signed out. Icons and cities come from data held in
 * memory, and only the banners and the mood ask the database.
 */
import type { Banner, homeCalls, HomeIcon } from '@contract/calls/home'
import type { Handlers } from './handler'
import { readMood } from '../data/moods'
import { smallPicture } from '../pictures/small'
import { pictures } from '../pictures/urls'
import { openCities, shortName } from '../services/gazetteer/cities'
import { ok, refuse } from './handler'
import { bestPlan } from './plan/feeds'

/**
 * Title and note go into the making of the image and aren't fields of the answer. The jump is
 * fixed to a path within the app, so appid stays empty.
 */
function banner(name: string, title: string, note: string, path: string): Banner {
  return { image: pictures.banner(name, { title, note }), jump_type: 'path', appid: '', path }
}

/**
 * Each row holds name, drawing and path, and 'bot' becomes smallPicture('art/bot'). The list is
 * built once at load and shared by all answers.
 */
const icons: HomeIcon[] = ([
  ['写计划', 'pencil', '/pages/travels/createGuidance'],
  ['AI规划', 'bot', '/pages/travels/ai/foundPlan'],
  ['找攻略', 'compass', '/pages/travels/search'],
  ['心情日历', 'calendar', '/pages/tools/signIn/index'],
  ['素材库', 'box', '/pages/tools/draft/list'],
  ['人生地图', 'target', '/pages/tools/timerShaft/life'],
  ['沿途玩法', 'suitcase', '/pages/tools/onTheWay/index'],
  ['车票机票', 'train', '/pages/journey/traffic/list'],
  ['我的勋章', 'party', '/pages/tools/milestone/index'],
  ['新手帮助', 'bulb', '/pages/tools/help/list'],
] as const).map(([name, drawing, path]) => ({ name, path, icon_image: smallPicture(`art/${drawing}`) }))

/** A share code names a page in a few letters, such as plan-7. */
const sharedPages = new Map([
  ['plan', 'pages/travels/info'],
  ['square', 'pages/square/info'],
  ['user', 'pages/public/userPage'],
])

export const homeHandlers: Handlers<typeof homeCalls> = {
  'square/Swiper getList': async ({ db }) => {
    // The first banner opens this plan, such as /pages/travels/info?id=7, or the page for writing
    // one while there is no plan to show.
    const example = await bestPlan(db)
    return ok([
      banner('karst', '把想去的地方排进日子', '一天一天写好，和朋友一起出发', example ? `/pages/travels/info?id=${example.id}` : '/pages/travels/createGuidance'),
      banner('nightMarket', '今晚去哪座城', '好吃的、好玩的，都在这城', '/pages/index/map'),
      banner('beach', '看看别人怎么玩', '现成的攻略，拷贝就能走', '/pages/travels/search'),
    ])
  },
  'design/Config getIndexIcon': () => ok(icons),
  'tag/Search getListImg': () => ok(openCities.slice(0, 12).map(city => ({
    name: shortName(city),
    image: city.page_top_image,
    scenic_note: city.scenic_note,
    views: city.views,
    city_code: city.city_code,
  }))),
  'sign/Log getDayIsSign': async ({ db, me }) => {
    // Signed out, `me` is undefined and nothing is read. That and a user without a mood give the
    // same answer: is_sign false and empty texts.
    const mood = me && await readMood(db, me.id)
    return ok({ is_sign: Boolean(mood), mood_name: mood?.name ?? '', mood_image: mood?.image ?? '' })
  },
  'Wxcode sceneToPath': (_, { scene }) => {
    // plan-7 gives the kind 'plan' and the id '7', hence pages/travels/info?id=7. A code of
    // another shape, such as plan-7x, falls back to the kind '', and book-7 has an unknown kind;
    // neither is in the map, so both are refused before the id is used.
    const [, kind = '', id] = /^([a-z]+)-(\d+)$/.exec(scene) ?? []
    const page = sharedPages.get(kind)
    return page ? ok(`${page}?id=${id}`) : refuse('分享码无效')
  },
}
