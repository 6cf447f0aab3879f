import { call } from '../call'

export interface WeeklyConfig {
  /** What chosen authors receive. */
  goods_list: { image: string, name: string }[]
  /** The rules, as pictures that stand one under the other. */
  rule: string[]
}

/** How a user stands in the event. */
export interface WeeklyStanding {
  /** 0: none of his plans was ever chosen; 1: a reward waits; 2: it was there for a week. */
  status: 0 | 1 | 2
  bt_name: string
  /** The page that the button of this name opens. */
  path: string
}

/** The weekly choice of plans. */
export const eventCalls = {
  'event/Recommended getConfig': call({}).answers<WeeklyConfig>(),
  'event/Recommended checkUserIsFree': call({}).answers<WeeklyStanding>(),
}
