import type { squareCalls } from '@contract/calls/square'
import type { Handlers } from '../handler'
import { squareFeedHandlers } from './feeds'
import { squareMarkHandlers } from './marks'
import { squarePostHandlers } from './posts'

export const squareHandlers: Handlers<typeof squareCalls> = {
  ...squareFeedHandlers,
  ...squareMarkHandlers,
  ...squarePostHandlers,
}
