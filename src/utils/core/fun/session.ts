import { files, storage } from '@/kit'

declare module '@/kit/storage/keys' {
  interface Stored {
    /** The server knows where this phone is reached with notices for its user. */
    isUpUserSystem: boolean
  }
}

/** What the phone keeps for a user goes with the token, so that the next one is never taken for the last. */
export function leaveAccount() {
  storage.remove('token')
  storage.remove('userInfo')
  storage.remove('imagesCache')
  storage.remove('isUpUserSystem')
  void files.clear()
}

export function enterAccount(token: string) {
  leaveAccount()
  storage.set('token', token)
}
