import type { ToldDate } from '../dates'
import { dateForms, dateSpan, englishWeekday, fromToday, readDate, spokenDay } from '../dates'
import { readNumber } from '../numbers'
import { weekday as anyWeekday, vehicles } from '../words'

/** How people mark a new day. */
interface Kind {
  example: string
  words: string
  /** Which day it is; without it, the one of its date, or the one after the last. */
  day?: (match: RegExpMatchArray) => number | undefined
  date?: (match: RegExpMatchArray) => ToldDate
  /** How many days are told together. */
  count?: (match: RegExpMatchArray) => number
  /** There was a day before, marked or not. */
  follows?: boolean | ((match: RegExpMatchArray) => boolean)
  /** Stories tell such days in any order: 今天逛了大巴扎，昨天刚到. */
  fromToday?: (match: RegExpMatchArray) => number
  /** One alone says how long something takes; of several, each is a day. */
  inTurn?: boolean | ((match: RegExpMatchArray) => boolean)
  /** Where it opens a day: 'anywhere' in a line, at the beginning of a 'sentence', or there only 'with stops' or 'in a row' with others, since such words tell other things too. */
  opens: 'anywhere' | 'sentence' | 'with stops' | 'in a row'
}

const signs = '①②③④⑤⑥⑦⑧⑨⑩❶❷❸❹❺❻❼❽❾❿'
const inEnglish = ['one', 'two', 'three', 'four', 'five', 'six', 'seven', 'first', 'second', 'third', 'fourth', 'fifth', 'sixth', 'seventh']
/** Day 2, 第二天, Day ②, day two, second day */
const count = `(?:\\d{1,2}(?!\\d)|[一二两三四五六七八九十]{1,3}|[${signs}]|(?:${inEnglish.join('|')})(?![a-z]))`
export function numberOf(word: string): number {
  const [sign, name] = [signs.indexOf(word), inEnglish.indexOf(word.toLowerCase())]
  return sign >= 0 ? sign % 10 + 1 : name >= 0 ? name % 7 + 1 : readNumber(word)
}
/** 周一, and not 周一闭馆. */
const weekday = `${anyWeekday}(?![^，。]{0,9}(?:闭馆|休息|不开(?!会)|关门))`
/** Such as 两 in 前两天. */
const some = '([一二两三四五六七八九\\d])个?'
/** 三天下来, 二十块 */
const isLength = '[一二三四五六七八九十年月日号天个人元块点分度岁里多几公层级楼张种次座条两里的了就后前内间时游半晚夜票、]|通票|都(?!江|匀)|下来'
/** 10月3日（周六） */
const withWeekday = `(?:\\s*[（(【]?${weekday}[）)】]?)?`

const arrives = /^(?:到|抵|落地|出发|[来去]的?$)/
const leaves = /^(?:临?走|[离回返])/

const marks: Kind[] = [
  {
    example: 'Day1 / D2: / Day.3 / D2-3',
    words: 'd(?:ay)?[\\s.-]*(\\d{1,2})(?:\\s?[-~～—到至&+→]\\s?(?:d(?:ay)?\\s?)?(\\d)(?![\\d:：.点小个公元块km]))?(?![\\da-z])',
    day: ([, first]) => Number(first),
    count: ([, first, last = first]) => Number(last) - Number(first) + 1,
    opens: 'anywhere',
  },
  {
    example: '第三天 / 第二日 / 第 2 晚 / 第三到第五天 / 第二个早晨 / 第三章 / 第二夭, read from a picture',
    words: `第\\s*(${count})\\s*(?:[-~～到至、和]\\s*第?\\s*(${count})\\s*)?(?:个?(?:[天夭日曰晚朝夜]|[早晚]上|[早清]晨)|[章集页](?!面))(?!的?(?:票|房|早餐|门票))`,
    day: ([, first]) => numberOf(first!),
    count: ([, first, last = first]) => numberOf(last!) - numberOf(first!) + 1,
    opens: 'anywhere',
  },
  { example: 'Day one / Chapter 2 / second day', words: `(?:(?:day|chapter)[\\s.-]*(${count})|(?:the )?(${count})\\s?day(?!s))`, day: ([, before, after]) => numberOf(before ?? after!), opens: 'anywhere' },
  { example: '第二天青岩，三四天黄果树', words: '([二三四五六])([三四五六七])天(?![后前的就才])', day: ([, first]) => readNumber(first!), count: () => 2, opens: 'with stops' },
  { example: '雨天1：/ 作战日二：', words: `[\\u4E00-\\u9FA5]{0,3}[天日](${count})(?=[：:](?!\\d))`, day: ([, told]) => numberOf(told!), opens: 'sentence' },
  { example: '二天茅台镇，三天赤水大瀑布', words: `([二三四五六七八九])天(?!${isLength}|，)`, day: ([, told]) => readNumber(told!), opens: 'in a row' },
  { example: '头天 / 首日', words: '(?:头一?天|首日)(?![晚前])', day: () => 1, opens: 'anywhere' },
  { example: '前两天大理，后两天丽江', words: `(?<!提|之)[前头]${some}[天日](?!刚|才|去了|我|朋友|[看听说])`, day: () => 1, count: ([, count]) => readNumber(count!), opens: 'with stops' },
  { example: '后两天 / 最后三天 / 剩下一天', words: `(?<![之以今明])(?:后[面头]?|剩下?的?|最后|接下来的?|中间)${some}[天日](?!后|前)`, count: ([, count]) => readNumber(count!), follows: true, opens: 'anywhere' },
  { example: '次日 / 隔天 / next day', words: '[又再]?(?:次日|隔[天日]|转过?天儿?|翌日|一天(?<=[又再]一天)|[过睡]了?一[晚夜天宿])|(?:the )?(?:next|last|final) day', follows: true, opens: 'anywhere' },
  { example: '最后一天 / 末了半天 / 中间那天', words: '中间那?一?[天日]|倒数第二天|(?:最后|尾|末了?儿?)(?:那?一?[天日]|半天|一个?[早上下晚][上午])', follows: true, opens: 'anywhere' },
  { example: '6.1-6.2 开封', words: dateSpan, date: ({ groups }) => readDate(groups!), count: ({ groups }) => (Number(groups!.last) - Number(groups!.day) + 31) % 31 + 1, inTurn: true, opens: 'sentence' },
  ...dateForms.map(({ words }): Kind => ({ example: '10月3日 周六：/ 10/2 / 19号 / 三月五日', words: `${words}${withWeekday}`, date: ({ groups }) => readDate(groups!), opens: 'sentence' })),
  { example: '二日桑科草原，三日扎尕那 / 十六崇武古城，十七洛阳桥, and not 故宫 30 天坛 15', words: `(?:(?<day>[一二三四五六七八九])日|(?<tens>(?:廿|[二三]?十)[一二三四五六七八九]?|(?<!\\d[:：]|[\\u4E00-\\u9FA5]\\s)(?:[12]\\d|3[01])(?=\\s[\\u4E00-\\u9FA5])))(?!${isLength})`, date: ({ groups }) => readDate(groups!), opens: 'in a row' },
  { example: 'Sat: / Sunday', words: englishWeekday, opens: 'sentence' },
  { example: '周六 / 星期天早上, and not 周六到周一 or 周六才有', words: `[上这本]?${weekday}(?!\\s*(?:[闭也休关免停至~\\-]|不(?![想出动走用])|人(?!民)|到[周星礼下]|[、和]?(?:${anyWeekday}|周末)|[一二三四五六日天、和]*(?:才[开能有]|都?有)))`, opens: 'sentence' },
  { example: '除夕 / 大年初二', words: '(?:除夕|大?年三十|(?:大?年|正月)?初[一二三四五六七八九十])', opens: 'sentence' },
  { example: '明天西湖灵隐，后天宋城', words: `${spokenDay}(?!本|报)`, fromToday: ([word]) => fromToday(word), opens: 'with stops' },
  { example: '一天鼓浪屿，一天集美', words: '(?:另外?|还有|剩下)?一天(?!的|一|[就只才也都])', inTurn: true, opens: 'with stops' },
  {
    example: '放晴那天 / 比赛前一天 / 看水日｜ / museum day: / 到的当天 / 返程日：',
    words: '([\\u4E00-\\u9FA5]{1,6}?|[a-z]{2,12} ?)(?:的?[那当][天日]|(?<!最)[前后]一天|的一天(?=[：:])|(?:(?<![一二两三四五六七八九十几半整每\\d])[天日]|day)(?=\\s*[｜|:：】]))(?![晚前])',
    day: ([, what]) => arrives.test(what!) ? 1 : undefined,
    follows: ([, what]) => leaves.test(what!),
    inTurn: ([, what]) => !arrives.test(what!) && !leaves.test(what!),
    opens: 'sentence',
  },
]

/** What may stand before a mark at the beginning of a line. */
export const ornaments = '^[^\\u4E00-\\u9FA5A-Za-z\\d]*'
const headings = marks.map(mark => ({ ...mark, pattern: new RegExp(ornaments + mark.words, 'i') }))
/** Together, without the names of their groups. */
export const wordsOf = (...opens: Kind['opens'][]) => marks.filter(mark => opens.includes(mark.opens)).map(({ words }) => words.replace(/\?<\w+>/g, '?:')).join('|')

/** 周四高铁回家: a day without a stop. */
export const idles = new RegExp(`^[^，。]{0,6}(?:[回返走睡躺歇到散]|飞(?!跃|盐)|送[你您我他她机站走客])|^[^，。]{0,8}(?:没去|[没敢想]出|发[呆烧]|休息|开会|机场|车站|${vehicles}|洗衣)`)

/** What names a day. */
export interface Mark {
  name: string
  day?: number
  date?: ToldDate
  count: number
  follows: boolean
  fromToday?: number
  inTurn: boolean
  /** Of marks of one kind, each names another day. */
  kind: string
  /** It counts only where a stop follows. */
  isDoubtful: boolean
  /** It counts only where the day before it or after it is named in the same way. */
  isChained: boolean
  /** What is told of the day. */
  rest: string
}

export function readMark(text: string, isAfterComma = false): Mark | undefined {
  for (const { pattern, day, date, count, follows, fromToday, inTurn, opens, example } of headings) {
    const match = text.match(pattern)
    if (!match)
      continue
    const rest = text.slice(match[0].length).replace(/^\s*（(?:mon|tue|wed|thu|fri|sat|sun)[a-z]*）|^[\s:：|｜·.、，,）)】\]—-]+/i, '').trimStart()
    const told = (is: Kind['inTurn']) => typeof is === 'function' ? is(match) : !!is
    const isDoubtful = opens === 'with stops' || (opens === 'sentence' && isAfterComma)
    return { name: match[0].replace(/^[^\u4E00-\u9FA5\w]+/, '').replace(/^20\d\d[./-]0?(\d+)[./-]0?(\d+)/, '$1月$2日'), day: day?.(match), date: date?.(match), count: Math.min(Math.max(count?.(match) || 1, 1), 7), follows: told(follows), fromToday: fromToday?.(match), inTurn: told(inTurn), kind: example, isDoubtful, isChained: opens === 'in a row', rest }
  }
  return undefined
}
