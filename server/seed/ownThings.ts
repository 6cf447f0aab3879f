import type { medalSuggestions } from '../data/schema/medal'

/** The name of the mood that each ready account has made for himself. */
export const ownMood = '想出门'

/** Some weeks of moods: days before yesterday, how it was, and why. */
export const days: [ago: number, mood: string, note: string][] = [
  [1, '开心', '桥上的雾散得刚刚好。'],
  [2, '兴奋', '行李收好了，明早的车。'],
  [3, '平静', ''],
  [4, ownMood, '地图上又多了一个圈。'],
  [6, '疲惫', '加班到十点，奖励自己一碗面。'],
  [7, '开心', '周末！'],
  [8, '心动', '老街转角的那家花店。'],
  [10, '一般', ''],
  [11, '开心', '照片洗出来了。'],
  [13, ownMood, ''],
  [14, '平静', '下雨，在家画画。'],
  [16, '难过', '票卖完了。'],
  [17, '开心', '又有票了！'],
  [20, '疲惫', '走了三万步。'],
  [21, '兴奋', '第一次看见海上的日出。'],
  [24, '平静', ''],
  [28, '开心', '和老朋友吃了顿火锅。'],
  [33, '心动', ''],
  [37, ownMood, '春天该去哪儿？'],
]

export const suggestions: Pick<typeof medalSuggestions.$inferInsert, 'name' | 'note' | 'keywords' | 'state'>[] = [
  { name: '什么都吃', note: '吃遍菜单上的每一道菜', keywords: '大胃王', state: 2 },
  { name: '过桥的人', note: '走过十座古桥', keywords: '石桥、流水', state: 0 },
]

/** Suggestions that became medals, one of each ready account: earned by a visit there. */
export const medalsOfUsers = [
  { name: '湖边的人', note: '去过西湖', keywords: '断桥、湖水', place: '西湖' },
  { name: '看雪的人', note: '去过哈尔滨', keywords: '冰雪', place: '哈尔滨市' },
  { name: '追海的人', note: '去过青岛', keywords: '海边的灯塔', place: '青岛市' },
]

/** The cities of a way that was searched before. */
export const way = ['上海', '苏州', '无锡', '南京']
