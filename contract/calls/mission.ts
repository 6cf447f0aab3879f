import { call } from '../call'

export const missionCalls = {
  /** What travellers may care for, in groups. */
  'mission/Tag getConfig': call({}).answers<{ like: { name: string }[] }>(),
}
