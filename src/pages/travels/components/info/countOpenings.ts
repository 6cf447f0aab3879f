import { askForRating, storage } from '@/kit'

declare module '@/kit/storage/keys' {
  interface Stored {
    /** So many plans were opened; it ends with the second. */
    openPlanNumber: number
  }
}

/** From the third plan on, a user knows the app well enough to rate it. */
export function countOpenings() {
  const opened = storage.get('openPlanNumber') || 0
  if (opened === 2)
    askForRating()
  else
    storage.set('openPlanNumber', opened + 1)
}
