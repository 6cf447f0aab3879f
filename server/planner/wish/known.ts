import type { Mention } from '../names'
import type { Role } from '../roles'
import { isCity } from '../changes/draft'
import { any } from '../roles/words'
import { elsewhere } from './homes'
import { numeral } from './numbers'

/** Whoever says so was there before, and has seen what he names. */
const then = new RegExp(`${any('去年 前年 上次 上回 上周 上个?月 以前 从前 小时候 当年 那年 大学 闭着眼 倒着走 导游 [在来]了')}|[住待呆带当读来玩逛讲]过(?!年)|[待住呆玩逛看]腻|[看去逛爬玩吃]了(?=，)|(?:第|都|了)(?:${numeral}|[nN]|好几)[次回趟遍年]`)
/** From here on he speaks of what he wants this time. */
const now = /这[次回趟]|今年|现在|顺便|还剩|剩下|[换来找][个点些]|想[去找换看要玩]|求/
/** He had no chance then, or goes there again for it. */
const isOpen = /[没补念再重必得]|惦记|一半|从头|错过|取消|关门|闭门|还[想要]|不[够腻厌]/

/** 在拉萨带过团，布宫闭着眼都能走，这回自己玩: places that are told of former times. Their city may be wished for again. */
export function knownBefore(text: string, mentions: readonly Mention[]): Map<Mention, Role | undefined> {
  const start = text.search(now)
  const past = text.slice(0, Math.max(start, 0))
  // 看点没去过的: in the same city.
  const wanted = text.slice(start).replace(/[点些][^，。]{0,2}没去过/, '')
  const known = new Map<Mention, Role | undefined>()
  if (!then.test(past) || isOpen.test(past))
    return known
  const coming = mentions.filter(mention => mention.start > start)
  for (const mention of mentions.filter(({ end, word }) => end <= start && !coming.some(other => other.word === word))) {
    if (!isCity(mention) || elsewhere.test(wanted))
      known.set(mention, 'seen')
    else if (!coming.length)
      known.set(mention, undefined)
  }
  return known
}
