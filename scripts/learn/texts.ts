import type { Topic } from '../../server/planner/sense'
import type { Span } from '../../server/planner/sense/wording'
import type { Example } from './weights'
import { findNames } from '../../server/planner/names'
import { kindOf, meanings, topicOf } from '../../server/planner/sense'
import { bitsOf, toldOf } from '../../server/planner/sense/wording'
import { thingsIn } from '../../server/planner/wish/things'

type Marked = Span & { meaning?: string }

const kinds = new Map<string, Span['kind']>()
function kindOfWord(word: string, sign: string): Span['kind'] {
  const known = kinds.get(word) ?? ((meanings.place as readonly string[]).includes(sign) ? kindOf(findNames(word, ['city', 'region', 'town', 'sight'])[0]?.named ?? []) : thingsIn(word, [])[0]?.kind ?? 'length')
  kinds.set(word, known)
  return known
}

/** A text in which things are marked, 〔+西湖〕, and what each of them means; what else is named there is known by itself. */
function read(marked: string): { text: string, things: Marked[] } {
  const things: Marked[] = []
  let text = ''
  for (const part of marked.replaceAll('⏎', '\n').split(/(?=〔)|〕/)) {
    const [, meaning, word] = part.match(/^〔(.)([\s\S]+)$/) ?? []
    if (meaning && word)
      things.push({ start: text.length, end: text.length + word.length, kind: kindOfWord(word, meaning), meaning })
    text += word ?? part
  }
  return { text, things }
}

export type Examples = Record<Topic, Example[]>

/** What is said of each thing that is marked. */
export function examplesIn(marked: readonly string[], topics: readonly Topic[]): Examples {
  const examples: Examples = { place: [], length: [], time: [], day: [], breath: [] }
  for (const line of marked) {
    const { text, things } = read(line)
    for (const { all, bits } of toldOf(text, topics.length > 1 ? thingsIn(text, things) : things)) {
      const topic = topicOf(all[0]!)
      const meaning = meanings[topic].findIndex(one => one === (all.at(-1) as Marked).meaning)
      if (meaning >= 0)
        examples[topic].push({ bits, meaning })
    }
  }
  return examples
}

/** Numbers by chance, and the same each time. */
let seed = 1
const random = () => (seed = (seed * 1664525 + 1013904223) % 4294967296) / 4294967296
const pick = <One>(all: readonly One[]): One => all[Math.floor(random() * all.length)]!

const hours = '中午12点 下午2点 下午3点 14点 15:30 下午四点半 傍晚 晚上7点 晚上八点 19点 上午10点 早上9点 三点 21:40'
/** What the capitals in `ways.txt` stand for: what it is to him, and what can be there. */
const fills: Record<string, [meaning: string, words: string]> = {
  A: ['+', '杭州'],
  B: ['+', '苏州'],
  F: ['i', '杭州'],
  L: ['o', '苏州'],
  G: ['g', '兰州'],
  H: ['h', '郑州'],
  U: ['-', '青岛'],
  S: ['+', '灵隐寺 灵隐寺 灵隐寺 绍兴'],
  N: ['-', '雷峰塔 雷峰塔 雷峰塔 青岛'],
  D: ['=', '三天 4天 五天 六天 7天 5天4晚 一周 四天三晚 5日游'],
  X: ['<', '一天 两天 2天 三天 3天 4天 两晚 一晚'],
  Y: ['>', '一天 两天 2天 三天 3天 4天 两晚'],
  E: ['x', '一天 两天 2天 三天 10天 五天'],
  M: ['x', '五个月 六个月 八个月 3个月'],
  P: ['a', hours],
  Q: ['z', hours],
  R: ['f', hours],
  V: ['u', hours],
  W: ['x', hours],
  O: ['>', '第二天 第三天 第2天 周六 周日 最后一天 第一天'],
  K: ['<', '第二天 第三天 第2天 最后一天 周六 周日 第一天'],
  J: ['x', '第一天 头天 首日 第1天 头一天'],
  Z: ['x', '最后一天 末天 最后那天'],
}

/** One of the ways to say it: of [想|打算|] one part, and a thing for each capital. */
function said(way: string) {
  return way.replace(/\[([^[\]]*)\]/g, (_, parts: string) => pick(parts.split('|'))).replace(/[A-Z]/g, (letter) => {
    const [meaning, words] = fills[letter]!
    return `〔${meaning}${pick(words.split(' '))}〕`
  })
}

/** One of the lines, the more often the more ways it holds. */
function pickWay(lines: readonly string[]): string {
  const sizes = lines.map(line => line.split('|').length)
  let at = random() * sizes.reduce((sum, size) => sum + size, 0)
  return lines.find((_, i) => (at -= sizes[i]!) < 0) ?? lines[0]!
}

/** The ways to say each thing, by the first word of its heading. */
function sectionsOf(ways: string): Map<string, string[]> {
  return new Map(ways.split(/^# /m).filter(Boolean).map((section) => {
    const [heading = '', ...lines] = section.trimEnd().split('\n')
    return [heading.split(':')[0]!, lines]
  }))
}

/** So many wishes, each put together from things to say. */
export function wishesOf(ways: string, count: number): string[] {
  const { trip, anywhere, home, late, ...others } = Object.fromEntries(sectionsOf(ways))
  return Array.from({ length: count }, () => {
    // Who names his home alone goes elsewhere.
    if (random() < 0.1)
      return [home!, anywhere!, ...random() < 0.5 ? [others.remarks!] : []].map(pickWay).map(said).join('，')
    const rest = [home!, ...Object.values(others)].sort(() => random() - 0.5).slice(0, 1 + Math.floor(random() * 4)).map(pickWay)
    // Some say one thing alone, and others in between where they go.
    const turn = random()
    const all = turn < 0.1 ? rest.slice(0, 1) : turn < 0.85 ? [pickWay(trip!), ...rest] : [...rest, pickWay(trip!)]
    return all.map(said).join(random() < 0.85 ? '，' : pick(['。', ' ', '；', '⏎', '！']))
  })
}

/** Marks are no part of what is said. */
const unmarked = (text: string) => text.replace(/〔.([^〕]*)〕/g, '$1')
/** What others say of the same may mean that, too. */
const mayBeLate = /早起|太早|赶早|懒觉|睡到|睡饱|睡够|自然醒|起不来|晚点|晚起/

/** Breaths that say that he gets up late, and others that don't, many of them from wishes. */
export function breathsOf(ways: string, wishes: readonly string[], count: number): Example[] {
  const { late, ...others } = Object.fromEntries(sectionsOf(ways))
  const real = wishes.flatMap(wish => unmarked(wish).split(/[，,。；;！!？?\s⏎]/)).filter(breath => breath && !mayBeLate.test(breath))
  return Array.from({ length: count }, (_, i) => i % 4 ? { bits: bitsOf(i % 4 > 1 ? pick(real) : unmarked(said(pickWay(others.else!)))), meaning: 0 } : { bits: bitsOf(unmarked(said(pickWay(late!)))), meaning: 1 })
}
