import { call, page, search } from '../../call'

/** What earns experience. */
export interface LevelTask {
  name: string
  image: string
  add_number: number
  /** Where it is done, and what the button there says; empty where there is no way to it. */
  path: string
  bt_name: string
}

export interface ExpRow {
  id: number
  /** What earned it. */
  memo: string
  timeStr: string
  /** So much experience. */
  money: number
}

export const userLevelCalls = {
  /** Binding a mobile number comes first, then the real name. */
  'user/Level taskList': call({}).answers<LevelTask[]>(),
  'user/Level expLog': call({ page, search }).answers<ExpRow[]>(),
}
