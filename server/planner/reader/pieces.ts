import type { Mark } from './marks'
import { partOfDay } from '../words'
import { idles, readMark, wordsOf } from './marks'

/** A part of a line, and the day that begins with it, if one does. */
export interface Piece {
  whole: string
  mark?: Mark
  /** Its mark stands behind what is told of the day. */
  isBehind?: boolean
}

/** What people say before they go on: 然后第二天才上的黄鹤楼. */
const fillers = '然后|接着|完了|后来|结果|(?<![\\u4E00-\\u9FA5])(?:就是说?|那个|嗯|哎|那|我们?|咱们?)'
/** 住的第二天, 到第二天 and 黄鹤楼的第二天 speak of a day and begin none. */
const speaksOf = '[到在是等于从数谈提]|(?<!旅行|行程|旅程|此行|[吃喝住睡玩逛看买]|(?:^|[。！\\s])[\\u4E00-\\u9FA5]{2,3})的'

/** Where a day can begin within a line, by the marks that are clear. */
const clear = new RegExp([
  // 武侯祠。Day2, but not within D1-D2
  `(?<=${fillers}|(?<![\\u4E00-\\u9FA5A-Za-z\\d（(]))(?<!d(?:ay)?\\s?\\d{1,2}\\s?[-~～—&+→]\\s?)(?=${wordsOf('anywhere')})`,
  // 吃完火锅第二天爬山
  `(?<=[\\u4E00-\\u9FA5])(?<!${speaksOf})(?=第\\s?[一二三四五六七八九十\\d][天日朝](?!才|的))`,
  // 吃火锅D2
  '(?<=[\\u4E00-\\u9FA5])(?=d(?:ay)?\\s?\\d{1,2}(?!次|[\\da-z]))',
].join('|'), 'gi')

/** And by the others: after a sentence or a comma, also where somebody is named, 那我周六, but not in 开放时间：周六. */
const beginning = '(?:^|[。；;！!？|／\\s，,）】]|(?<![\\d日号])～|[一二三四五六七八九]、|(?<!时间|闭馆|馆日|开放|日期)[:：])\\s*(?:[那我咱你您他她][\\u4E00-\\u9FA5]?(?<!的)|所以|然后|接着)?'
const beginsWith = (...opens: Parameters<typeof wordsOf>) => new RegExp(`(?<=${beginning})(?<!(?:入住|离店|退房)\\s*|[\\u4E00-\\u9FA5]\\s(?=\\d日(?:\\s|$)))(?=${wordsOf(...opens)})`, 'gi')
const doubtful = beginsWith('sentence', 'with stops')
const chained = beginsWith('in a row')

/** What links a place to its day behind it: 武侯祠（第一天）, 龙门石窟——第一天上午, 鼓浪屿是第二天去的, 故宫留到第三天, 莫高窟买了第二天上午10点的票. */
const links = '[（【]|\\s*(?<!\\d)[—–~-]+\\s*|\\s*(?:[\\s，:：|｜→👉]|[.…]{2,})\\s*|(?:应该)?是|[放排安]+在?了?|[留挪改抢买约订排推拖]到了?|[抢买约订](?:好了?|了|的)|留给了?|[要得等]到?|(?<=(?:^|[，。；！？\\s])[\\u4E00-\\u9FA5]{2,6})'
const dayBehind = `${wordsOf('anywhere', 'sentence')}|(?:第[一二三四五六七八九十\\d]天|(?:\\d{1,2}月)?\\d{1,2}[日号])(?=的门?票)|(?<=[—–])大?[明后]天|(?<=是)[前昨]天`
const hour = `(?:\\s?(?:${partOfDay}|一?整天|全天))?(?:\\d{1,2}(?:[:：]\\d{2}|点半?)(?=的门?票|入场))?`
/** What may follow the day until the clause ends: 去的, or more in the same brackets. */
const closes = '(?:(?:[^，。]{0,3}[去逛看爬玩到]的?|的(?:事|行程|安排)?|的?(?<ticket>门?票|入场)|了|吧|好了)(?=[）】，,。；;！!、（\\s]|$))?(?<more>(?<=[（【][^（）【】]*)[^（）【】]*)?(?<end>[）】]|(?=[，,。；;！!、（\\s]|$))'
const behind = new RegExp(`(?<link>${links})(?<name>${dayBehind})(?<hour>${hour})${closes}`, 'giu')

interface Told { start: number, end: number, name: string, rest: string }

/** The places of the line whose day stands behind them. */
function toldBehind(line: string, hasStops: (text: string) => boolean): Told[] {
  const found: Told[] = []
  for (const { index, 0: whole, groups } of line.matchAll(behind)) {
    const { link, name, hour, ticket = '', more = '', end } = groups as Record<string, string>
    const isSaid = !link || /[是放在到给要得等抢买约订]/.test(link)
    const inBrackets = /[（【]/.test(link!)
    const following = line.slice(index + whole.length)
    // 冰雪大世界 第2天 下午4点进: the line begins with a place and its day, and has no other stop.
    const isFirst = /^[^，。：\s]{2,12}$/.test(line.slice(0, index))
    const isLast = /^\s*(?:[。；;]|$)/.test(following) || (isFirst && hasStops(line.slice(0, index)) && !hasStops(following) && !idles.test(following.trim()))
    // 门源，七月十号去 tells when he goes, 开元寺，D1 which day it is for.
    if (link === '，' && !(isFirst && /^[d第]/i.test(name!)))
      continue
    // 福鼎 3日 and 平潭4日 tell how long one is there.
    if (inBrackets !== /[）】]/.test(end!) || /^\d日$/.test(isSaid ? whole : inBrackets ? '' : name!) || (!isSaid && !inBrackets && !isLast))
      continue
    const from = found.at(-1)?.end ?? 0
    const startAfter = (signs: string) => Math.max(from, ...[...signs].map(sign => line.lastIndexOf(sign, index - 1) + 1))
    const clause = startAfter('，。；;！？ \t')
    // 莫高窟的票难抢，只抢到第二天的
    const start = isSaid && (!link || /^[要得等]/.test(link) || hasStops(line.slice(clause, index))) ? clause : startAfter('。；;！？')
    const told = line.slice(start, index).replace(/^[\s|｜、，,]+/, '')
    if ((isSaid ? hasStops(told) : /\p{L}/u.test(told)) && !readMark(told) && told.search(clear) < 0)
      found.push({ start, end: index + whole.length, name: name!, rest: `${hour!.trim()}${told}${ticket && link + ticket}${/\p{L}|\d/u.test(more) ? `（${more.trim()}）` : ''}` })
  }
  return found
}

/** 哦不对，第三天才是云冈: whoever says so tells nothing of the day before. */
const corrects = /(?:^|[，。；！…\s])[哦噢啊呃额欸诶等\s]*(?:不对|[说记写打]错了?|搞错了?|搞混了|更正|纠正)(?:一下)?[，。：:！…\s]*$/

/** A line by the days that may begin in it; those that count only in a row are of use for who knows the other lines. */
export function piecesOf(line: string, hasStops: (text: string) => boolean, hasRows = false): Piece[] {
  const told = toldBehind(line, hasStops)
  const found = [...line.matchAll(clear), ...line.matchAll(doubtful), ...hasRows ? line.matchAll(chained) : []].map(({ index }) => index)
  const cuts = new Set([...found.filter(at => !told.some(({ start, end }) => at > start && at < end)), ...told.flatMap(({ start, end }) => [start, end])])
  const starts = [0, ...[...cuts].filter(Boolean).sort((a, b) => a - b)]
  return starts.flatMap((start, i) => {
    const whole = line.slice(start, starts[i + 1]).replace(corrects, '').replace(/[\s,，、]+$/, '').trim()
    // Ornaments before a mark say nothing themselves.
    if (!/[\p{L}\d]/u.test(whole))
      return []
    const behind = told.find(one => one.start === start)
    const found = readMark(behind?.name ?? whole, /[，,]\s*$/.test(line.slice(0, start)))
    const mark = found?.isChained && !hasRows ? undefined : found
    return [mark && behind ? { whole, mark: { ...mark, isDoubtful: false, rest: behind.rest }, isBehind: true } : { whole, mark }]
  })
}
