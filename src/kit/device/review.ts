let ask = () => {}

/** Asks for a rating in the phone's app store; a browser belongs to none. */
export const askForRating = () => ask()

/** Puts a store's own question in place. */
export function plugReview(question: () => void) {
  ask = question
}
