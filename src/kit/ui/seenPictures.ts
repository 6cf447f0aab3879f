/** The last size of each picture that has come, or the picked file that it was: it stands in until a larger one is there. */
export const seenPictures = new Map<string, string>()
