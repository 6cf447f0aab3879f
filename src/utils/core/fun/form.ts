/** A price with at most one point and two decimals; a number once it holds no point. */
function priceCheck(value: string | number): string | number {
  const typed = String(value).replace(' ', '').replace(/^\./, '0.').replace(/[^\d.]/g, '')
  const [whole = '', ...decimals] = typed.split('.')
  if (decimals.length === 0)
    return whole && Number(whole)
  const decimal = decimals.join('')
  return `${whole}.${whole ? decimal.slice(0, 2) : decimal}`
}

/** Phones write numbers with blanks and, before them, the country. */
const numberAccount = (value: string | number) => String(value).replace(/[^a-z0-9]/gi, '').replace(/^(?:00)?86(?=1\d{10}$)/, '')

/** Each takes the text just typed and gives what the field is to hold. */
export const form = {
  priceCheck,
  /** Zeros that come to the front only because a letter before them went are left. */
  nonZeroInteger: (value: string | number) => String(value).replace(/^0+|\D/g, ''),
  numberRegular: (value: string | number) => String(value).replace(/\D/g, ''),
  numberAccount,
  /** In place of a field's `maxlength`, which would cut a number that is pasted before its blanks are gone. */
  mobile: (value: string | number) => numberAccount(value).replace(/\D/g, '').slice(0, 11),
  intRegular: (value: string | number) => Number.parseInt(String(value), 10),
}
