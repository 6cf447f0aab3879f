import type { mapCalls } from '@contract/calls/map'
import type { Handlers } from '../handler'
import { mapCollectHandlers } from './collect'
import { mapCommentHandlers } from './comments'
import { mapPickHandlers } from './picks'
import { mapPlaceHandlers } from './places'

export const mapHandlers: Handlers<typeof mapCalls> = {
  ...mapCollectHandlers,
  ...mapCommentHandlers,
  ...mapPickHandlers,
  ...mapPlaceHandlers,
}
