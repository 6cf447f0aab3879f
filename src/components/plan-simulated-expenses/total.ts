import type { SimulatedExpense } from '@contract/records/plan'

/** The sum with two decimals. A price that is no number doesn't spoil it. */
export function totalOf(list: SimulatedExpense[]): string {
  const prices = list.map(({ price }) => Number.parseFloat(String(price)))
  return prices.filter(Number.isFinite).reduce((sum, price) => sum + price, 0).toFixed(2)
}
