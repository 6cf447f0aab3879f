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
  { example: '每天下午两点以后才有空', words: /^(?:以后|之后|过后|后)?才?(?:有空|有时间|能出门|能出去|自由)/, reads: 'after' },
  { example: '晚上九点的飞机', words: /^左右?的?(?:飞机|航班)|^的?(?:飞机|航班)(?!到|落地)|^起飞/, reads: 'leaves', shift: -150 },
  { example: '下午五点的高铁回', words: /^的?(?:高铁|火车|动车|车)(?!到|站接)|^[^，。,；;\n]{0,2}上车/, reads: 'leaves', shift: -60 },
  { example: '周五晚上八点到长沙', words: /^[^，。,；;\n]{0,4}?(?:到|抵达|落地|下飞机|下车|下班|下课|忙完|散会|开完会|结束|过去|入住|才能?到)/, reads: 'arrives' },
  { example: '周日下午三点走', words: /^[^，。,；;\n]{0,6}?(?:[走回返]|离开|退房|赶(?:车|飞机|火车|高铁|动车)|要到机场)/, reads: 'leaves' },
]

const sleepsIn = /不[想要用爱能]?太?早起|起不来|睡懒觉|睡到自然醒|自然醒|晚点出门/
const works = '(?:开会|上班|培训|上课|有事|见客户|办事|干活|工作)'
/** What fills a part of the day. */
const busy: { example: string, words: RegExp, until: number }[] = [
  { example: '白天要见客户', words: new RegExp(`(?:白天|每天)[^，。,]{0,6}${works}|只有[^，。,]{0,4}晚上`), until: at(18) },
  { example: '睡到中午', words: /睡到(?:中午|12点|十二点)|只有下午|下午(?:半天)?才?有?空/, until: at(13) },
  { example: '上午要上课', words: new RegExp(`(?:每天)?上午[都要得有]{0,2}${works}(?![^。]{0,8}(?:过去|出发))`), until: at(13, 30) },
]
const isDaily = /每天|天天|每晚/
/** 周四白天见客户 goes for that day alone. */
const isOnce = /(?:周|星期|礼拜)[一二三四五六日天](?:白天|上午)/

export function readHours(text: string): Hours {
  const hours: Hours = {}
  for (const time of readTimes(text)) {
    const meaning = meanings.find(({ words }) => words.test(text.slice(time.end)))
    if (!meaning)
      continue
    const reads = meaning.reads === 'arrives' && isDaily.test(text.slice(0, time.start)) ? 'after' : meaning.reads
    // Whoever leaves in the morning or at noon has that part of the day still.
    const minutes = time.isVague && reads === 'leaves' ? Math.min(time.minutes + 60, at(18)) : time.minutes
    hours[reads] ??= minutes + (meaning.shift ?? 0)
  }
  const until = busy.find(({ words }) => words.test(text))?.until
  hours.arrives ??= /下班(?:[后就再走飞坐去]|直接|以后|之后|出发)/.test(text) ? at(20) : isOnce.test(text) ? until : undefined
  hours.after ??= isOnce.test(text) ? undefined : until ?? (sleepsIn.test(text) ? at(10) : undefined)
  return hours
}
