import { z } from 'zod'
import { call } from '../call'

export const wxcodeCalls = {
  /** The page behind the code of a shared link, without its leading slash. */
  'Wxcode sceneToPath': call({ scene: z.string().max(50) }).answers<string>(),
}
