/*
 * Tells whether a dish is in season, by testing its name against month ranges.
 */
import type { Dish } from '../../services/gazetteer/tables'
import { isWithin } from '../days/habits'

/** What is fresh for some months alone. */
const harvests: [what: RegExp, from: number, to: number][] = [
  [/大闸蟹|湖蟹/, 9, 12],
  [/菜薹/, 11, 2],
  [/草莓/, 12, 4],
  [/樱桃|枇杷|杨梅|青梅/, 5, 6],
  [/荔枝|杏$|桃$/, 6, 8],
  [/松茸|龙虾/, 6, 9],
  [/石榴|板栗|葡萄$|[雪香酥黄]梨$|冬枣|莲藕/, 9, 11],
  [/[橘桔柑橙柚]$|文旦/, 10, 2],
]

/**
 * A name that matches no row passes in every month.
 */
export const isFresh = ({ name }: Dish, month: number) => harvests.every(([what, from, to]) => !what.test(name) || isWithin([from, to], month))
