import { readNumber } from '../wish/numbers'
import { weekday as anyWeekday, partOfDay, vehicles } from '../words'
import { counter, readCounter } from './counters'

/** How people mark a new day. */
interface Kind {
  example: string
  words: string
  /** Which day it is; without it, the one after the last. */
  day?: (match: RegExpMatchArray) => number | undefined
  /** How many days are told together. */
  count?: (match: RegExpMatchArray) => number
  /** There was a day before, marked or not. */
  follows?: boolean | ((match: RegExpMatchArray) => boolean)
  /** Stories tell such days in any order: 今天逛了大巴扎，昨天刚到. */
  fromToday?: (match: RegExpMatchArray) => number
  /** One alone says how long something takes; of several, each is a day. */
  inTurn?: boolean | ((match: RegExpMatchArray) => boolean)
  /** Where it opens a day: 'anywhere' in a line, at the beginning of a 'sentence', or there only 'with stops', since such words tell other things too. */
  opens: 'anywhere' | 'sentence' | 'with stops'
}

/** Read from pictures, 1 looks like l. */
const digits = (text: string) => Number(text.replace(/[li]/gi, '1').replace(/o/gi, '0'))
const numberOf = (word: string) => readCounter(word)[0]!.value
const weekday = `${anyWeekday}(?![^，。]{0,9}(?:闭馆|闭园|休息|不开(?!会)|关门|休馆))`
/** Such as 两 in 前两天. */
const some = '([一二两三四五六七八九\\d])个?'
const ordinal = /第\s*([一二三四五六七八九])([二三四五六七八九])\s*[天日]/

/** 昨晚 is yesterday, 明早 tomorrow. */
function fromToday(word: string): number {
  if (/^to/i.test(word))
    return Number(/tomorrow/i.test(word))
  const day = ['前', '昨', '今', '明', '后'].findIndex(day => word.includes(day)) - 2
  return word.includes('大') ? day + Math.sign(day) : day
}

const arrives = /^(?:到|抵|落地|出发|[来去]的?$)/
const leaves = /^(?:临?走|[离回返])/

const marks: Kind[] = [
  {
    example: 'Day1 / D2: / Day.3 / D2-3 / Dayl, read from a picture',
    words: '(?:day[\\s.-]*([\\dlio]{1,2})(?:st|nd|rd|th)?|d[\\s.]?(\\d{1,2}))(?:\\s?[-~～—到至&+→]\\s?(?:d(?:ay)?\\s?(\\d)|(\\d)(?![\\d:：.点小个公元块km])))?(?![\\da-z])',
    day: ([, long, short]) => digits(long ?? short!),
    count: ([, long, short, day, last = day]) => last ? Number(last) - digits(long ?? short!) + 1 : 1,
    opens: 'anywhere',
  },
  {
    example: '第三天 / 第二日 / 第 2 晚 / 第三四天 / 第二个早晨 / 第三章 / 第三页 / 第二夭, read from a picture',
    words: `第\\s*(${counter})\\s*(?:[-~～到至、和]\\s*第?\\s*(${counter})\\s*)?(?:个?(?:[天夭日曰晚朝夜]|早晨|早上|清晨|晚上|黄昏)|[章集幕篇页话封](?!面))(?!的?(?:票|房|早餐|门票))`,
    day: ([whole, first]) => numberOf(whole.match(ordinal)?.[1] ?? first!),
    count: ([whole, first, last]) => whole.match(ordinal) ? 2 : last ? numberOf(last) - numberOf(first!) + 1 : 1,
    opens: 'anywhere',
  },
  { example: '第二天青岩，三四天黄果树', words: '([二三四五六])([三四五六七])天(?![后前的就才])', day: ([, first]) => readNumber(first!), count: () => 2, opens: 'with stops' },
  { example: 'Day one / Chapter 2 / Day 贰 / Day B / second day / 2日目', words: `(?:(?:day|night|chapter|page)[\\s.-]*(${counter})|(?:the )?(${counter})\\s?(?:day(?!s)|[日天]目))`, day: ([, before, after]) => numberOf(before ?? after!), opens: 'anywhere' },
  { example: '头天 / 首日', words: '(?:头一?天|首日)(?![晚前])', day: () => 1, opens: 'anywhere' },
  { example: '前两天大理，后两天丽江', words: `(?<!提|之)[前头]${some}[天日](?!刚|才|去了|我|朋友|[看听说])`, day: () => 1, count: ([, count]) => readNumber(count!), opens: 'with stops' },
  { example: '后两天 / 最后三天 / 剩下一天', words: `(?<![之以今明])(?:后[面头]?|剩|最后|剩下的?|接下来的?|中间)${some}[天日](?!后|前)`, count: ([, count]) => readNumber(count!), follows: true, opens: 'anywhere' },
  { example: '次日 / 隔天 / 转天 / 最后一天 / next day', words: '(?:[又再]?(?:次日|隔天|隔日|转过?天儿?|翌日|越日|越明日)|(?:the )?(?:next|last|final) day|[又再]一天|[又再]?[过睡]了?一[晚夜天宿]|中间那?一?[天日]|倒数第[二三]天|(?:最后|尾|末了?儿?)(?:那?一?[天日]|半天|一个?[早上下晚][上午]))', follows: true, opens: 'anywhere' },
  { example: '6.1-6.2 开封', words: '(?:\\d{1,2}[./月])?(3[01]|[12]?\\d)[日号]?\\s?(?:[-~～—至]\\s?|到)(?:\\d{1,2}[./月])?(3[01]|[12]?\\d)[日号]?(?![\\d:：点元块公小分个岁人度米月年%℃hk])', count: ([, first, last]) => (Number(last) - Number(first) + 31) % 31 + 1, inTurn: true, opens: 'sentence' },
  { example: '10月3日 周六：/ 19号 / 三月五日 / 廿八日', words: `(?:20\\d\\d年)?(?:[正一二三四五六七八九十冬腊]{1,2}月[一二三四五六七八九十廿初]{1,3}(?:\\s*[日号]|(?=[\\s:：，]))|(?<!\\d[:：]?)(?:\\d{1,2}\\s*月\\s*)?\\d{1,2}\\s*[日号曰]|[一二三四五六七八九十]{1,3}号|(?:[廿卅]|[二三]?十)[一二三四五六七八九]?[日号])(?![月线楼馆门院口台店游内]|的[机车船]?票)(?:\\s*[（(]?${weekday}[）)]?)?`, opens: 'sentence' },
  { example: '10/2 / 1.3 / 10-04 ', words: `(?:20\\d\\d[./-])?(?:1[0-2]|0?[1-9])[./-](?:3[01]|[12]\\d|0?[1-9])(?![\\d.:：/元块kmh天折分]|\\s*(?:小时|公里|[点月元]|人(?![多少太挤山从])|[-~到至]\\s*\\d))(?:\\s*[（(]?${weekday}[）)]?)?`, opens: 'sentence' },
  { example: 'Sat: / Sunday', words: '(?:mon|tues?|wed(?:nes)?|thu(?:rs)?|fri|sat(?:ur)?|sun)(?:day)?(?![a-z])', opens: 'sentence' },
  { example: '周六 / 星期天早上', words: `(?:[上这本]?${weekday}(?!\\s*(?:[闭也休关免停至~\\-]|不(?![想出动走用])|人(?!民)|到[周星礼下]|[、和]?周[一二三四五六日末]|[一二三四五六日天、和]*(?:才[开能有]|都?有))))`, opens: 'sentence' },
  { example: '17晚上到，18早王城公园', words: '(?:3[01]|[12]\\d|[1-9])(?=\\s?(?:[早晚](?!餐|饭)|[上下]午|中午|全天|各自|一早))', inTurn: true, opens: 'sentence' },
  { example: '除夕 / 大年初二', words: '(?:除夕|大?年三十|(?:大年|正月)?初[一二三四五六七八九十])', opens: 'sentence' },
  { example: '明天西湖灵隐，后天宋城 / Tomorrow:', words: '(?:(?:大?前[天儿日]|[昨今明][天儿日晚早]|大?后[天儿日])(?!本|报)|to(?:day|night|morrow)(?![a-z]))', fromToday: ([word]) => fromToday(word), opens: 'with stops' },
  { example: '一天鼓浪屿，一天集美', words: '(?:另外?|还有|剩下)?一天(?!的|一|[就只才也都])', inTurn: true, opens: 'with stops' },
  { example: '放晴那天 / 比赛前一天 / 看水日｜ / museum day: / 到的当天 / 返程日：', words: '([\\u4E00-\\u9FA5]{1,6}?(?:\\d+号线)?|[a-z]{2,12} ?)(?:的?[那当][天日]|(?<!最)[前后]一天|的一天(?=[：:])|(?:(?<![一二两三四五六七八九十几半整每\\d])[天日]|day)(?=\\s*[｜|:：】]))(?![晚前])', day: ([, what]) => arrives.test(what!) ? 1 : undefined, follows: ([, what]) => leaves.test(what!), inTurn: ([, what]) => !arrives.test(what!) && !leaves.test(what!), opens: 'sentence' },
]

/** What may stand before a mark at the beginning of a line. */
export const ornaments = '^[^\\u4E00-\\u9FA5A-Za-z\\d]*'
const headings = marks.map(mark => ({ ...mark, pattern: new RegExp(ornaments + mark.words, 'i') }))
const wordsOf = (...opens: Kind['opens'][]) => marks.filter(mark => opens.includes(mark.opens)).map(({ words }) => words).join('|')

/** What people say before they go on: 然后第二天才上的黄鹤楼. */
const fillers = '然后|接着|完了|后来|结果|(?<![\\u4E00-\\u9FA5])(?:就是说?|那个|嗯|哎|那|我们?|咱们?)'

/** Where a day can begin within a line: after any sign for the clear marks, and D2 even without one; after a sentence, or a comma, for the others. */
const clear = new RegExp(`(?<=${fillers}|(?<![\\u4E00-\\u9FA5A-Za-z\\d（(]))(?<!d(?:ay)?\\s?\\d{1,2}\\s?[-~～—&+→]\\s?)(?=${wordsOf('anywhere')})|(?<=[\\u4E00-\\u9FA5])(?<![到在是等于从数谈提]|(?<!旅行|行程|旅程|此行|[吃喝住睡玩逛看买]|(?:^|[。！\\s])[\\u4E00-\\u9FA5]{2,3})的)(?=第\\s?[一二三四五六七八九十\\d][天日朝](?!才|的))|(?<=[\\u4E00-\\u9FA5])(?=d(?:ay)?\\s?\\d{1,2}(?!次|[\\da-z]))`, 'gi')
const doubtful = new RegExp(`(?<=(?:^|[。；;！!？～|／\\s，,）]|[一二三四五六七八九]、|(?<!时间|闭馆|馆日|开放|日期)[:：])\\s*(?:[那我咱你您他她][\\u4E00-\\u9FA5]?(?<!的)|所以|然后|接着)?)(?<!(?:入住|离店|退房)\\s*)(?=${wordsOf('sentence', 'with stops')})`, 'gi')

/** 周四高铁回家: a day without a stop. */
export const idles = new RegExp(`^[^，。]{0,6}(?:[回返走睡躺歇到散]|飞(?!跃|盐)|送[你您我他她机站走客])|^[^，。]{0,8}(?:没去|[没敢想]出|发[呆烧]|休息|开会|机场|车站|${vehicles}|洗衣)`)

/** What names a day. */
export interface Mark {
  name: string
  day?: number
  count: number
  follows: boolean
  fromToday?: number
  inTurn: boolean
  /** Of marks of one kind, each names another day. */
  kind: string
  /** It counts only where a stop follows. */
  isDoubtful: boolean
  /** What is told of the day. */
  rest: string
  /** It stands behind what is told of the day. */
  isBehind: boolean
}

/** A part of a line, and the day that begins with it, if one does. */
export interface Piece {
  whole: string
  /** It is all that its line says. */
  isLine: boolean
  mark?: Mark
}

export function readMark(text: string, isAfterComma = false): Omit<Mark, 'isBehind'> | undefined {
  for (const { pattern, day, count, follows, fromToday, inTurn, opens, example } of headings) {
    const match = text.match(pattern)
    if (!match)
      continue
    const rest = text.slice(match[0].length).replace(/^\s*（(?:mon|tue|wed|thu|fri|sat|sun)[a-z]*）|^[\s:：|｜·.、，,）)】\]—-]+/i, '').trimStart()
    const told = (is: Kind['inTurn']) => typeof is === 'function' ? is(match) : !!is
    const isDoubtful = opens === 'with stops' || (opens === 'sentence' && isAfterComma)
    return { name: match[0].replace(/^[^\u4E00-\u9FA5\w]+/, '').replace(/^20\d\d[./-]0?(\d+)[./-]0?(\d+)/, '$1月$2日'), day: day?.(match), count: Math.min(Math.max(count?.(match) || 1, 1), 7), follows: told(follows), fromToday: fromToday?.(match), inTurn: told(inTurn), kind: example, isDoubtful, rest }
  }
  return undefined
}

const hour = `(?:\\s?(?:${partOfDay}|一?整天|全天))?`
/** The day is told behind its places: 武侯祠（第一天）, 龙门石窟——第一天上午, 鼓浪屿是第二天去的. */
const behind = new RegExp(`(?<link>[（【]|\\s*(?<!\\d)[—–~-]+\\s*|\\s*[\\s:：|｜→]\\s*|(?:应该)?是|[放排安]+在?了?|[留挪改抢买约订排推拖]到了?|留给了?|[要得等]到?|(?<=(?:^|[，。；！？\\s])[\\u4E00-\\u9FA5]{2,6}))(?<name>${wordsOf('anywhere', 'sentence')}|(?<=[—–])大?[明后]天)(?<hour>${hour})(?:[^，。]{0,3}[去逛看爬玩到]的?|的(?:事|行程|安排)?|了)?(?<more>(?<=[（【][^（）【】]*)[^（）【】]*)?(?<end>[）】]|(?=[，,。；;！!、（\\s]|$))`, 'gi')

interface Told { start: number, end: number, name: string, rest: string }

/** The places of the line whose day stands behind them. */
function toldBehind(line: string, hasStops: (text: string) => boolean): Told[] {
  const found: Told[] = []
  for (const { index, 0: whole, groups } of line.matchAll(behind)) {
    const { link, name, hour, more = '', end } = groups as Record<string, string>
    const isSaid = !link || /[是放在到给要得等]/.test(link)
    const inBrackets = /[（【]/.test(link!)
    const isLast = /^\s*(?:[。；;]|$)/.test(line.slice(index + whole.length))
    // 福鼎 3日 tells how long one is there.
    if (inBrackets !== /[）】]/.test(end!) || (!isSaid && !inBrackets && (!isLast || /^\d日$/.test(name!))))
      continue
    const from = found.at(-1)?.end ?? 0
    const startAfter = (signs: string) => Math.max(from, ...[...signs].map(sign => line.lastIndexOf(sign, index - 1) + 1))
    const clause = startAfter('，。；;！？ \t')
    // 莫高窟的票难抢，只抢到第二天的
    const start = isSaid && (!link || /^[要得等]/.test(link) || hasStops(line.slice(clause, index))) ? clause : startAfter('。；;！？')
    const told = line.slice(start, index).replace(/^[\s|｜、，,]+/, '')
    if ((isSaid ? hasStops(told) : /\p{L}/u.test(told)) && !readMark(told) && told.search(clear) < 0)
      found.push({ start, end: index + whole.length, name: name!, rest: `${hour!.trim()}${told}${/\p{L}|\d/u.test(more) ? `（${more.trim()}）` : ''}` })
  }
  return found
}

/** 哦不对，第三天才是云冈: whoever says so tells nothing of the day before. */
const corrects = /(?:^|[，。；！…\s])[哦噢啊呃额欸诶等\s]*(?:不对|[说记写打]错了?|搞错了?|搞混了|更正|纠正)(?:一下)?[，。：:！…\s]*$/

/** A line by the days that may begin in it. */
export function piecesOf(line: string, hasStops: (text: string) => boolean): Piece[] {
  const told = toldBehind(line, hasStops)
  const found = [...line.matchAll(clear), ...line.matchAll(doubtful)].map(({ index }) => index)
  const cuts = new Set([...found.filter(at => !told.some(({ start, end }) => at > start && at < end)), ...told.flatMap(({ start, end }) => [start, end])])
  const starts = [0, ...[...cuts].filter(Boolean).sort((a, b) => a - b)]
  return starts.flatMap((start, i) => {
    const whole = line.slice(start, starts[i + 1]).replace(corrects, '').replace(/[\s,，、]+$/, '').trim()
    // Ornaments before a mark say nothing themselves.
    if (!/[\p{L}\d]/u.test(whole))
      return []
    const behind = told.find(one => one.start === start)
    const mark = readMark(behind?.name ?? whole, /[，,]\s*$/.test(line.slice(0, start)))
    return [{ whole, isLine: starts.length === 1, mark: !mark ? undefined : behind ? { ...mark, isDoubtful: false, rest: behind.rest, isBehind: true } : { ...mark, isBehind: false } }]
  })
}
