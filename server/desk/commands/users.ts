import type { Command } from '../command'
import { closeForGood } from '../../data/people/closing'
import { removeLeftFiles } from '../../data/people/leftFiles'
import { userExists } from '../../data/people/users'

export const usersCommand: Command = {
  usage: {
    'users close 7': 'closes the account of user 7 for good',
  },
  async run({ db, settings }, deed, id) {
    const userId = Number(id)
    if (deed !== 'close' || !userId)
      return undefined
    if (!await userExists(db, userId))
      return `There is no user ${id}.`
    await db.transaction(tx => closeForGood(tx, userId))
    await removeLeftFiles(db, settings, userId)
    return `User ${id}: closed.`
  },
}
