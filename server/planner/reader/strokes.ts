/** Between its letters, a word is struck out: whoever looks for a name finds none, and the letters stay for those who read them. */
const STROKE = '\u2060'

export const isStruck = (text: string) => text.includes(STROKE)
export const withoutStrokes = (text: string) => text.replaceAll(STROKE, '')

/** The text with some of its words struck out. */
export function strike(text: string, words: readonly { start: number, end: number }[]) {
  return [...new Set(words)].sort((a, b) => b.start - a.start).reduce((text, { start, end }) => text.slice(0, start) + [...text.slice(start, end)].join(STROKE) + text.slice(end), text)
}
