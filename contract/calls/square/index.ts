import { squareCommentCalls } from './comments'
import { squareFeedCalls } from './feeds'
import { squareMarkCalls } from './marks'
import { squarePostCalls } from './posts'

export const squareCalls = {
  ...squareCommentCalls,
  ...squareFeedCalls,
  ...squareMarkCalls,
  ...squarePostCalls,
}
