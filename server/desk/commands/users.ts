import type { Command } from '../command'
import { closeAccount } from '../../data/people/closing'
import { userExists } from '../../data/people/users'

export const usersCommand: Command = {
  usage: {
    'users close 7': 'closes the account of user 7 for good, unless money or an order is still open',
  },
  async run({ db }, deed, id) {
    const userId = Number(id)
    if (deed !== 'close' || !userId)
      return undefined
    if (!await userExists(db, userId))
      return `There is no user ${id}.`
    const obstacle = await closeAccount(db, userId)
    return obstacle ? `User ${id} stays: ${obstacle}.` : `User ${id}: closed.`
  },
}
