import { files, storage } from '@/kit'

/** What the phone keeps for a user goes with the token, so that the next one is never taken for the last. */
export function leaveAccount() {
  storage.remove('token')
  storage.remove('userInfo')
  storage.remove('imagesCache')
  void files.clear()
}

export function enterAccount(token: string) {
  leaveAccount()
  storage.set('token', token)
}
