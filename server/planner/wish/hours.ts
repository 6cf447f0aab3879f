import { at } from '../days/clock'
import { readTimes } from '../times'

/** When the traveller can be on his way, in minutes of the day. */
export interface Hours {
  /** On the first day. */
  arrives?: number
  /** On the last day. */
  leaves?: number
  /** On every day. */
  after?: number
}

/** What follows a time and tells what happens then. */
const meanings: { example: string, words: RegExp, reads: keyof Hours, shift?: number }[] = [
  { example: '每天下午两点以后才有空', words: /^(?:以后|之后|过后|后)?才?(?:有空|有时间|能出门|能出去|自由|忙完|开完会)/, reads: 'after' },
  { example: '晚上九点的飞机', words: /^左右?的?(?:飞机|航班)|^的?(?:飞机|航班)(?!到|落地)|^起飞/, reads: 'leaves', shift: -150 },
  { example: '下午五点的高铁回', words: /^的?(?:高铁|火车|动车|车)(?!到|站接)/, reads: 'leaves', shift: -60 },
  { example: '周五晚上八点到长沙', words: /^[^，。,；;\n]{0,4}?(?:到|抵达|落地|下飞机|下车|下班|过去|入住|才能?到)/, reads: 'arrives' },
  { example: '周日下午三点走', words: /^[^，。,；;\n]{0,6}?(?:[走回返]|离开|退房|赶(?:车|飞机|火车|高铁|动车)|要到机场)/, reads: 'leaves' },
]

const sleepsIn = /不[想要用爱能]?太?早起|起不来|睡懒觉|睡到自然醒|自然醒|晚点出门/
/** Every day has its work first: 白天开会, 上午要上课. */
const busy: [RegExp, number][] = [
  [/(?:白天|每天)[^，。,]{0,4}(?:开会|上班|培训|上课|有事)/, at(18)],
  [/睡到(?:中午|12点|十二点)|只有下午|下午(?:半天)?才?有?空/, at(13)],
  [/(?:每天)?上午[都要得有]{0,2}(?:开会|上班|培训|上课)(?![^。]{0,8}(?:过去|出发))/, at(13, 30)],
]

export function readHours(text: string): Hours {
  const hours: Hours = {}
  for (const time of readTimes(text)) {
    const meaning = meanings.find(({ words }) => words.test(text.slice(time.end)))
    if (!meaning)
      continue
    // Whoever leaves in the morning or at noon has that part of the day still.
    const minutes = time.isVague && meaning.reads === 'leaves' ? Math.min(time.minutes + 60, at(18)) : time.minutes
    hours[meaning.reads] ??= minutes + (meaning.shift ?? 0)
  }
  hours.arrives ??= /下班(?:[后就再走飞坐去]|直接|以后|之后|出发)/.test(text) ? at(20) : undefined
  hours.after ??= busy.find(([words]) => words.test(text))?.[1] ?? (sleepsIn.test(text) ? at(10) : undefined)
  return hours
}
