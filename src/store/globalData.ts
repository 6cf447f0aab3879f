/** What an editor is asked for and what it made of it. */
interface HandOver {
  type: 'add' | 'edit' | 'arrange' | 'system'
  indexType: 'outer' | 'link' | 'type'
  /** -1 appends. */
  index: number
  index2?: number
  /** The item's value: its shape follows from the item that is edited. */
  value: any
  /** Set by the editor: the opener takes the value when it shows again. */
  isOk: boolean
}

/** Lives as long as the app runs and is never stored; pages read and replace its fields. */
export const globalData = {
  userKey: { openid: '', user_id: '', token: '' },
  cache: {} as Partial<HandOver>,
  /** Copies of the current day's items (and the plan) for the page opened next; each pair of pages agrees on the shape. */
  listCache: {} as any,
  mapCache: {} as any,
  /** `time` in Unix seconds. */
  needLogin: { status: true, time: 0 },
}
