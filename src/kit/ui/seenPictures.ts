/** The last size of each picture that has come: it stands in until a larger one is there. */
export const seenPictures = new Map<string, string>()
