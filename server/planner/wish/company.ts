import { numeral, readNumber } from '../numbers'
import { pets } from '../words'
import { countPeople } from './headcount'

/** Who travels. */
export interface Company {
  people: number
  /** How many of them. */
  children: number
  /** So many are over seventy, and get in for nothing. */
  free: number
  /** Somebody too small for long ways. */
  small: boolean
  elders: boolean
}

const MOST = 500
const hasChildren = /亲子|遛娃|孩子|小孩|宝宝|儿童|小朋友|小学生|儿子|女儿|闺女|外孙|孙子|孙女|侄|外甥|双胞胎|(?<!丝娃?)娃|一家三口|一家四口|[一二两三]小/
const hasSmall = /宝宝|婴儿|推车|周岁|(?<![十\d])[一二两三1-5]岁/
const hasElders = /退休|老年|老[头太姐]|parents|父母|爸妈|老人|长辈|爷爷|奶奶|外婆|外公|姥姥|姥爷|老爸|老妈|我妈|我爸|[俺咱老我][娘爹]|妈妈|爸爸|公婆|岳父|岳母|公公|婆婆/

/** 两大两小, 带三个孩子 */
const counted = new RegExp(`(${numeral})[个名位]?(?:小(?!时)|孩|娃|宝宝|儿童)`)
const age = '(?:[七八九]十[多几]?|[789]\\d)多?岁'
const grandparents = '(?:爷爷|奶奶|外公|外婆|姥姥|姥爷)'
/** 80岁奶奶 is one person. */
const old = new RegExp(`${age}的?${grandparents}?|${grandparents}[^，。]{0,3}(?:${age})?`, 'g')

const withPets = new RegExp(`[带和跟][着上]?[^，。,\\s]{0,4}?${pets}|${pets}`, 'g')

export function readCompany(given: string): Company {
  const text = given.replace(withPets, ' ')
  return {
    people: Math.min(Math.max(countPeople(text), 1), MOST),
    children: hasChildren.test(text) ? readNumber(text.match(counted)?.[1] ?? '') || (/双胞胎/.test(text) ? 2 : 1) : 0,
    free: text.match(old)?.length ?? 0,
    small: hasSmall.test(text),
    elders: hasElders.test(text),
  }
}
