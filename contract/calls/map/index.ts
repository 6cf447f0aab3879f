/*
 * Merges the map call tables into a single one, keyed by call name.
 */
import { mapAmendCalls } from './amend'
import { mapBookCalls } from './book'
import { mapCollectCalls } from './collect'
import { mapCommentCalls } from './comments'
import { mapGroupCalls } from './groups'
import { mapLifeCalls } from './life'
import { mapPickCalls } from './picks'
import { mapPlaceCalls } from './places'

/**
 * Of two tables with the same key the later spread wins, so a name belongs in one.
 */
export const mapCalls = {
  ...mapAmendCalls,
  ...mapBookCalls,
  ...mapCollectCalls,
  ...mapCommentCalls,
  ...mapGroupCalls,
  ...mapLifeCalls,
  ...mapPickCalls,
  ...mapPlaceCalls,
}
