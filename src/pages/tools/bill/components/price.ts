/** What an amount becomes by a digit or point of the keypad: at most 9 digits before the point and 2 behind it. */
export function typed(price: string, key: string): string {
  if (price === '0.00')
    return key === '.' ? '0.' : key
  if (key === '.')
    return price.includes('.') ? price : `${price}.`
  if (price === '0')
    return key
  const [whole = '', decimals] = price.split('.')
  const isFull = decimals === undefined ? whole.length >= 9 : decimals.length >= 2
  return isFull ? price : price + key
}

export const shortened = (price: string) => price.length > 1 ? price.slice(0, -1) : '0'
