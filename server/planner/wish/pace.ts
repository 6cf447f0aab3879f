import type { Company } from './company'
import type { Hours } from './hours'
import type { Need } from './needs'
import { at } from '../days/clock'
import { numeral, readNumber } from '../numbers'
import { any, not } from '../words'

export type Pace = 'slow' | 'usual' | 'fast'

/** What fills a day, for whoever wants it, and what nobody wants: 别太赶, 拒绝特种兵. */
const effort = any('特种兵 暴走 紧凑 极限 充实 打卡 赶场 赶路 赶 累 满 紧 密 急 行军 折腾 奔波 奔命 拼命 贪多 走太多 走断 走废 走路')
const hurries = /特种兵|紧凑|极限|暴走|能塞多少|充实|尽量多|多去几|多逛几|多玩几|打卡所有/
const spares = new RegExp(`(?:${not}|没法|拒绝|讨厌|受不了|少|宁可)[^，。,！!；;\\n不]{0,6}?${effort}(?!意|期|街|屋)|不太?${effort}(?!意|期)|${effort}(?:就|可)?(?:免了|算了|不来|达咩|受不了)`)
const calm = new RegExp(any('轻松 慢慢 慢悠悠 慢游 慢一点 慢点 放慢 慢节奏 节奏慢 慢慢来 散步 留白 养老 咸鱼 稀一点 腿脚慢 走得慢 悠闲 休闲 悠着 松一点 松松 松弛 舒服 养病 养生 走走停停 度假 放松 佛系 自然醒 随便逛逛 发呆 晒太阳 (?<!别)躺(?!枪) 静静 散漫 闲人 睡醒 午觉 午睡 懒(?!得|洋) 体力一般 体力差 体力不 没体力 气短 要歇 得歇 歇一歇 坐下歇 产后 坐月子 刚会走 学走路 老胳膊 老骨头 嚼不烂 不求多 少而精'))
/** 啥也不想干 */
const idle = /[啥什么]也?都?不想?[干做]/
/** A limit of steps or ways: 一天走路别超过一万步, 步数控制在八千以内. */
const steps = /[步里](?:以内|之内|封顶|顶天)|步数|(?:别|不|最多|少于|控制)[^，。]{0,8}(?:[\d千万]步|公里|破万)/
/** With bags one doesn't get far. */
const carries = /[带拖拎背提扛][着了]?[^，。]{0,5}(?:箱|行李|大包)/

/** 七十二岁, 都八十出头, 最大的七十二 */
const ages = new RegExp(`(${numeral})(?=岁|周岁|出头|多岁|高龄)|(?:最大的?|都|今年|平均|年近|年过|快)(${numeral})(?=$|[了，。,\\s])`, 'g')
const OLD = 65

const isOld = (text: string) => [...text.matchAll(ages)].some(([, age, told = age]) => readNumber(told!) >= OLD && readNumber(told!) < 110)

/** So little time leaves room for a place or two. */
const SHORT = 5 * 60

/** How much one wants of a day, or can bear. */
export function readPace(text: string, { elders, small }: Company, needs: readonly Need[], { arrives = 0, leaves = at(24) }: Hours, days?: number): Pace {
  const isSpared = [spares, calm, idle, steps, carries].some(words => words.test(text))
  if (hurries.test(text) && !isSpared)
    return 'fast'
  const isWeak = elders || small || isOld(text) || needs.some(need => need.isWeak)
  return isWeak || isSpared || (days === 1 && leaves - arrives < SHORT) ? 'slow' : 'usual'
}
