import type { Mention } from '../names'
import { any } from '../words'
import { elsewhere } from './homes'

/** Whoever says so of a place was there before, and more than enough. */
const then = new RegExp(`${any('去年 前年 上次 上回 上周 上个?月 从前 小时候 当年 那年 闭着眼 倒着走 导游 大学在 [在来]了')}|(?:^|我)以前|[住待呆带当读来玩逛讲走]过|[待住呆玩逛看]腻|[看去逛爬玩吃]了$|(?:第|都|了)(?:[二两三四五六七八九十百\\dnN]+|好几)[次回趟遍年]`)
/** He had no chance then, or goes there again for it. */
const isOpen = /[没只补念再重必得]|惦记|一半|从头|错过|取消|关门|闭门|还[想要]|不[够腻厌]/
/** From here on he speaks of what he wants this time. */
const now = /这[次回趟]|今年|现在|顺便|还剩|剩下|[换来找][个点些]|想[去找换看要玩]|求/

const breaths = /[，,。；;！!？?\s]/
const breathOf = (text: string, { start, end }: Mention) => `${text.slice(0, start).split(breaths).at(-1)}${text.slice(start, end)}${text.slice(end).split(breaths)[0]}`

const isCity = ({ named }: Mention) => named.every(({ kind }) => kind !== 'sight')

/** 在拉萨带过团，布宫闭着眼都能走，这回自己玩: places that are told of former times, and whether he has seen enough of each. Their city may be wished for again. */
export function knownBefore(text: string, mentions: readonly Mention[]): Map<Mention, boolean> {
  const start = text.search(now)
  const coming = mentions.filter(mention => mention.start > start)
  // 看点没去过的: in the same city.
  const goesElsewhere = elsewhere.test(text.slice(Math.max(start, 0)).replace(/[点些][^，。]{0,2}没去过/, ''))
  const known = mentions.filter((mention) => {
    const breath = breathOf(text, mention)
    return mention.end <= start && then.test(breath) && !isOpen.test(breath) && !coming.some(({ word }) => word === mention.word)
  })
  const isSeen = (mention: Mention) => !isCity(mention) || goesElsewhere
  return new Map(known.filter(mention => isSeen(mention) || !coming.length).map(mention => [mention, isSeen(mention)]))
}
