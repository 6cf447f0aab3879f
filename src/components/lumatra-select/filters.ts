/**
 * Defines the option groups of a filter bar and turns the picked options into a filter. A choice
 * holds option positions by panel and group, in the order of panels, so noChoice and filterOf both
 * walk that same list. Group keys become the fields of the filter.
 */
type Range = [lowest: number, highest: number]

interface Group<Key extends string, Value> {
  title: string
  key: Key
  options: { label: string, value: Value }[]
}

function group<Key extends string, Value>(title: string, key: Key, options: [label: string, value: Value][]): Group<Key, Value> {
  return { title, key, options: options.map(([label, value]) => ({ label, value })) }
}

const orders = [
  group<'is_recommend', 0 | 1>('推荐方式', 'is_recommend', [['系统推荐', 1], ['最新发布', 0]]),
] as const

/**
 * The first option of each group is the one noChoice picks, so '不限' has to stay in front.
 */
const filters = [
  group<'day', Range | ''>('天数', 'day', [['不限', ''], ['1-3天', [1, 3]], ['3-5天', [3, 5]], ['5-7天', [5, 7]], ['7-10天', [7, 10]], ['10天以上', [10, 999]]]),
  group('可见模式', 'show_status', [['不限', ''], ['所有人可见', 'all'], ['密码可见', 'pass'], ['追踪者可见', 'follow']]),
  group('拷贝模式', 'copy_group', [['不限', ''], ['所有人可拷贝', 'all'], ['追踪者拷贝', 'follow'], ['付费拷贝', 'pay'], ['禁止拷贝', 'self']]),
  group<'copy_price', Range | ''>('拷贝费用', 'copy_price', [['不限', ''], ['1元', [1, 1]], ['1-5元', [1, 5]], ['5-10元', [5, 10]], ['10元以上', [11, 999]]]),
] as const

/** Which groups the cells of the bar open; the first cell opens the city picker instead. */
export const panels = [[], orders, filters] as const

export interface PlanFilter {
  is_recommend: 0 | 1
  day: Range | ''
  show_status: string
  copy_group: string
  copy_price: Range | ''
}

/** By panel, the chosen option of every group. */
type Choice = number[][]

/**
 * Gives [[], [0], [0, 0, 0, 0]]: the first panel has no groups but keeps its place, so the panel
 * indexes still match.
 */
export const noChoice = (): Choice => panels.map(groups => groups.map(() => 0))

export function filterOf(choice: Choice): PlanFilter {
  // For [[], [1], [1, 0, 0, 0]] this finds is_recommend 0 and day [1, 3], and '' for the rest.
  const chosen = panels.flatMap((groups, panel) => groups.map(({ key, options }, at) => [key, options[choice[panel]![at]!]!.value]))
  // Object.fromEntries yields any here, so the compiler doesn't compare the keys with PlanFilter.
  return Object.fromEntries(chosen)
}
