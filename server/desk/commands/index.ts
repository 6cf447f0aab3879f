import { feedbackCommand } from './feedback'
import { reportsCommand } from './reports'

/** By the word that calls each. */
export const commands = {
  feedback: feedbackCommand,
  reports: reportsCommand,
}
