let last = 1000

/** The sheet that was opened last lies on top of the others. */
export const nextLayer = () => ++last
