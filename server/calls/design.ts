/*
 * Answers one call with a fixed list of icons, built once when the module loads, so the answer is
 * the same for each caller and no request reads the database.
 */
import type { designCalls, HomeIcon } from '@contract/calls/design'
import type { Handlers } from './handler'
import { smallPicture } from '../pictures/small'
import { ok } from './handler'

/**
 * `as const` keeps each row a tuple of name, drawing and path. The drawing only serves to find the
 * image: 'pencil' becomes smallPicture('art/pencil').
 */
const icons: HomeIcon[] = ([
  ['写计划', 'pencil', '/pages/travels/createGuidance'],
  ['AI规划', 'bot', '/pages/travels/createGuidance?wish=1'],
  ['找攻略', 'compass', '/pages/travels/search'],
  ['心情日历', 'calendar', '/pages/tools/signIn/index'],
  ['素材库', 'box', '/pages/tools/draft/list'],
  ['人生地图', 'target', '/pages/tools/timerShaft/life'],
  ['沿途玩法', 'suitcase', '/pages/tools/onTheWay/index'],
  ['车票机票', 'train', '/pages/journey/traffic/list'],
  ['我的勋章', 'party', '/pages/tools/milestone/index'],
  ['新手帮助', 'bulb', '/pages/tools/help/list?group=system'],
] as const).map(([name, drawing, path]) => ({ name, path, icon_image: smallPicture(`art/${drawing}`) }))

export const designHandlers: Handlers<typeof designCalls> = {
  'design/Config getIndexIcon': () => ok(icons),
}
