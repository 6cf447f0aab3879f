/** Every key that the app keeps on the phone, with the type of its value. Add yours here. */
export interface Stored {
  token: string
  /** Full path of the page to return to after a login. */
  pageInfo: string
  /** Who the local account providers take this phone's user for. */
  localPerson: string
  [key: `activity_${string}`]: unknown
  /** Values of `bigStorage` that a closing page had no time to write there; an empty text for what is to go. */
  [key: `late_${string}`]: string
}

/** The same for `bigStorage`. */
export interface BigStored {
  [key: `draft_${string}`]: unknown
}
