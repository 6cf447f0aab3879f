import { z } from 'zod'
import { id } from './call'

/** What every comment brings, whatever it is about. */
export const commentFields = {
  /** The thing itself, or the comment that a reply goes below: `group` says which. */
  pid: id,
  /** The reply that is answered, where it isn't the comment itself. */
  answer_id: id.optional(),
  /** A picture says enough by itself. */
  content: z.string().trim().max(990),
  images: z.array(z.string().max(1000)).max(1),
  link_user: z.array(id).max(100),
}
