import type { Mention } from '../names'
import type { Role } from '../roles'
import { isSure } from '../changes'
import { likelyIn, rolesIn, sayings, wishSayings } from '../roles'
import { wishSense } from '../sense'
import { knownBefore } from './known'
import { sharesDays } from './stayDays'

/** Whoever says so had his chance once, and wants it now. */
const makesUp = /补[上回一给]|弥补|圆[了梦个]|兑现|了却|如愿|重[来走]一?[次趟遍]?/
const missed = /没|错过|来不及|取消|泡汤|擦肩/
const missedThen = /(?:上次|上回|去年|前年|当年|那年|之前|以前|那次)(?:(?!这[次回趟])[^。])*$/
/** 票没抢到，改后天了: the day is another one, the place is not. */
const isPutOff = /^[^〔。]*?[改换挪推延][期签到成在为乘]*(?:大?[明后]天|下?个?(?:周|星期|礼拜|月)[一二三四五六日天末]?|[\d一二三四五六七八九十]+[号日月点]|第.天|[早晚]点|[上中下]午|下一?班)/
/** 丽江一回没去过 */
const isNew = /^[^，。]{0,6}没有?[^，。]{0,2}[去进到看逛玩爬上]过/
/** 学到《从百草园到〔三味书屋〕》，想带他去看真的: what a title says of a place is no refusal. */
const isInTitle = /《[^》]*$/
/** 再走一遍我们走过的西湖 */
const seesAgain = /(?:再[走去看逛玩][一几]?[遍次趟回]|重[游走温])[^，。]{0,20}$/
/** Another one will do, or he only wants to know what else there is. */
const isFine = /^[^，。]{0,6}也(?:[行成好]|可以)|^[，,\s]*没有的话/

const isCity = ({ named }: Mention) => named.every(({ kind }) => kind === 'city' || kind === 'town')

/** What becomes of the places that are named, and not wished for. */
export function readRoles(text: string, mentions: readonly Mention[]): Map<Mention, Role> {
  const known = rolesIn(text, mentions, [...sayings, ...wishSayings])
  const likely = likelyIn(text, mentions, wishSense)
  const cities = mentions.filter(isCity)
  const shared = sharesDays(text, cities) ? cities : []
  const sensed = rolesIn(text, mentions, [...sayings, ...wishSayings], mention => shared.includes(mention) ? 0 : Math.min(likely.get(mention) ?? 0, 0))
  // Somebody who wishes for a trip wants to go somewhere.
  const roles = sensed.size < mentions.length ? sensed : known
  // 前任在重庆，所以重庆除外
  for (const mention of roles === known ? mentions : []) {
    const later = mentions.find(other => other.start > mention.start && other.word === mention.word && known.get(other) === 'missed')
    if (later)
      roles.set(mention, 'missed')
  }
  for (const [i, mention] of mentions.entries()) {
    const [before, after] = [text.slice(0, mention.start), text.slice(mention.end)]
    const next = text.slice(mention.end, mentions[i + 1]?.start)
    const role = roles.get(mention)
    const isWanted = role === 'missed' && (isFine.test(after) || isNew.test(next) || isPutOff.test(next) || (missedThen.test(before) && /^[^，。]{0,3}没/.test(after)) || (makesUp.test(text) && missed.test(before + next)))
    if (isSure(text, mention) || isInTitle.test(before) || isWanted || (role === 'seen' && seesAgain.test(before)) || (role === 'passed' && isCity(mention) && /[找挑选]个$/.test(before)))
      roles.delete(mention)
  }
  for (const [mention, role] of knownBefore(text, mentions)) {
    if (role)
      roles.set(mention, role)
    else
      roles.delete(mention)
  }
  return roles
}
