import { claimsCommand } from './claims'
import { feedbackCommand } from './feedback'
import { medalsCommand } from './medals'
import { ordersCommand } from './orders'
import { reportsCommand } from './reports'
import { usersCommand } from './users'

/** By the word that calls each. */
export const commands = {
  claims: claimsCommand,
  feedback: feedbackCommand,
  medals: medalsCommand,
  orders: ordersCommand,
  reports: reportsCommand,
  users: usersCommand,
}
