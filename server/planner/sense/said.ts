interface Place { start: number, end: number }

/** English words belong together: no temples. */
export const breath = /(?:[，,、：:（()）|｜/→➡⇒⬇↓—–【】…\u2460-\u2473]|(?<![a-z])\s|\s(?![a-z]|$))+/iu

/** Names that follow each other in a line are spoken of together. */
const link = /^(?:[^\S\n]|[、和与跟及或/+＋&]|还有|以及|还是|或者|or)*$/i

/** The places in groups that are spoken of together. */
export function chainsOf<P extends Place>(text: string, places: readonly P[]): P[][] {
  const chains: P[][] = []
  for (const place of places) {
    const last = chains.at(-1)
    if (last && link.test(text.slice(last.at(-1)!.end, place.start)))
      last.push(place)
    else
      chains.push([place])
  }
  return chains
}
