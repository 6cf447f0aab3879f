import { isAnother } from './subjects'

export interface Place {
  start: number
  end: number
  named?: readonly { kind: string }[]
}

const isDish = ({ named }: Place) => named?.[0]?.kind === 'dish'

const sentence = /[。；;！!？?\n]/
const breath = /[，,、：:（()）|｜/→➡⇒⬇↓—–【】…\s\u2460-\u2473]+|(?![❌✅❎✔✖☑])\p{Extended_Pictographic}+|(?=因为)/u

/** Names that follow each other are spoken of together. */
const link = /^(?:[\s、和与跟及或/+＋&]|还有|以及|还是|或者|or)*$/i
/** The places in groups that are spoken of together. */
export function chainsOf<P extends Place>(text: string, places: readonly P[]): P[][] {
  const chains: P[][] = []
  for (const place of places) {
    const last = chains.at(-1)
    if (last && isDish(place) === isDish(last[0]!) && link.test(text.slice(last.at(-1)!.end, place.start)))
      last.push(place)
    else
      chains.push([place])
  }
  return chains
}

/** What is said of a place: in its own breath, in those that follow it in the sentence, and in the next sentence, unless that one has a place itself. */
export interface Said {
  head: string
  before: string
  after: string
  later: string[]
  sequel: string
  /** Where the next place stands; at the end there is none, and 'none' where there is no other at all. */
  leadsTo: 'sentence' | 'later' | 'end' | 'none'
  isAsked: boolean
}

/** Nobody reads longer sentences; without it, texts without a full stop would take minutes. */
const LONGEST = 200

/** What leads to the place in its own breath. */
function breathBefore(text: string, last: number, start: number, head: string): string {
  if (start - head.length >= last)
    return head.split(/[，,、：:（()）|｜→➡⇒]/).at(-1)!.trim()
  // After another place, a space begins something new: 老虎滩放弃 ③渔人码头.
  const breaths = text.slice(last, start).replace(/(?<=\bnot) $/i, '').split(breath)
  return breaths.length > 1 ? breaths.at(-1)! : `〕${breaths[0]}`
}

export function saidOf(text: string, last: number, { start, end }: Place, next = Infinity): Said {
  const head = text.slice(Math.max(0, start - LONGEST), start).split(sentence).at(-1)!
  // 迪士尼？没预算, 旅游塔蹦极？没去: the answer is said of it too.
  const [own = '', ...following] = text.slice(end, Math.min(next, end + LONGEST)).replace(/^([^，。；！？?\n没不吗]{0,4})[？?]/, '$1，').split(sentence)
  const leadsOn = !following.length && next < text.length
  // Sighs and pictures say nothing: 预约满了😭.
  const breaths = `${own}${leadsOn ? '〔' : ''}`.split(breath).map((breath, i) => breath.replace(/[^\p{L}\p{N}〔]+$/u, sighs => !i && /[❌✖✗✘❎]/.test(sighs) ? '❌' : ''))
  const later = breaths.slice(1).filter(Boolean)
  const isAsked = /^[？?]/.test(text.slice(end))
  const other = later.findIndex(breath => isAnother(breath))
  return { head, before: breathBefore(text, last, start, head), after: breaths[0] ?? '', later: other < 0 ? later : later.slice(0, other), sequel: following.find(Boolean) ?? '', leadsTo: next === Infinity ? last ? 'end' : 'none' : leadsOn ? 'sentence' : 'later', isAsked }
}
