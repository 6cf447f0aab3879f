/** The id of a plan item: 8 random digits, then the last 6 of the millisecond clock. */
export function getRandomFourteen(): string {
  const random = Math.floor(90_000_000 * Math.random() + 10_000_000)
  return `${random}${String(Date.now()).slice(-6)}`
}
