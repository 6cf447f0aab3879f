/*
 * Finds a user by mobile number, makes a code for a number, or closes an account. The three forms
 * are tried in this order, and words that fit none of them give undefined, for which the desk
 * prints its help.
 */
import type { Command } from '../command'
import { isMobile } from '@contract/mobile'
import { newSmsCode } from '../../data/access/smsCodes'
import { closeAccount } from '../../data/people/closing'
import { findUser, userExists } from '../../data/people/users'
import { minuteText } from '../../data/timeText'
import { numberOf, table } from '../command'

export const usersCommand: Command = {
  usage: {
    'users 13800000001': 'finds who has this mobile number',
    'users code 13800000001': 'makes a code for this number, good for five minutes, where no SMS service sends one',
    'users close 7': 'closes the account of user 7 for good, unless money or an order is still open',
  },
  async run({ db }, deed, id) {
    if (deed && isMobile(deed)) {
      const user = await findUser(db, 'mobile', deed)
      return user ? table([[user.id, user.nickname, `since ${minuteText(user.createdAt)}`]], '') : `Nobody has the number ${deed}.`
    }
    if (deed === 'code' && id && isMobile(id)) {
      // The one code is made for all three purposes named here.
      const code = await newSmsCode(db, id, 'login', 'bind', 'close')
      return code ? `Code for ${id}: ${code}` : `${id} has got a code within the last minute.`
    }
    const userId = numberOf(id)
    if (deed !== 'close' || !userId)
      return undefined
    // What closeAccount answers is read as an obstacle or as success, with no word for an unknown
    // id, so that is asked first.
    if (!await userExists(db, userId))
      return `There is no user ${id}.`
    const obstacle = await closeAccount(db, userId)
    return obstacle ? `User ${id} stays: ${obstacle}.` : `User ${id}: closed.`
  },
}
