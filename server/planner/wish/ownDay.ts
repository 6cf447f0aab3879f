import { numeral, readNumber } from './numbers'

/** What is known of the first day. */
export interface Beginning {
  /** All days that the text tells by date, the first of them first. */
  dates: readonly Date[]
  /** The days that go by a name, counted from today. */
  namedDays: readonly number[]
  weekday?: number
  days?: number
}

const DAY = 86_400_000
const weekdays = '日一二三四五六'
const near = ['今', '明', '后']

/** The days of a trip by what people call them, counted from 0, or from the end below that. */
const names: { example: string, words: RegExp, day: (name: string, start: Beginning) => number | undefined }[] = [
  { example: '第三天', words: new RegExp(`第(${numeral})[天日晚]`, 'g'), day: name => readNumber(name) - 1 },
  { example: '头一天 / 落地先去', words: /头一?[天日]|首日|落地|[到去][了的]?(?:当|那)天|刚到/g, day: () => 0 },
  { example: '次日', words: /次日|隔天|转天/g, day: () => 1 },
  { example: '中间那天', words: /中间那?一?天/g, day: (_, { days }) => days ? Math.floor(days / 2) : undefined },
  { example: '最后一天 / 走之前 / 压轴', words: /(?:最后|末|尾)一?[天日]|压轴|[留放]到?最后|临走|走[之以]?前|返程那?天/g, day: () => -1 },
  { example: '28号', words: new RegExp(`(${numeral})[日号](?!线)`, 'g'), day: (name, { dates }) => {
    const date = dates.find(date => date.getUTCDate() === readNumber(name))
    return date && Math.round((date.getTime() - dates[0]!.getTime()) / DAY)
  } },
  { example: '周六', words: /(?<!每)(?:周|星期|礼拜)([一二三四五六日天])(?![闭休到至])/g, day: (name, { weekday }) => weekday === undefined ? undefined : (weekdays.indexOf(name.replace('天', '日')) - weekday + 7) % 7 },
  { example: '后天', words: /(?<![大前])([今明后])[天晚]/g, day: (name, { namedDays: [first = 0] }) => near.indexOf(name) - first },
]

/** The one day that the text names; nothing where it names several. */
function dayIn(text: string, start: Beginning): number | undefined {
  const days = new Set(names.flatMap(({ words, day }) => [...text.matchAll(words)].map(([, name = '']) => day(name, start))))
  const [day] = days
  return days.size === 1 && day !== undefined && day >= -1 && day < (start.days ?? Infinity) ? day : undefined
}

const breaths = /[，,。；;！!？?\n]|(?<=[\u4E00-\u9FA5])\s(?=[\u4E00-\u9FA5])/
/** 布宫的票抢到了！是第四天上午的; 中山陵周一不开，放到第二天去 */
const tells = /^(?:就|都|那就|只能)*[是放排留挪改约订定买抢安]|^[第头首\d]/

/** The day that is told in one breath with the place, or in the next one: 布宫的票是28号的. */
export function ownDay(text: string, word: string, start: Beginning): number | undefined {
  const told = text.split(breaths)
  const at = told.findIndex(breath => breath.includes(word))
  const next = told[at + 1] ?? ''
  return at < 0 ? undefined : dayIn(told[at]!, start) ?? (tells.test(next) ? dayIn(next, start) : undefined)
}
