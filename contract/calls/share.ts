import { z } from 'zod'
import { call, id } from '../call'

export const shareCalls = {
  /** The address of a picture to share; planWxCode shows the number by which the app finds the plan. */
  'share/Poster getPoster': call({ group: z.enum(['plan', 'planWxCode', 'square', 'user']), id }).answers<string>(),
}
