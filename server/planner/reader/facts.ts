/** Times and prices as people write them into their notes. */

const clock = /(凌晨|早上|上午|中午|下午|傍晚|晚上)?\s*(\d{1,2})\s*(?:[:：](\d{2})|点(半|\d{1,2}分?)?)/

/** The first time in the text, in minutes of the day. */
export function readTime(text: string): number | undefined {
  const [, part = '', hours, minutes, spoken = ''] = text.match(clock) ?? []
  if (!hours || Number(hours) > 24)
    return undefined
  const isLate = /[下傍晚]/.test(part) && Number(hours) < 12
  return (Number(hours) + (isLate ? 12 : 0)) * 60 + (minutes ? Number(minutes) : spoken === '半' ? 30 : Number.parseInt(spoken) || 0)
}

/** Yuan. */
export function readPrice(text: string): number | undefined {
  const [, named, counted] = text.match(/(?:门票|票价|人均|花费|[¥￥])\s*(?:[:：]\s*)?(\d{1,5})|(\d{1,5})\s*(?:元|块|r\b|rmb|RMB)/) ?? []
  const price = named ?? counted
  return price === undefined ? undefined : Number(price)
}
