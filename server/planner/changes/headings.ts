import type { Draft } from './draft'
import { asSaid } from '../roles'
import { any, headsRefusal } from '../roles/words'
import { linesOf } from './lines'
import { dayNames } from './words'

/** Nobody calls a list by more letters. */
const LONG = 14

const refuses = new RegExp(`(?:^(?:no|雷|坑)|${any('不能去 不行 cons 不含 不包含 不包括 没参加 未参加 没报名 走不动 爬不动 不肯去 不想去 不爱去 不愿去 未去 未完成 没完成 待定 删除 淘汰 黑榜 黑名单 雷区 踩雷 踩坑 避雷 避坑 失望 后悔去了 劝退 removed')})(?:的|了|项目|景点|地方)*$`, 'i')
const affirms = new RegExp(`(?:^(?:去|含|yes|红)|${any('能去 pros 推荐 去了 去过 已去 去成 必去 必玩 必看 必打卡 红榜 值得 喜欢 真香 完成 走得动 好玩 安排 选中')})(?:的|了|项目|景点|地方)*$`, 'i')

/** Which of several plans was taken is told elsewhere. */
const isOption = /^plan/i

/** Whether one goes to what a heading, or the key to a sign, speaks of: 没去成的, 娃不喜欢, 备选（下雨用）, 自费（没参加）. */
export function verdictOf(label: string): 'yes' | 'no' | undefined {
  const parts = asSaid(label).split(/[（）()]/).map(part => part.replace(/^\P{L}+|[^\p{L}＿]+$/gu, '')).filter(Boolean)
  if (parts.some(part => refuses.test(part) || (headsRefusal.test(`${part}：`) && !isOption.test(part))))
    return 'no'
  return parts.some(part => affirms.test(part)) ? 'yes' : undefined
}

interface Heading { verdict?: 'yes' | 'no', /** How it looks: the next one that looks alike ends what it heads. */ look: string }

/** ## 劝退 / 没去成的： / 【没去】 / 二、踩雷 / 黑榜 */
function headingOf(line: string): Heading | undefined {
  const label = line.trim()
  if (!/\p{L}/u.test(label) || label.length > LONG || /[，。；、！？]./.test(label.replace(/^.、/, '')))
    return undefined
  const [lead = ''] = label.match(/^(?:[^\p{L}\p{N}]+|[一二三四五六七八九\d]+[、.．])/u) ?? []
  const look = /^[一二三四五六七八九\d]/.test(lead) ? '1' : /^[#【[]/.test(lead) ? lead[0]! : lead || /\p{So}/u.test(label) ? 'sign' : /[:：]$/.test(label) ? ':' : ''
  return { verdict: verdictOf(label.replace(/[:：]$/, '')), look }
}

const startsDay = new RegExp(`^[^\\p{L}\\p{N}]*(?:${dayNames.source})`, 'iu')
/** 黑榜 is a heading without any sign, while 没去 may speak of the line above. */
const isList = /[的榜区篇单]$/

/** Takes back what stands under a heading, or behind a label, that says that nobody goes there. */
export function readHeadings(draft: Draft): void {
  let current: Heading | undefined
  /** 去了 stood above the first place, so 没去 is a heading, too. */
  let isPaired = false
  const first = draft.places.find(({ named }) => named.some(({ kind }) => kind === 'sight'))?.start ?? 0
  for (const { text: line, start, places } of linesOf(draft)) {
    if (startsDay.test(line))
      current = undefined
    if (!places.length) {
      const heading = headingOf(line)
      isPaired ||= heading?.verdict === 'yes' && start < first
      if (heading?.verdict && (heading.look || heading.verdict === 'yes' || isPaired || isList.test(line.trim())))
        current = heading
      else if (heading?.look && heading.look === current?.look)
        current = undefined
      continue
    }
    const label = draft.text.slice(start, places[0]!.start).match(/^([^：:，。；]+)[:：]/)?.[1]
    const verdict = label && label.length <= LONG ? verdictOf(label) : undefined
    if (verdict === 'yes')
      current = undefined
    if (verdict === 'no' || current?.verdict === 'no')
      draft.drop(places)
  }
}
