import type { Mention } from '../names'
import type { Draft } from './draft'
import { rolesIn, sayings } from '../roles'
import { any } from '../roles/words'
import { isCity, isSame } from './draft'

/** 老君山呢？ / 锦里去不去 / 鼓浪屿总行了吧 / 西湖划船？: somebody else has to say yes. Who asks for more, 要买票吗 or 冷吗, proposes nothing. */
const asks = /^(?:逛逛|走走|[要想还]?[去看逛骑划爬喝吃泡坐玩]\S?)?(?:[呢吗么吧不]|\S{1,3}呢|[怎咋]么?样|如何|(\S)不\1|可以吗|总行了吧)?[？?！!…～~」”\s]*$/
/** 五岁娃能走完金鞭溪吗 */
const asksMore = /(?:能|请问|怎么|哪)[^，。]*$/
const isQuestion = /[？?呢吗吧不样何]/
/** 那千佛山: nothing but a proposal. */
const isBare = /^(?:那就?|去|要不|不如|还是)+〔＿*〕[吧呗啊]?[。！…\s]*$/
/** A plan, and no story: 第二天千佛山. */
const isStory = /[了过着得完啦]/

const sighs = '[的啊呀吧嘛呗滴啦了哈呢哦嘞]*'
const yes = new RegExp(`^(?:那|也|都|就|我)*(?:${any('可以 ok sure deal yes yeah yep 必须 当然 肯定 成交 同意 赞成 通过 没问题 没意见 走起 安排 收到 支持 都行 听你的 👌 👍 ✅ \\+1')}|(?:[好行可嗯恩对要冲值得中妥成去走]${sighs})+$)|^[^不别没才谁]{0,4}(?<![次年回过]|改天)去${sighs}$`, 'i')
const refuses = `${any('不去 不要 不行 不想去 不爬 不看 不逛 反对 算了 免了 拉倒 (?<!没)去过 刚去 走过 看过 来过 玩过 爬过 逛过 爬不动 走不动 没兴趣 pass 冇兴趣 唔去')}`
const no = new RegExp(`${refuses}|^(?:我们?|就|也|都)*不(?![错贵远用过赖急累冷热难挤多])[^，]{1,2}$|不(?:开|让|敢|能|好玩)|别(?:去|了|吧|安排|排|想)|${any('去不了 腻 吐了 太 死了 贵 恐高 膝盖 小孩才 痴线 有啥 有什么好 图啥 干嘛')}`, 'i')
const clearly = new RegExp(refuses, 'i')
/** 贵就贵点, 商业是商业了点: he goes all the same. */
const concedes = /(\S{1,2})[就是归]\1/
/** 那不去了: said of what was named last. */
const alone = new RegExp(`^(?:那|就|也|我们?)*(?:${any('不去 算了 免了 拉倒 pass')})${sighs}$`, 'i')

interface Turn { start: number, end: number, speaker: string }

/** What somebody says of a place, and of no other, breath by breath. */
function saidOf(draft: Draft, { start, end }: Turn, place: Mention): string[] {
  const others = draft.within(start, end).filter(other => !isSame(other, place))
  const breaths = [...draft.text.slice(start, end).matchAll(/[^，,。！!？?…～~；;\s「」“”]+/g)]
  return breaths.filter(({ index, 0: breath }) => !others.some(other => other.start >= start + index && other.end <= start + index + breath.length)).map(([breath]) => breath)
}

/** His last word counts: 植物园也晒啊……行吧. */
function answer(own: readonly string[], place: Mention): 'yes' | 'no' | undefined {
  for (const breath of own.toReversed().filter(breath => !concedes.test(breath))) {
    if (yes.test(breath))
      return 'yes'
    if (no.test(breath))
      return 'no'
  }
  const told = `${place.word}，${own.join('，')}`
  return rolesIn(told, [{ start: 0, end: place.word.length }], sayings).size ? 'no' : undefined
}

/** What is proposed instead: 那锦里, 直接八大关吧. */
const leads = /(?:[那改换就去到]|要不|不如|直接|干脆|还是)+$/

/** Lines by who says them; who answers in the line of a question is another one. */
function turnsOf(draft: Draft, speakers: readonly string[]): Turn[] {
  let at = 0
  return draft.text.split('\n').flatMap((line, i) => {
    const speaker = speakers[i] ?? String(i)
    return line.split(/(?<=[？?][」”]?)(?=[^」”])|(?<=[」”])\s*(?=[「“])/).map((part, answers) => {
      const start = at
      at += part.length
      return { start, end: at, speaker: answers % 2 ? `${speaker}?` : speaker }
    }).concat({ start: at, end: ++at, speaker: '' })
  }).filter(({ start, end }) => /[\p{L}\p{So}\d]/u.test(draft.text.slice(start, end)))
}

/** One proposes and another one refuses: nobody goes there. */
export function discuss(draft: Draft, speakers: readonly string[]): void {
  const turns = turnsOf(draft, speakers)
  for (const [i, { start, end, speaker }] of turns.entries()) {
    const place = draft.within(start, end).at(-1)
    if (!place)
      continue
    const tail = draft.text.slice(place.end, end)
    const isAsked = (asks.test(tail) && isQuestion.test(tail) && !asksMore.test(draft.text.slice(start, place.start))) || (speakers.length > 0 && isBare.test(draft.marked.slice(start, end)))
    if (!isAsked && (!speakers.length || isStory.test(tail)))
      continue
    const coming = draft.within(end).find(other => !isSame(other, place))
    const later = turns.slice(i + 1, i + 6).filter(({ start }) => start < (coming?.start ?? Infinity)).map(turn => ({ ...turn, end: Math.min(turn.end, coming?.start ?? Infinity) }))
    const last = later.at(-1)
    const lead = last && coming?.start === last.end ? draft.text.slice(last.start, last.end) : ''
    const [instead = ''] = lead.match(leads) ?? []
    if (last)
      last.end -= instead.length
    const said = later.filter(turn => turn.speaker !== speaker).map(turn => answer(saidOf(draft, turn, place), place)).findLast(Boolean)
    // 我穿的皮鞋 is a reason, too, once the other one proposes something else.
    const isReplaced = /[换改]/.test(instead) || (!said && instead && (isAsked || (later.length > 1 && last?.speaker === speaker)))
    if (isReplaced)
      draft.strike(coming!.start - instead.length, coming!.start)
    const isRefused = isReplaced || (said === 'no' && (isAsked || !!instead || later.some(turn => saidOf(draft, turn, place).some(breath => clearly.test(breath)))))
    if (isRefused || later.some(turn => alone.test(saidOf(draft, turn, place).join(''))))
      draft.drop(draft.within(start, coming?.start).filter(other => isSame(other, place)))
    else if (said === 'yes')
      draft.confirm(place)
  }
}

/** 定了：, 汇总一下：, 最后决定： */
const settles = /(?:定了|敲定|结论|汇总|拍板|就这么定|(?:最后|最终|一致)决定)(?:一下|如下|[是了就])*[：:，]/g

/** Whoever tells what was settled takes back all that anybody proposed before. */
export function settle(draft: Draft, speakers: readonly string[]): void {
  const found = [...draft.text.matchAll(settles)].findLast(({ index }) => {
    const end = draft.text.indexOf('\n', index)
    return draft.within(index, end < 0 ? undefined : end).filter(place => !isCity(place)).length > 1
  })
  const start = found ? draft.text.lastIndexOf('\n', found.index) + 1 : 0
  const isTalk = speakers.length > 0 || /^\D?\d+(?:楼|L)/im.test(draft.text)
  if (!start || !isTalk)
    return
  draft.drop(draft.within(0, start).filter(place => !isCity(place)))
  // What the first line asks for still holds: 求福州两日.
  draft.strike(draft.text.indexOf('\n'), start)
}
