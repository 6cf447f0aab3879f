/** So many moments of a diary stand on its map, the newest: more would hide each other. */
export const MOST_PINS = 1000
