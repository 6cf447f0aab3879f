/*
 * Joins the square's five groups of handlers into one table, checked against `squareCalls`. Were a
 * name in two groups, the later spread would win.
 */
import type { squareCalls } from '@contract/calls/square'
import type { Handlers } from '../handler'
import { squareCommentHandlers } from './comments'
import { squareFeedHandlers } from './feeds'
import { squareMarkHandlers } from './marks'
import { squarePostHandlers } from './posts'
import { squareReportHandlers } from './reports'

export const squareHandlers: Handlers<typeof squareCalls> = {
  ...squareCommentHandlers,
  ...squareFeedHandlers,
  ...squareMarkHandlers,
  ...squarePostHandlers,
  ...squareReportHandlers,
}
