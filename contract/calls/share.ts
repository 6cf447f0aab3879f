import { z } from 'zod'
import { call, id, text } from '../call'

export const shareCalls = {
  /** The path to put into a share card, for a page's path that comes URI-encoded. */
  'share/Path getSharePath': call({ path: text }).answers<string>(),
  /** The address of a picture to share; planWxCode shows the number by which the app finds the plan. */
  'share/Poster getPoster': call({ group: z.enum(['plan', 'planWxCode', 'square', 'user']), id }).answers<string>(),
}
