import type { Wish } from '.'
import { numeral, readNumber } from '../numbers'

export interface Purse {
  /** Yuan for everybody together. */
  budget?: number
  comfort: 'plain' | 'usual' | 'fine'
}

/** Yuan a day. */
const SHORT_OF_MONEY = 400

/** Who counts every ticket. */
export const isThrifty = ({ purse: { comfort, budget = Infinity }, company, days = 3 }: Pick<Wish, 'purse' | 'company' | 'days'>): boolean => comfort === 'plain' || budget / company.people / days < SHORT_OF_MONEY

const isPlain = /穷游|省钱|便宜|学生党|性价比|青旅|经济|预算(?:不高|有限|少)/
/** 每人每天300, and not 每天两个景点. */
const isDaily = /(?:每天|一天|每日)[^，。,\d天]{0,6}\d{2,}|\d{2,}[元块]?(?:一天|每天|\/天|per day|a day)/i
const isFine = /高端|豪华|奢华|不差钱|五星|品质|精致|高档|预算充足/

const sum = `(?<sum>${numeral})\\s*(?<unit>[kw万千])?`
/** 预算3000, and of a range the upper end; 最多3天 tells no amount. */
const after = (words: string) => `(?:${words})[^\\d一二两三四五六七八九十，。,\\n]{0,5}(?:\\d+\\s*[-~～到至]\\s*)?${sum}(?!\\s*(?:[天日人个月岁晚号点位]|小时|多?公里))`
/** 人均1500, 1500一个人, 800/人 */
const perHead = [after('人均|每人|每个人|一个?人头?[^，。,\\d天晚]{0,3}(?=\\d)|一个?头'), `${sum}\\s*[元块]?\\s*(?:钱|以内)?(?:[/／每]\\s*人|一个?人|pp\\b|per (?:person|head)|each)`]
const whole = [after('总预算'), after('预算|花费|费用|总共|一共|控制在|不超过|最多|只有|就剩?|兜里|手[头里]|身上|存了|攒了'), `${sum}\\s*(?:元|块|rmb|以内|封顶|打住|(?<=\\d{4}|[kw万千])左右(?!的))`]

/** By the first of the ways in which the text tells it. */
function yuanIn(text: string, ways: readonly string[]): number | undefined {
  return ways.flatMap((way) => {
    const { sum = '', unit = '' } = text.match(new RegExp(way, 'i'))?.groups ?? {}
    const yuan = readNumber(sum) * (/[w万]/i.test(unit) ? 10_000 : /[k千]/i.test(unit) ? 1000 : 1)
    return yuan >= 50 && yuan < 10_000_000 ? [yuan] : []
  })[0]
}

/** 酒店每晚200-300, 300元一晚 and 人均100的火锅 tell what a part of the trip may cost, and not the whole. */
const forParts = /(?<![含括加上连])(?:(?:酒店|民宿|宾馆|客栈|住宿|房[间费价]|每[晚夜顿餐]|[机车船门]票|打车|停车|[包租]车)(?:的?预算)?[^，。,\n\d均算共人]{0,8}|(?:餐厅?|饭)人均)(?:\d+\s*[-~～到至]\s*)?\d{2,3}(?!\d)[元块]?|人均\d{2,3}[元块]?(?:以[内下]|左右)?的(?![^，。,]{0,6}(?:预算|[行游玩天]))|\d{2,5}[元块]?(?:以[内下]|左右)?[/每一][晚夜]/g

export function readPurse(given: string, people: number, days = 1): Purse {
  const text = given.replace(forParts, '')
  const own = yuanIn(text, perHead)
  const all = own ? own * people : yuanIn(text, whole)
  return {
    budget: all && all * (isDaily.test(text) ? days : 1),
    comfort: isPlain.test(text) ? 'plain' : isFine.test(text) ? 'fine' : 'usual',
  }
}
