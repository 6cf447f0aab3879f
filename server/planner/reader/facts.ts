import { readTimes } from '../times'

/** The first time that is told to the hour, in minutes of the day. */
export const readTime = (text: string): number | undefined => readTimes(text).find(time => !time.isVague)?.minutes

/** Yuan. */
export function readPrice(text: string): number | undefined {
  const [, named, price = named] = text.match(/(?:门票|票价|人均|花费|[¥￥])\s*(?:[:：]\s*)?(\d{1,5})|(\d{1,5})\s*(?:元|块|r\b|rmb|RMB)/) ?? []
  return price === undefined ? undefined : Number(price)
}
