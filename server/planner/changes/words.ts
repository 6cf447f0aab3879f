import { any } from '../roles/words'

/** Words of plans that are changed: 改成, and no 改天, 换乘 or 换衣服. */
export const becomes = '(?:[改换]|更正|调整|变更|替换)(?![天日签乘骑车了衣个身]|[坐打](?!卡))(?:主意)?(?:[成为作在去到了逛看吃玩至]|打卡)*'
export const ends = `(?:已经?)?(?:${any('取消 作废 放弃 略过 跳过 拿走 撤销 退了 算了 免了 拉倒 pass cut skip out 不安排 省省')}|[删划砍拿去撤退免叉]掉|[删划砍]了|删除|不[去要排上爬看玩]了|没能?[去上爬逛进看]成?了?(?=$|[，。！）\\n]))`
/** Said of the place that was named last. */
export const avoids = `(?:${any('绕开 绕过 避开 躲开 跳过 略过 排除 去掉 别去 别排 别安排 不去 不想去 不要')}(?:它|那儿|那里|那地方|那个地方)(?!的|们))`
export const moves = '(?:(?<!安)[放排挪移调改推延留换搁归并塞挤](?:[到在至去给成为]了?|(?=[下次])|了(?=第|d)|(?=第|d|周|最后|头|[明后]天))|约到了?|[延推]后[到至]?|提前[到至]?|推迟[到至]?)'
export const swaps = `(?:${any('对调 互换 调换 交换 对换 换下 换一下 调一下 倒一下 倒下 换过来 倒过来 反过来 换换 换位置 换个位置 换个顺序 [掉调]个个儿?')}|[写搞弄说]反了?)`
export const standsIn = any('顶上 顶替 补位 补上 代替 替代 替补')

/** What somebody meant to do, and what he did instead. */
export const intends = `(?:${any('原拟 原定 原想 原欲 原计划 原打算 本欲 本拟 本想 本要 本打算 本来想 本来要 本来打算 本来说 初欲')}|(?<=^|[，。；日\\s])拟)`
export const turnsTo = any('遂 乃 转而 转往 转赴 转去 折往 折去 折至 只得 只好 于是 干脆')

/** Whoever says so takes back what he said before. */
export const takesBack = `(?:(?:[哦噢啊呃额诶哎嗯]+不是(?=[，,]?〔)|[哦噢啊呃额诶哎]*(?:不对(?!称)|不{2,})|[说打写记搞看弄](?:错|岔|混)了?|[写搞弄说]反了?|反过来|[哦噢啊]不(?=[，,是])|(?<=[，,、…\\s])不是(?=[，,、…])|(?<=[，,。.…！!～~—\\s])(?:等等|等一?下|慢着|算了)(?!$)|[啊呀]?呸|(?<=[…，。吧])(?:好像|应该)是(?=〔)|no wait|sorry))`

/** What follows is the plan as it stands. */
export const revises = '(?:更正|更新|改动|变动|修改|调整|变更|写反了|搞反了)(?:一下)?[：:，,\\s]'

/** Names of days, wherever they stand. */
const days = 'd(?:ay)?\\s?\\d{1,2}|第[一二三四五六七八九\\d][天日]|(?:周|星期|礼拜)[一二三四五六日天]|(?:\\d{1,2}月)?\\d{1,2}[号日]|首日|最后一天|头一?天|[昨今明后]天|前天'
export const day = `(?:${days})`
export const dayNames = new RegExp(days, 'gi')

const digits = '一二三四五六七八九'

/** D2 is 第二天, and 星期二 is 周二. */
export function dayKey(name: string): string {
  const number = name.match(/(?:\d+|[一二三四五六七八九日天])(?=[天日号]?$)/)?.[0] ?? ''
  if (/^(?:[前昨今明后首]|最后)/.test(name))
    return name
  return (/^[周星礼]/.test(name) ? '周' : '') + (digits.includes(number) ? digits.indexOf(number) + 1 : number)
}
