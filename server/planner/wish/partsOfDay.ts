import type { Hours } from './hours'
import { at } from '../days/clock'
import { any } from '../words'
import { numeral } from './numbers'

/** The parts of a day, with the hours at which they begin and end. */
const parts: Record<string, [from: number, to: number]> = {
  早上: [0, at(12)],
  上午: [0, at(13)],
  下午: [at(13), at(24)],
  白天: [0, at(18)],
  晚上: [at(18), at(24)],
  今晚: [at(18), at(24)],
}
/** 下午两点半 is a time, and no part of the day. */
const part = new RegExp(`(?:${Object.keys(parts).join('|')})(?!\\s*${numeral}\\s*[点:：])`, 'g')

/** What takes somebody's time, be it work or sleep. */
export const works = any('开会 线上会 有会 会议 上班 加班 值班 夜班 培训 上课 网课 补课 有课 有事 办事 干活 工作 见客户 陪客户 应酬 写作业 开电脑 直播 考试 面试 体检 答辩 改方案 赶稿 复查 看病 带娃 接娃 展会')
const takes = new RegExp(`^[^，。,]{0,7}?(?:${works}|睡觉|补觉|休息|在路上|走不开|归(?!我|自己)(?:公司|老板|客户|领导|家里|孩子|\\S{1,3}(?=$|[，。,\\s])))|^(?:统统|千万|[都全]部?|一律|也|就)*(?:不出门|出不了门|不动|不想动|(?:别|不要?|不用|甭)(?:[给帮]?我们?)?(?:安排|排|叫|喊|出门|动弹?)(?=我|们|$|[，。,\\s了事]|东西|活动|行程|任何|景点))`)
/** 下午得去江边 is the trip itself. */
const must = /^(?:都要|我?(?:还|都)?(?:得|必须))(?![^，。,]{0,6}[看逛吃玩去喝拍爬泡坐走到回飞见上住有])/

/** 只有晚上有空, 下午才能出门 */
const onlyBefore = /(?:只[有能在剩逛是]|也就|就[剩有]?|光)(?:一?个|的)?$/
const onlyAfter = /^(?:半天)?才?(?:能?有空|有时间|自由|归我|归自己|是我的|没事|一个人没事)|^才(?![到落抵])/

const first = /(?:第一|头一?|首|当)[天日](?:[的就还]|只[有剩])*$/
const last = /(?:最后|末|尾)一?[天日那](?:[天的就还]|只[有剩])*$/
/** 周四白天见客户 goes for that day alone. */
const once = /(?:周[一二三四五六日]|[今明后]天|\d[日号])$/

/** What of a day is taken, and what is left of it: 白天上班晚上逛 leaves the evenings. */
export function readParts(text: string): Hours {
  const hours: Hours = {}
  const found = [...text.matchAll(part)]
  for (const [i, { index, 0: name }] of found.entries()) {
    const [from, to] = parts[name]!
    const before = text.slice(0, index)
    const after = text.slice(index + name.length, found[i + 1]?.index).split(/[，。,；;\n]/)[0]!
    const isTaken = takes.test(after) || must.test(after)
    const isOnly = !isTaken && (onlyBefore.test(before) || onlyAfter.test(after))
    if (!isTaken && !isOnly)
      continue
    // The day goes on after what takes its beginning, and ends before what takes its end.
    const [starts, ends] = isTaken ? from ? [undefined, from] : [to, undefined] : [from || undefined, to < at(24) ? to : undefined]
    const isFirst = first.test(before) || once.test(before)
    const [begin, end] = [isFirst ? 'arrives' : 'after', last.test(before) ? 'leaves' : 'before'] as const
    if (starts && end !== 'leaves')
      hours[begin] = Math.max(hours[begin] ?? 0, starts)
    if (ends && begin !== 'arrives')
      hours[end] = Math.min(hours[end] ?? Infinity, ends)
  }
  return hours
}
