import { createStorage, files, storage } from '@/kit'

declare module '@/kit/storage/keys' {
  interface Stored {
    /** The server knows where this phone is reached with notices for its user. */
    isUpUserSystem: boolean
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

/** What the phone keeps for a user goes with the token, so that the next one is never taken for the last. */
export function leaveAccount() {
  storage.remove('token')
  storage.remove('userInfo')
  storage.remove('imagesCache')
  storage.remove('isUpUserSystem')
  wayBack.take()
  void files.clear()
}

export function enterAccount(token: string) {
  leaveAccount()
  storage.set('token', token)
}
