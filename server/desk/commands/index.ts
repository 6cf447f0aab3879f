import { feedbackCommand } from './feedback'
import { reportsCommand } from './reports'
import { usersCommand } from './users'

/** By the word that calls each. */
export const commands = {
  feedback: feedbackCommand,
  reports: reportsCommand,
  users: usersCommand,
}
