import type { City } from '@contract/records/city'
import type { Dish, Sight } from '../../services/gazetteer/tables'
import type { LocalNames, Mention, Named } from '../names'
import { shortName } from '../../services/gazetteer/cities'
import { findNames } from '../names'
import { readTimes } from '../times'
import { partOfDay } from '../words'
import { splitOutside } from './brackets'
import { lead, remark, saysMuch, trail } from './remark'
import { isStruck } from './strokes'

export type NoteEntry
  = | NotedPlace
    | { kind: 'dish', dish: Dish }
    /** A stop or a warning of its own is no part of what was said before. */
    | { kind: 'text', text: string, isOwn?: boolean }

export interface NotedPlace {
  kind: 'place'
  sight: Sight
  /** The name as the text has it. */
  word: string
  /** What the text says of it. */
  note: string
  /** Minutes of the day. */
  time?: number
  /** Yuan, and none for a meal, a bed, a ride or the whole trip, told behind it: 岳麓山，中午吃费大厨人均80. */
  price?: number
}

/** Of places that share a name, the one in the city that the text is about most. */
function choose({ named }: Mention, cities: readonly City[]): Named {
  const codeOf = (one: Named) => one.kind === 'sight' ? one.sight.city_code : one.kind === 'dish' ? one.dish.city_code : ''
  const rank = (one: Named) => {
    const at = cities.findIndex(city => city.code === codeOf(one))
    return at < 0 ? cities.length : at
  }
  return named.toSorted((a, b) => rank(a) - rank(b))[0]!
}

/** Where one time stands before its place, the next one does so too: 9:00 西湖 10:30-12:00 灵隐寺. */
const nextTime = new RegExp(`${partOfDay}?(?:\\d{1,2}(?:[:：]\\d{2}|点半?) *[-—–~～到至]? *){1,2}$`)

/** Stops between arrows that have no name here: 解放碑→八一好吃街→洪崖洞; 130+80 is a price, +11:30 an hour. */
const arrow = /(?<=[\u4E00-\u9FA5）])[·•・](?=[\u4E00-\u9FA5]|$)|[→➡➔⇒⬇↓>＞]|[＋+](?! ?\d+(?![\d:：点]))|(?<=(?:[\u4E00-\u9FA5）)＿]|(?<![:：]\d?)\d) ?)[-—–~]+(?= ?[\u4E00-\u9FA5])|(?<=(?:^|[\u4E00-\u9FA5）)]) ?)(?<!\d[元块])[/｜|](?= ?[\u4E00-\u9FA5\d])/g

/** What stands between two places, by the stops in it; a list goes on with 、 right after a place. */
function stopsIn(text: string): string[] {
  return splitOutside(text, /^\s*、/.test(text) ? /、/g : arrow)
}

/** Time of the day, and the verbs that stand with every dish. */
const served = /[早晚]上|[上中下]午|[早午晚]餐|[早午晚]饭|夜宵|宵夜|[吃喝点来买尝]+[了个碗份根点杯]?|必[吃点]|[一两]?[碗份根杯]|[¥￥]?\d+(?:[元块]|r(?:mb)?)?|[^\u4E00-\u9FA5A-Z]/gi

/** 到丽江 alone is no remark on a place there, nor is 丽江两天. */
function saysMore(note: string, cities: readonly City[]): boolean {
  return saysMuch(cities.reduce((left, city) => left.replaceAll(shortName(city), ''), note).replace(/^[在到去来]+|^(?:[一二两三四五六七八九\d]+天|[二两三四五六七八九\d]+日)(?=\P{L}*$)/u, ''))
}

/** Whether the trip can have been at a place that the text seems to name. */
type IsThere = (sight: Sight, word: string) => boolean

/** The names that are stops: each place once, and only where the trip can have been. */
function stopsAmong(all: readonly Mention[], cities: readonly City[], isThere: IsThere): Mention[] {
  const meant = all.map((mention) => {
    const named = choose(mention, cities)
    return named.kind === 'sight' ? named.sight : named
  })
  // 平潭北港村: the county says only where the village is.
  const isAround = (i: number) => {
    const [here, next] = [meant[i]!, meant[i + 1]]
    return 'label' in here && next && next !== here && 'label' in next && all[i]!.end === all[i + 1]!.start && here.district === next.district && here.district.startsWith(all[i]!.word) && !here.name.includes(all[i]!.word)
  }
  return all.filter(({ word }, i) => (!('label' in meant[i]!) || isThere(meant[i], word)) && !isAround(i) && meant.indexOf(meant[i]!) === i)
}

/** The first time behind a place that is told to the hour, in minutes of the day; 16:20返程 and 晚上8点的车 tell when one leaves. */
const timeAfter = (text: string) => readTimes(text).find(({ isVague, end }) => !isVague && !/^[^，。；]{0,4}(?:[返回离飞航车铁]|走(?!路))/.test(text.slice(end)))?.minutes

/** The last one before it, 8点集合，10点到都江堰, or the one from which that counts: 9:00-11:00 西湖. */
const timeBefore = (text: string) => readTimes(text).findLast(({ isVague, start }) => !isVague && !/(?:[:：]\d\d|[点半]) ?[-—–~～到至] ?$/.test(text.slice(0, start)))?.minutes

/** Nobody visits a place at three in the night, unless he says so: 下午2点到酒店，3点去宽窄巷子. */
const byDay = (time: number | undefined, line: string) => time && time >= 60 && time < 360 && !/凌晨|日出|升旗|出发|[夜早起爬登赶]|0\d[:：]/.test(line) ? time + 720 : time

/** Yuan. */
function readPrice(text: string): number | undefined {
  const [, named, price = named] = text.match(/(?:门票|票价|人均|花费|[¥￥])\s*(?:[:：]\s*)?(\d{1,5}(?:\.\d{1,2})?)|(\d{1,5}(?:\.\d{1,2})?)\s*(?:元|块|r\b|rmb|RMB)/) ?? []
  return price === undefined ? undefined : Number(price)
}

/** 肠粉12, 海蛎煎、沙茶面，人均50: where the writer has figures of his own, no price on record counts beside them. 10分钟, 2份 and 13:30 are none. */
const ownFigure = /^([^，]{0,16}?(?:，[^，]{0,6}?)?)(?<![\d.:：])(\d{2,4}(?:\.\d{1,2})?|\d(?=[\s，、。；）]|$))(?![\d.:：]|\s?[点时分小公千米里人位路个份号楼层碗根串杯瓶只条斤种家店次折年月日天h])/

/** A stop of its own without a name here. */
const ownStop = (text: string): NoteEntry => ({ kind: 'text', text, isOwn: true })

/** A sentence as its stops and dishes, each with what is said of it. */
export function readLine(line: string, cities: readonly City[], local: LocalNames, isThere: IsThere = () => true): NoteEntry[] {
  const all = findNames(line, ['sight', 'dish'], local)
  const mentions = stopsAmong(all, cities, isThere)
  if (!mentions.length) {
    const stops = stopsIn(line).filter(saysMuch)
    return stops.length > 1 ? stops.map(text => ownStop(text.trim())) : [{ kind: 'text', text: line, isOwn: stops.length > 0 && (all.length > 0 || isStruck(line)) }]
  }
  let [before = '', ...between] = stopsIn(line.slice(0, mentions[0]!.start)).reverse()
  const timesBehind = timeAfter(line.slice(mentions.at(-1)!.end)) !== undefined
  const entries = between.reverse().filter(saysMuch).map(text => ownStop(text.trim()))
  for (const [i, mention] of mentions.entries()) {
    const isLast = i === mentions.length - 1
    // 颐和园30元-天坛, and not 故宫-下午-天坛
    const parts = stopsIn(line.slice(mention.end, mentions[i + 1]?.start).replace(/(?<=^[^-—–~].*(?:[\u4E00-\u9FA5）]|(?<![:：]\d?)\d) ?)[-—–~]+(?= ?(?:[\uD83C-\uD83E]|$))/, '→'))
    const between = parts.length > 1 ? parts[0]! : parts.join('')
    // A new sentence before the next place speaks of that one, but for what stands in brackets.
    const aside = between.match(/^\s*[（(][^）)]*(?=[）)])/)?.[0].length ?? -1
    const sentence = isLast || parts.length > 1 || /^\s?\d{2,4}$/.test(between) ? between.length : Math.max(aside, ...[...'，；;,、！!\u0020'].map(sign => between.lastIndexOf(sign))) + 1
    const time = timeBefore(before)
    const nextAt = isLast ? -1 : between.search(nextTime)
    // 武侯祠 50元—11:30 熊猫基地, and not 武侯祠9点 熊猫基地 11:30.
    const ownTime = time !== undefined || (nextAt > 0 && !timesBehind) ? nextAt : -1
    const cut = ownTime < 0 ? sentence : saysMuch(between.slice(0, sentence)) ? Math.min(sentence, ownTime) : ownTime
    const after = between.slice(0, cut)
    const named = choose(mention, cities)
    if (named.kind === 'dish') {
      const nextPlace = mentions.find(({ start, named: [one] }) => start > mention.end && one!.kind === 'sight')
      const [, gap = '', yuan = named.dish.price] = line.slice(mention.end, nextPlace?.start).match(ownFigure) ?? []
      entries.push({ kind: 'dish', dish: { ...named.dish, price: readPrice(after) ?? (saysMuch(gap.replace(/(?:[一总]共)?(?:花了)?$/, '')) ? 0 : Number(yuan)) } })
      // Hours, prices and portions stay as they were written, too, 15一碗, and what makes it another dish: 肥肠粉.
      if (time !== undefined || saysMuch(trail(after)) || lead(before).replace(served, ''))
        entries.push({ kind: 'text', text: trail(`${lead(before)}${mention.word}${after}`) })
    }
    else if (named.kind === 'sight') {
      const note = remark(before, mention.word, after, named.sight.name)
      entries.push({ kind: 'place', sight: named.sight, word: mention.word, note: saysMore(note, cities) ? note : '', time: byDay(time ?? timeAfter(after), line), price: readPrice(after.replace(/[，,；;。][^，,；;。元票]{0,14}?(?:吃(?!力)|住|酒店|打车|高铁|火车票|机票|[天次趟][一总]共|总花费|全程[^，,；;。]{0,3}花)[^，,；;。]*/g, '')) })
    }
    entries.push(...parts.slice(1, isLast ? undefined : -1).filter(saysMuch).map(text => ownStop(trail(text))))
    before = parts.length > 1 ? parts.at(-1)! : between.slice(cut)
  }
  return entries
}
