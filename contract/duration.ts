/** Whole minutes as days, hours and minutes, and as the text that shows them. */
export function splitMinutes(minutes: number): { list: [days: number, hours: number, minutes: number], str: string } {
  const days = Math.floor(minutes / 1440)
  const hours = Math.floor(minutes % 1440 / 60)
  const rest = Math.round(minutes % 60)
  const str = days ? `${days}天${hours}时${rest}分` : hours ? `${hours}时${rest}分` : `${rest}分`
  return { list: [days, hours, rest], str }
}
