import { call } from '../call'

export const signCalls = {
  /** How the reader felt today. */
  'sign/Log getDayIsSign': call({}).answers<{ is_sign: boolean, mood_name: string, mood_image: string }>(),
}
