/**
 * Blends two #rrggbb colours channel by channel, holding the share between 0 and 1; lighter and
 * darker blend towards white and a dark blue. Six digits are required: '#ff8000' splits into 255,
 * 128 and 0, but '#f80' would be misread.
 */
function channels(colour: string) {
  const value = Number.parseInt(colour.slice(1), 16)
  return [value >> 16, (value >> 8) & 255, value & 255] as const
}

/** `share` of the second colour in the first; both as #rrggbb. */
export function mix(first: string, second: string, share: number) {
  const part = Math.min(1, Math.max(0, share))
  const [r, g, b] = channels(first)
  const [R, G, B] = channels(second)
  const value = (Math.round(r + (R - r) * part) << 16) | (Math.round(g + (G - g) * part) << 8) | Math.round(b + (B - b) * part)
  return `#${value.toString(16).padStart(6, '0')}`
}

export const lighter = (colour: string, share: number) => mix(colour, '#ffffff', share)
export const darker = (colour: string, share: number) => mix(colour, '#1a1830', share)
