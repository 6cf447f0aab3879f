import { carsCommand } from './cars'
import { claimsCommand } from './claims'
import { feedbackCommand } from './feedback'
import { medalsCommand } from './medals'
import { ordersCommand } from './orders'
import { reportsCommand } from './reports'
import { storesCommand } from './stores'
import { usersCommand } from './users'
import { withdrawalsCommand } from './withdrawals'

/** By the word that calls each. */
export const commands = {
  cars: carsCommand,
  claims: claimsCommand,
  feedback: feedbackCommand,
  medals: medalsCommand,
  orders: ordersCommand,
  reports: reportsCommand,
  stores: storesCommand,
  users: usersCommand,
  withdrawals: withdrawalsCommand,
}
