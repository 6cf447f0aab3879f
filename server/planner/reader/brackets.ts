/** What stands in brackets belongs to what stands before them. */
const bracket = /（(?:[^（）\n]|（[^（）\n]*）)*）/g

/** The text with a blank sign for each letter in brackets: what is looked for in it is found outside them, at its own place. */
export const outside = (text: string) => text.replace(bracket, inside => '＿'.repeat(inside.length))

/** The text without the signs that fit, cut there. */
export function splitOutside(text: string, signs: RegExp): string[] {
  const cuts = [...outside(text).matchAll(signs)]
  return [...cuts, undefined].map((cut, i) => text.slice(i ? cuts[i - 1]!.index + cuts[i - 1]![0].length : 0, cut?.index))
}
