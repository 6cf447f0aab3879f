import { z } from 'zod'
import { id, page, search, text, toggle } from '../../call'

/** What every list of posts can be asked for. */
export const feed = { page, search, tag: text.optional(), user_id: z.union([z.literal(''), id]).optional(), is_search: toggle.optional() }
