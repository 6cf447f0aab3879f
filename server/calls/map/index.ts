/*
 * Joins the handler tables of this folder into the single one that serves the map calls.
 */
import type { mapCalls } from '@contract/calls/map'
import type { Handlers } from '../handler'
import { mapAmendHandlers } from './amend'
import { mapBookHandlers } from './book'
import { mapCollectHandlers } from './collect'
import { mapCommentHandlers } from './comments'
import { mapGroupHandlers } from './groups'
import { mapLifeHandlers } from './life'
import { mapPickHandlers } from './picks'
import { mapPlaceHandlers } from './places'

/**
 * With spread, a later table silently replaces an earlier one's handler of the same name, so a
 * call should be kept in one table.
 */
export const mapHandlers: Handlers<typeof mapCalls> = {
  ...mapAmendHandlers,
  ...mapBookHandlers,
  ...mapCollectHandlers,
  ...mapCommentHandlers,
  ...mapGroupHandlers,
  ...mapLifeHandlers,
  ...mapPickHandlers,
  ...mapPlaceHandlers,
}
