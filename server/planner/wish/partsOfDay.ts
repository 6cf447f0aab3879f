import type { Hours } from './hours'
import type { Heard } from './things'
import { at } from '../days/clock'
import { numeral } from '../numbers'
import { any, not } from '../words'
import { breaths } from './stayDays'

/** The parts of a day, with the hours at which they begin and end. */
const parts: Record<string, [from: number, to: number]> = {
  早上: [0, at(12)],
  上午: [0, at(13)],
  下午: [at(13), at(24)],
  白天: [0, at(18)],
  晚上: [at(18), at(24)],
}
/** 下午两点半 is a time, and no part of the day. */
const part = new RegExp(`(?:${Object.keys(parts).join('|')})(?!\\s*${numeral}\\s*[点:：])`, 'g')

/** What takes somebody's time. */
export const works = any('开会 有会 线上会 会议 上班 加班 值班 培训 上课 课 有事 办事 干活 工作 客户 应酬 作业 直播 考试 面试 体检 答辩 复查 看病 带娃')
const takes = new RegExp(`^[^，。,]{0,5}?(?:${works}|睡觉|补觉|休息|走不开|归公司)|^(?:[都全就也]|千万)*(?:不出门|不想?动|${not}(?:给我)?安?排(?=$|[了我]|东西|活动|行程))`)

/** 只有晚上有空, 下午才能出门 */
const onlyBefore = /(?:只[有能剩]|就)$/
const onlyAfter = /^才?(?:能?有空|有时间|自由|归我|没事)|^才/

/** 周四白天见客户 goes for that day alone. */
const first = /(?:第一|头一?|首|当)[天日]的?$|(?:周.|[今明后]天|\d[日号])$/
const last = /(?:最后|末)一?天的?$/

/** What of a day is taken, and what is left of it: 白天上班晚上逛 leaves the evenings. */
export function readParts(text: string): Hours {
  const hours: Hours = {}
  const found = [...text.matchAll(part)]
  for (const [i, { index, 0: name }] of found.entries()) {
    const [from, to] = parts[name]!
    const before = text.slice(0, index)
    const after = text.slice(index + name.length, found[i + 1]?.index).split(/[，。,；;\n]/)[0]!
    const isTaken = takes.test(after)
    if (!isTaken && !onlyBefore.test(before) && !onlyAfter.test(after))
      continue
    // The day goes on after what takes its beginning, and ends before what takes its end.
    const [starts, ends] = isTaken ? from ? [0, from] : [to, at(24)] : [from, to]
    if (starts && !last.test(before))
      hours[first.test(before) ? 'arrives' : 'after'] = starts
    if (ends < at(24) && !first.test(before))
      hours[last.test(before) ? 'leaves' : 'before'] = ends
  }
  return hours
}

/** 莫高窟上午10点的票, 晚上8点黄浦江游船的票: at that time he is let in, and neither comes nor leaves. */
export function isEntry(text: string, time: Pick<Heard, 'end' | 'start'>, sight: typeof time) {
  return /^[^，。；！\n]{0,8}?(?:(?<![机车船铁巴])票|入[场园])/.test(text.slice(time.end))
    && !breaths.test(text.slice(Math.min(time.end, sight.end), Math.max(time.start, sight.start)))
}

/** 滕王阁看夜景, 晚上去大雁塔 */
export function isByNight(text: string, word: string): boolean {
  const at = text.indexOf(word)
  return at >= 0 && (/(?:晚上|夜里|夜晚|夜)[想要再]{0,2}[去看逛游登]$/.test(text.slice(0, at)) || /^[^，。；！\n]{0,3}(?:夜景|夜色|灯光|亮灯|晚上(?![^，。]{0,4}[演秀]))/.test(text.slice(at + word.length)))
}
