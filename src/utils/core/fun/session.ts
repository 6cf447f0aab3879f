import type { Stored } from '@/kit'
import { bigStorage, createStorage, files, storage } from '@/kit'

declare module '@/kit/storage/keys' {
  interface Stored {
    /** The server knows where this phone is reached with notices for its user. */
    isUpUserSystem: boolean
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

/** Settings of the app and hints that were seen: they stay, whoever uses the phone. All else is its user's. */
const ofThePhone: (keyof Stored)[] = ['config', 'template', 'localPerson', 'cityList', 'iconList', 'iconSysTemp', 'openPlanTips', 'firstPlanTips', 'isClickCenter', 'openPlanNumber', 'weeklyPromotionShow']
const isOfThePhone = (key: string) => ofThePhone.includes(key as keyof Stored) || key.endsWith('_tip')

function forgetUser() {
  for (const key of storage.keys()) {
    if (!isOfThePhone(key))
      storage.remove(key as keyof Stored)
  }
  // What pages were opened with and hand to each other.
  visit.clear()
  void files.clear()
  void bigStorage.clear()
}

/** The session is over. Its user may come back, so what he hasn't saved stays until somebody else signs in. */
export function endSession() {
  storage.remove('token')
  storage.remove('userInfo')
  storage.remove('isUpUserSystem')
  wayBack.take()
}

/** For good: nothing that was the user's stays on the phone. */
export function leaveAccount() {
  endSession()
  forgetUser()
}

export function enterAccount(token: string) {
  endSession()
  storage.set('token', token)
}

/** The phone's user is known: what somebody else has left goes. */
export function keepFor(userId: number) {
  const [owner, token] = [storage.get('keptFor'), storage.get('token')]
  if (owner === userId)
    return
  if (owner) {
    forgetUser()
    storage.set('token', token)
  }
  storage.set('keptFor', userId)
}
