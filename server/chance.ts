/** A number for a text, the same on every machine. */
export function hash(text: string): number {
  let value = 2166136261
  for (let i = 0; i < text.length; i++)
    value = Math.imul(value ^ text.charCodeAt(i), 16777619)
  value = Math.imul(value ^ (value >>> 15), 2246822507)
  return (value ^ (value >>> 13)) >>> 0
}

/** The same from 0 to 1, for what is to look like chance. */
export function chance(text: string): number {
  const value = Math.imul(hash(text), 3266489909)
  return ((value ^ (value >>> 16)) >>> 0) / 2 ** 32
}
