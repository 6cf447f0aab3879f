/*
 * Turns experience into a level and tells where the next one begins.
 */
import type { LevelInfo } from '@contract/records/user'

/**
 * Must stay in ascending order: one search takes the last level reached, the other the first not
 * yet reached.
 */
const levels = [
  { exp: 0, level_str: 'LV1 启程', level_color: '#6e7685' },
  { exp: 100, level_str: 'LV2 漫步', level_color: '#36845c' },
  { exp: 300, level_str: 'LV3 行者', level_color: '#2a818e' },
  { exp: 800, level_str: 'LV4 旅人', level_color: '#3570e7' },
  { exp: 1800, level_str: 'LV5 向导', level_color: '#6a5be2' },
  { exp: 3500, level_str: 'LV6 探险家', level_color: '#c1571a' },
  { exp: 6000, level_str: 'LV7 环球客', level_color: '#b8373d' },
]

export function levelOf(exp: number): LevelInfo {
  // The bound itself counts: 300 is LV3, 299 still LV2. Below 0 nothing matches, and the first
  // level is used.
  const { level_str, level_color } = levels.findLast(level => exp >= level.exp) ?? levels[0]!
  return { level_str, level_color }
}

/** The experience at which the next level begins; 0 at the top level. */
export function nextLevelOf(exp: number): { exp: number, next_need_exp: number, next_level_str: string } {
  const next = levels.find(level => exp < level.exp)
  return { exp, next_need_exp: next?.exp ?? 0, next_level_str: next?.level_str ?? '' }
}
