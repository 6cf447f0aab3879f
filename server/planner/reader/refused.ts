import type { Mention } from '../names'
import { refusedInNote } from '../sense'
import { chainsOf } from '../sense/said'
import { takesBack } from '../words'
import { readMark, wordsOf } from './marks'

/** A choice follows so soon, in letters. */
const SOON = 30
const chooses = /(?:只[去走逛玩看爬]?了?|选了?|[去逛走爬][的了])$/

/** 拙政园、留园二选一，选了留园: of places that are named together only one was taken, and named again. */
function notTaken(text: string, places: readonly Mention[]): Mention[] {
  return chainsOf(text, places).flatMap((chain) => {
    const end = chain.at(-1)!.end
    const taken = places.find(({ start, word }) => start > end && start < end + SOON && chain.some(place => place.word === word) && chooses.test(text.slice(end, start)))
    return taken ? chain.filter(({ word }) => word !== taken.word) : []
  })
}

const sightsOf = ({ named }: Mention) => named.flatMap(one => one.kind === 'sight' ? [one.sight] : [])

const takesBackAny = new RegExp(takesBack, 'gi')
/** 第一天云冈，第二天悬空寺。哦不对，云冈是第三天: whatever is said anew was told wrongly before. */
function takenBack(text: string, places: readonly Mention[]): Mention[] {
  return [...text.matchAll(takesBackAny)].flatMap(({ index }) => {
    const end = text.indexOf('\n', index)
    const anew = places.filter(({ start }) => start > index && (end < 0 || start < end)).map(({ word }) => word)
    return places.filter(({ start, word }) => start < index && anew.includes(word))
  })
}

/** 别去, 不推荐: whoever says so to others means the place, and not how to see it. */
const no = '(?:(?:[别没未]|不[要用]?)[去来进逛]|没(?:什么)?必要去?|不(?:太|怎么|是很)?(?:推荐|建议|值得?)去?|避雷|踩雷|劝退|拔草)'
/** 圣亚海洋世界（别去！又贵又旧！）, and not （别去太晚） */
const isWarned = new RegExp(`^[^，。！、→\\s（]{0,4} ?（(?:[^（）]*[，。！、～\\s])?[千万真的绝对大家]*${no}[了吧啊，。！、～…\\s）]`)
const headings = /(?<=^|[\s，。；：！】])([^\s，。；：]{1,12})(?:：|$)/gm
/** 避雷 alone is one of places, 哈尔滨避雷 a whole guide, and 最不值 speaks of a visit. */
const refuses = new RegExp(`^(?:(?!最|.*[避踩]雷).{0,4}${no}的?(?:地方|景点)?|[避踩]雷(?:的?(?:地方|景点|名单))?|黑榜)$`)
const praises = /必去|一定要?去|推荐|值得|红榜/

/** 住宿：观前街附近 */
const lodges = new RegExp(`(?<=^|[^\\u4E00-\\u9FA5\\d])(?:住宿?|酒店|宾馆|民宿|客栈)(?:安排|推荐|地点)?：(?:(?!${wordsOf('anywhere')})[^。；！\\n])*`, 'gi')

/** ❌莫家街 or 莫家街❌: in a line, all signs stand on the same side of their places. */
const crosses = /[❌❎✖✗✘🚫👎]|×(?!\s?\d)/u
const signs = /[❌❎✖✗✘🚫👎✅✔✓√☑👍]|×(?!\s?\d)/gu

function crossedOut(text: string, places: readonly Mention[]): Mention[] {
  return [...text.matchAll(/.+/g)].flatMap(({ index: from, 0: line }) => {
    const own = places.filter(({ start }) => start >= from && start < from + line.length)
    const found = [...line.matchAll(signs)].map(({ index, 0: sign }) => ({ at: from + index, sign }))
    const isBefore = own[0] && found[0] && found[0].at < own[0].start
    const chains = found.length ? chainsOf(text, own) : []
    return found.filter(({ sign }) => crosses.test(sign)).flatMap(({ at, sign }) => {
      const [last, next] = [own.findLast(({ end }) => end <= at), chains.find(([first]) => first!.start > at)]
      // 喜洲的麦田✖双廊: the sign touches the next one, and not the last.
      const touches = next?.[0]!.start === at + sign.length && last?.end !== at
      return (isBefore || touches ? next : last) ?? []
    })
  })
}

/** 别去：栈桥 海底世界: the places in a list whose heading says so, beside it or below. */
function warnedOf(text: string, places: readonly Mention[]): Mention[] {
  // Without a colon, a line that says so is a heading, too.
  const all = [...text.matchAll(headings)].filter(({ 0: whole, 1: heading }) => whole.endsWith('：') || refuses.test(heading!) || praises.test(heading!))
  const lists = all.flatMap(({ index, 0: whole, 1: heading }, i) => {
    if (!refuses.test(heading!))
      return []
    const start = index + whole.length
    const [own = '', ...below] = text.slice(start, all[i + 1]?.index).split('\n')
    const end = below.findIndex(line => !line.trim() || readMark(line))
    return [{ start, end: start + (own.trim() ? own : ['', ...below.slice(0, end < 0 ? undefined : end)].join('\n')).length }]
  })
  return places.filter(({ start, end }) => lists.some(list => start >= list.start && end <= list.end))
}

/** The places of a note where nobody went. */
export function refusedPlaces(text: string, mentions: readonly Mention[]): Mention[] {
  const places = mentions.filter(({ named }) => named.some(({ kind }) => kind === 'sight' || kind === 'stranger'))
  const wrong = takenBack(text, places)
  const warned = [...warnedOf(text, places), ...places.filter(({ end }) => isWarned.test(text.slice(end)))]
  const beds = [...text.matchAll(lodges)].flatMap(({ index, 0: told }) => places.filter(({ start }) => start >= index && start < index + told.length))
  const chains = wrong.length ? chainsOf(text, places) : []
  // 第二天牌坊街。记反了，牌坊街是第一天: what is told anew is meant, whatever else is said of it.
  const isAnew = (place: Mention) => wrong.some(({ start, word }) => word === place.word && start < place.start) && /^才?是/.test(text.slice(chains.find(chain => chain.includes(place))!.at(-1)!.end))
  const unlikely = [...refusedInNote(text, places)].filter(place => !isAnew(place))
  const refused = [...unlikely, ...wrong, ...warned, ...beds, ...notTaken(text, places), ...crossedOut(text, places)]
  // 长城别纠结：八达岭人挤人，我们去的慕田峪: of a place that has two names in a line, the last word counts.
  const isLost = (place: Mention) => refused.some(other => other.start > place.end && other.word !== place.word && !text.slice(place.end, other.start).includes('\n') && sightsOf(other).some(sight => sightsOf(place).includes(sight)))
  return places.filter(place => refused.includes(place) || isLost(place))
}
