/*
 * Merges the square's call tables into one object, keyed by call name.
 */
import { squareCommentCalls } from './comments'
import { squareFeedCalls } from './feeds'
import { squareMarkCalls } from './marks'
import { squarePostCalls } from './posts'
import { squareReportCalls } from './reports'

/**
 * Names must stay unique: a later spread replaces an earlier entry.
 */
export const squareCalls = {
  ...squareCommentCalls,
  ...squareFeedCalls,
  ...squareMarkCalls,
  ...squarePostCalls,
  ...squareReportCalls,
}
