const digits = '零一二三四五六七八九'

/** Such as 12, 三, 两, 十二, 二十 or 两千五. */
export const numeral = '(?:\\d{1,9}(?:\\.\\d{1,9})?|[零一二两俩仨三四五六七八九十百千万]{1,9})'

/** The number that a numeral stands for; NaN for anything else. */
export function readNumber(text: string): number {
  if (/^[\d.]+$/.test(text))
    return Number(text)
  let sum = 0
  let part = 0
  let last = 1
  for (const sign of text.replace(/[两俩]/g, '二').replace('仨', '三')) {
    const digit = digits.indexOf(sign)
    const unit = { 十: 10, 百: 100, 千: 1000, 万: 10_000 }[sign]
    if (digit >= 0)
      part = digit
    else if (unit === 10_000)
      [sum, part, last] = [(sum + part) * unit, 0, unit]
    else if (unit)
      [sum, part, last] = [sum + (part || 1) * unit, 0, unit]
    else
      return Number.NaN
  }
  // 两千五 is 2500.
  return sum + part * (last > 10 && !text.includes('零') ? last / 10 : 1)
}
