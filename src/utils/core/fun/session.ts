import type { BigStored, Stored } from '@/kit'
import { bigStorage, createStorage, files, storage } from '@/kit'
import { atHand } from './atHand'

declare module '@/kit/storage/keys' {
  interface Stored {
    /** The server knows where this phone is reached with notices for its user. */
    isUpUserSystem: boolean
    /** The session has ended while the home was shown, which asks nobody to sign in: the next page does. */
    isOver: boolean
    /** Whose drafts, histories and pictures the phone keeps. */
    keptFor: number
  }
}

/** Of this window alone: two windows never mix their ways. */
const visit = createStorage(() => sessionStorage)

/** The page that a login leads back to. It belongs to one way to the login: whoever takes it takes it away. */
export const wayBack = {
  keep: (path: string) => visit.set('pageInfo', path),
  take() {
    const path = visit.get('pageInfo')
    visit.remove('pageInfo')
    return path
  },
}

/** Settings of the app and hints that were seen: they stay, whoever uses the phone. */
const ofThePhone: (keyof Stored)[] = ['config', 'template', 'localPerson', 'cityList', 'iconList', 'openPlanTips', 'firstPlanTips', 'isClickCenter', 'openPlanNumber', 'weeklyPromotionShow', 'entriesWait', 'lastTurn']
/** What somebody has begun to write, by account: it waits for him, and nobody else meets it. So does all of `bigStorage`. */
const written = ['imageUcgCache', 'videoUcgCache', 'chatInputCache', 'chatOutbox'] as const
const stays = (key: string) => key.endsWith('_tip') || key.startsWith('late_') || [...ofThePhone, ...written].includes(key as keyof Stored)

/** All else is the user's. */
function forgetUser() {
  atHand.clear()
  for (const key of storage.keys()) {
    if (!stays(key))
      storage.remove(key as keyof Stored)
  }
  // What pages were opened with and hand to each other.
  visit.clear()
  void files.sweep()
}

/** The session is over. Its user may come back, so his histories stay until somebody else signs in. */
export function endSession() {
  storage.remove('token')
  storage.remove('userInfo')
  storage.remove('isUpUserSystem')
  storage.remove('isOver')
}

/** For whom the pages of this window were opened; nobody's until somebody signs in, be it in another one. */
let here = storage.get('keptFor')
/** Another window has signed in as somebody else since. */
export function isTakenOver(): boolean {
  const user = storage.get('keptFor')
  here ||= user
  return user !== '' && user !== here
}

/** What the user has written and not sent is there when he signs in again. */
export function leaveAccount() {
  endSession()
  forgetUser()
  here = ''
}

/** The account is closed: what was written for it goes too. */
export async function forgetAccount(user: number) {
  endSession()
  for (const key of written) {
    const others = Object.entries(storage.get(key) || {}).filter(([name]) => name.split('-')[0] !== String(user))
    storage.set(key, Object.fromEntries(others) as never)
  }
  const names = (await bigStorage.keys()).filter(name => name.includes(`:${user}:`)) as (keyof BigStored)[]
  await Promise.all(names.map(bigStorage.remove))
  leaveAccount()
}

/** The phone's user is known: what somebody else has left goes. */
export function keepFor(userId: number) {
  const owner = storage.get('keptFor')
  if (owner && owner !== userId)
    forgetUser()
  if (!owner)
    here = userId
  storage.set('keptFor', userId)
}

export function enterAccount(token: string, userId: number) {
  endSession()
  keepFor(userId)
  here = userId
  storage.set('token', token)
}
