import { squareFeedCalls } from './feeds'
import { squareMarkCalls } from './marks'
import { squarePostCalls } from './posts'

export const squareCalls = {
  ...squareFeedCalls,
  ...squareMarkCalls,
  ...squarePostCalls,
}
