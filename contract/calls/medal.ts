import { call } from '../call'

export interface Medal {
  id: number
  name: string
  /** What earns it. */
  note: string
  is_get: boolean
  true_image: string
  /** As long as it isn't earned. */
  false_image: string
}

export const medalCalls = {
  'medal/User getMedalList': call({}).answers<Medal[]>(),
}
