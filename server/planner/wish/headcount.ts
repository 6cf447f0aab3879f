import type { Somebody } from './readPersons'
import { chainsOf } from '../sense/said'
import { any } from '../words'
import { readPersons } from './readPersons'

/** Whoever goes alone says so, whomever he names beside that. */
const alone: { example: string, words: RegExp }[] = [
  { example: '想一个人回我俩度蜜月的青岛看看', words: /(?<![他她每另])一个人[去回玩走逛旅出]/ },
  { example: '老婆批了三天，我一个人', words: /(?:^|[，。,！!；;\s我就自己想先])一个人(?:$|[，。！!；;\s待])/ },
  { example: '同事说好，我先自己去踩个点', words: /我[先就想也只好决定]{0,3}自己[去走玩逛飞]/ },
  { example: '独自去大理 / solo trip', words: /独自|独行|单人(?![床房间])|\b(?:solo|alone)\b/i },
]
/** 原本一个人去，结果我妹非要跟 */
const meantAlone = /(?:原本|本来)[^，。]{0,4}一个人[^，。]*/g

const isAlone = (text: string) => alone.some(({ words }) => words.test(text.replace(meantAlone, '')))

/** Whoever is named behind these comes along with the others. */
const joins = /(?:[和跟与同请、+&＋]|约了?|[带陪][着上了]?|with|and)\s*(?:[^，。,\s和跟带我你他她]{1,6}的|前|my\s)?$/i
/** 我儿子，他同学，我 */
const isItem = (text: string, { start, end, count }: Somebody) => !count && /(?:^|[，,、\s])$/.test(text.slice(0, start)) && /^(?:[，,、\s]|$)/.test(text.slice(end))

const leftBefore = /(?:不带|[扔丢留交送][给到在])$/
const leftAfter = new RegExp(`^们?[^，。；\\n]{0,4}?${any('去不了 来不了 不肯 坐月子 住院 加班 出差 上班 在家 看家 看店 去世 留给 扔给')}|^[^，。；\\n]{0,5}不想?[去来](?:[了的]|$|[，。；\\s])`)
/** 室友推荐的, 闺蜜在成都上班: she isn't on the trip. */
const onlySpeaks = /^[^，。；\n]{0,6}?(?:推荐|说(?!走就走)|结婚|婚礼|在[^，。]{1,6}(?:上班|工作|[读开当]))/
/** 岳母一个人在家闷，我带她去 */
const taken = /我[^，。；]{0,3}[带接陪][她他]/

function staysAtHome(text: string, chain: readonly Somebody[]): boolean {
  const [before, after] = [text.slice(0, chain[0]!.start), text.slice(chain.at(-1)!.end)]
  const isOther = ['relative', 'friends'].includes(chain[0]!.group) || chain[0]!.isTheirs === true
  return !taken.test(after) && (leftBefore.test(before) || leftAfter.test(after) || (isOther && onlySpeaks.test(after)))
}

/** 蜜月去丽江, 小两口去三亚: nobody stays at home. */
const couples = /蜜月|新婚|结婚|两口|情侣|夫[妻妇]|二人世界|求婚|领了?证|周年|纪念日/

/** 给爸妈安排一趟: whoever asks stays at home himself. */
function isForOthers(text: string, chains: readonly Somebody[][]): boolean {
  const isGiven = (chain: readonly Somebody[]) => /(?:^|[给帮为替送让])$/.test(text.slice(0, chain[0]!.start)) && /^(?:俩|两个)?(?:[的排做报订去弄]|安排)/.test(text.slice(chain.at(-1)!.end))
  return !/[陪带]|一起/.test(text) && !couples.test(text) && (/我不去(?=[，。；\s]|$)/.test(text) || chains.some(chain => chain.every(({ group }) => group !== 'me') && isGiven(chain)))
}

const sum = (numbers: readonly number[]) => numbers.reduce((sum, number) => sum + number, 0)

/** How many different people these are: 孩子 speaks of the daughter who was named before. */
function heads(all: readonly Somebody[]): number {
  const toldApart = (group: Somebody['group']) => {
    const who = new Map(all.filter(one => one.group === group).flatMap(({ who, count = 1, isBehind }) => who.map(name => [name, isBehind || who.length > 1 ? 1 : count] as const)))
    return sum([...who.values()])
  }
  const counted = (group: Somebody['group'], least = 1) => Math.max(0, ...all.filter(one => one.group === group).map(({ count = least }) => count))
  const [adults, elders, children] = [counted('adults', 0), counted('elders'), Math.max(toldApart('child'), counted('children'))]
  if (adults)
    return adults + elders + children
  const others = all.filter(({ group, count = 1 }) => group === 'friends' || (group === 'party' && count > 1))
  return toldApart('mate') + toldApart('relative') + Math.max(toldApart('elder'), elders) + children + sum(others.map(({ count = 1 }) => count))
}

/** Parts of a party, which no number of them makes the whole. */
const parts = ['adults', 'elders', 'children', 'child']

/** How many travel, by what somebody says outright, or by all whom he names. */
export function countPeople(text: string): number {
  if (isAlone(text))
    return 1
  const chains = chainsOf(text, readPersons(text))
  const away = chains.filter(chain => staysAtHome(text, chain)).flat()
  const coming = chains.flat().filter(one => !away.some(other => other === one || (one.who.length > 0 && other.who.join() === one.who.join())))
  // 徐州三天，学生 tells who he is himself.
  const isJoined = (one: Somebody) => joins.test(text.slice(0, one.start)) || (isItem(text, one) && coming.length > 1) || chains.some(chain => chain.length > 1 && chain.includes(one))

  // 我们四个 and 三个大学生 tell the number of all, and 我们俩带个娃 that of all but the last.
  const wholes = coming.filter(one => (one.count ?? 0) > 1 && !parts.includes(one.group) && (one.isAll || one.isBehind || !isJoined(one)))
  if (wholes.length)
    return Math.max(...wholes.map(({ count, end, isAll }) => count! + (!isAll && /^(?:加上?|[和跟与])我(?!们)/.test(text.slice(end)) ? 1 : 0) + heads(chains.find(([first]) => /^[，,\s]*[带加]上?$/.test(text.slice(end, first!.start))) ?? [])))

  const named = coming.filter(one => one.group !== 'friends' || isJoined(one))
  const isAskerCounted = named.some(({ group, count }) => group === 'adults' && count) || away.some(({ group }) => group === 'me') || isForOthers(text, chains)
  const people = heads(named) + (isAskerCounted ? 0 : 1)
  // 一家三代: a child, and two of each generation before it.
  if (/一家人|全家|家庭|三代/.test(text))
    return Math.max(people, text.includes('三代') ? 5 : 3)
  // 我不吃辣，他无辣不欢
  return people === 1 && !away.length && /我|[和跟陪带][^，。]{0,6}[他她]/.test(text) && /(?<!其)[他她](?!们)/.test(text) ? 2 : people
}
