/** Seconds as hours and minutes without empty parts: 2时30分, 9时, 45分. */
export function playTime(seconds: number): string {
  const hours = Math.floor(seconds / 3600)
  const minutes = Math.floor(seconds % 3600 / 60)
  return (hours ? `${hours}时` : '') + (minutes ? `${minutes}分` : '')
}
