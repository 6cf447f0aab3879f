import type { Mention } from '../names'
import { findNames } from '../names'
import { numeral } from './numbers'

/** Whoever says so takes back what he said before. */
const takesBack = /[哦噢啊呃额哎]?(?:不对(?!称)|不{2,}|[说打写记搞]错了?|[哦噢啊]不(?=[，,是])|(?<=[，,。.…！!～~\s])(?:等等|等一下|算了)(?!$)|no wait|sorry)/gi

/** What can be said anew in a few letters. */
const facts = [`${numeral}\\s*(?:天|日(?!号))`, `${numeral}\\s*[晚夜](?!上)`, `${numeral}\\s*个?人`, '(?:\\d{3,}|[一二两三四五六七八九十]+[百千万][一二三四五六七八九]?)\\s*[元块]?'].map(words => new RegExp(words, 'g'))

const placesIn = (text: string) => findNames(text, ['city', 'region', 'town', 'sight', 'stranger'])

/** It follows soon. */
const SOON = 30

const people = '老[公婆爸妈]|[我他她]?[爸妈哥姐弟妹]|爸爸|妈妈|孩子|儿子|女儿|闺女|闺蜜|对象|朋友|爷爷|奶奶|[我你他她]'
const speaks = new RegExp(`^\\s*(?:${people})[^，。,]{0,2}(?:[想要说爱]|喜欢)`)
const decides = new RegExp(`听(${people})的|(${people})说了算`)

/** 三亚机票600，海口机票300，那就海口吧: the others were only weighed. */
function settled(text: string): string {
  const all = placesIn(text)
  const taken = all.findLast(({ start, end }) => (/(?:那就|干脆|还是)[去选]?$/.test(text.slice(0, start)) && /^(?:吧|好了)/.test(text.slice(end))) || /^(?:能|可以)(?:替代|代替)/.test(text.slice(end)))
  return all.reduceRight((text, one) => taken && one.end < taken.start && one.word !== taken.word && isAlike(one, taken) ? text.slice(0, one.start) + text.slice(one.end) : text, text)
}

/** 老婆想去三亚，我想去哈尔滨，听老婆的: what the others want is no wish. */
export function decided(given: string): string {
  const text = settled(given.replace(/不听[^，。,；;\n]*/g, ''))
  const [, first, second] = text.match(decides) ?? []
  const who = first ?? second
  const clauses = text.split(/(?<=[，。,；;\n])/)
  const isTheirs = (clause: string) => speaks.test(clause) && clause.trim().startsWith(who!)
  return who && clauses.some(isTheirs) ? clauses.filter(clause => !speaks.test(clause) || isTheirs(clause)).join('') : text
}

/** 天津之眼坐不坐？不坐: who answers himself has decided. */
export const answered = (text: string) => text.replace(/((?![行好可是对能])[\u4E00-\u9FA5])不\1[^，。？?]{0,2}[？?]\s*(?=不?\1)/g, '')

/** 杭州→绍兴→杭州: there and back. */
export const withHome = (text: string) => text.replace(/(?<![\u4E00-\u9FA5→-])([\u4E00-\u9FA5]{2,4})([→-])([^→，。-]{2,8})\2\1(?=[，。,\s]|$)/g, '从$1出发去$3')

/** The text as it was meant: 去成都，哦不，去重庆，三天 wishes for 重庆 alone. */
export function corrected(given: string): string {
  let text = given
  for (const { index, 0: word } of [...given.matchAll(takesBack)].reverse()) {
    let [before, after] = [text.slice(0, index), text.slice(index + word.length)]
    const soon = () => after.slice(0, SOON).split(/[。！!\n]/)[0]!
    for (const fact of facts) {
      const [said] = soon().match(fact) ?? []
      const old = [...before.matchAll(fact)].at(-1)
      if (said && old) {
        before = before.slice(0, old.index) + said + before.slice(old.index + old[0].length)
        after = after.replace(said, '')
      }
    }
    const [named] = placesIn(soon())
    const old = named && placesIn(before).findLast(one => isAlike(one, named))
    if (old) {
      before = before.slice(0, old.start) + named.word + before.slice(old.end)
      after = after.replace(named.word, '')
    }
    text = `${before}，${after}`
  }
  return text
}

/** A city takes the place of a city, and no sight that of one. */
function isAlike(one: Mention, other: Mention): boolean {
  const isSight = ({ named }: Mention) => named.every(({ kind }) => kind === 'sight')
  return isSight(one) === isSight(other)
}
