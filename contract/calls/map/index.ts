import { mapCollectCalls } from './collect'
import { mapCommentCalls } from './comments'
import { mapPickCalls } from './picks'
import { mapPlaceCalls } from './places'

export const mapCalls = {
  ...mapCollectCalls,
  ...mapCommentCalls,
  ...mapPickCalls,
  ...mapPlaceCalls,
}
