/** A length of texts, in rpx: it follows the phone's font size, titles by no more than a large text does, and stays readable. */
export function textSize(length: number | string): string {
  const rpx = Number.parseFloat(String(length))
  return rpx > 40 ? `calc(40 * var(--text-rpx) + ${rpx - 40} * var(--rpx))` : `calc(${Math.max(rpx, 21)} * var(--text-rpx))`
}
