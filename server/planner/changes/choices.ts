import type { Mention } from '../names'
import type { Draft } from './draft'
import { any } from '../roles/words'
import { isCity, isSame, PLACE } from './draft'
import { day } from './words'

/** One of several ways that the trip could take. */
interface Option { key: string, start: number, end: number, label?: string }

/** Of several, only one was taken: the others are struck out. Where it is none of them, so are they all. */
function take(draft: Draft, options: readonly Option[], isTaken: (option: Option) => boolean): void {
  for (const option of options.filter(option => !isTaken(option)))
    draft.strike(option.start, option.end)
  for (const { start, label = '' } of options.filter(isTaken))
    draft.put({ start, end: start + label.length }, '')
}

/** What stands between labels belongs to the one before. */
function between(draft: Draft, labels: readonly RegExpMatchArray[], end: number): Option[] {
  return labels.map((label, i) => ({ key: label.groups!.key!.toLowerCase(), start: label.index!, end: labels[i + 1]?.index ?? end, label: label[0] }))
    .filter(({ start, end }) => draft.within(start, end).length)
}

const letter = '(?<key>[a-d①②③④甲乙丙]|(?<=方案|路线|线路|选项)[一二三四\\d])'
const plan = '(?:plan|方案|路线|线路|选项)?\\s?'
/** A.鼓山 / Plan B（雨）： / A晴天： / 方案二三坊七巷 */
const label = new RegExp(`(?<![a-z\\d])${plan}${letter}(?:线?[.、:：）]\\s*|(?=[（\\s])|(?=下?[晴雨阴][天：:])|(?<=(?:方案|路线|线路|选项).)|(?<=[①②③④]))`, 'gi')
/** 定了去B, 最后走的Plan B, 投票结果：B */
const choice = new RegExp(`(?:[选去走定投用按挑]|执行|结果|决定)(?:[了的是：:]|的是)*[选去走]?\\s?${plan}${letter}(?![a-z\\d])`, 'i')

function byLetter(draft: Draft): void {
  const chosen = draft.text.match(choice)
  if (!chosen)
    return
  const end = Math.max(...['\n', '。', '，'].map(sign => draft.text.lastIndexOf(sign, chosen.index)))
  const options = between(draft, [...draft.text.slice(0, chosen.index).matchAll(label)], end)
  const key = chosen.groups!.key!.toLowerCase()
  if (options.length > 1 && options.some(option => option.key === key))
    take(draft, options, option => option.key === key)
}

const weather = /(?<key>晴|雨|太阳|不下)[天了的话方案路线]*(?:就|的话)?[^，。；;\n]{0,4}?(?=〔)|(?<key2>[晴雨])天?[方案路线]*[:：]/g

/** 天晴去鼓山，下雨去三坊七巷。早上一看，下雨 */
function byWeather(draft: Draft): void {
  const isDry = (told: string) => /晴|太阳|不下|没下/.test(told)
  const labels = [...draft.marked.matchAll(weather)].map(match => Object.assign(match, { groups: { key: isDry(match[0]) ? 'dry' : 'wet' } }))
  if (labels.length !== 2 || labels[0]!.groups.key === labels[1]!.groups.key)
    return
  const last = draft.places.find(({ start }) => start > labels[1]!.index)
  const end = last ? last.end + draft.text.slice(last.end).search(/[。\n；;]|$/) : draft.text.length
  const told = draft.text.slice(end).match(/晴|太阳|没下|雨/)
  const options = between(draft, labels, end)
  if (told && options.length === 2)
    take(draft, options, ({ key }) => (key === 'dry') === isDry(told[0]))
}

/** v2（最终版）： / 第一版 / 实际： */
const version = /(?<=^|[\s。；;→】])(?:v\s?\d|第[一二三四五\d][版稿]|初稿|草稿|[旧原老]版|原计划|原定|计划|原来|[旧原]|定稿|终稿|[新终]版|最终版?|实际|现在|改后|最新版?|[新现])(?:[（(][^）)\n]*[）)])?(?:[:：]|(?<=[版稿])\s|(?<=v\s?\d)\s)/gi
/** Such a version tells only what is new in it. */
const partly = /[换改]成|[拿删去]掉|删[了，。；]|同\s?[v上第]|加[上了个]|不变|留着/

/** Of several versions the last whole one holds, with what was changed later. */
function byVersion(draft: Draft): void {
  const labels = [...draft.text.matchAll(version)].map(match => Object.assign(match, { groups: { key: match[0] } }))
  const options = between(draft, labels, draft.text.length)
  const whole = options.findLastIndex(({ start, end }) => !partly.test(draft.text.slice(start, end)))
  take(draft, options.slice(0, Math.max(whole, 0)), () => false)
}

const person = `(?:[我他她]?${any('爸爸 妈妈 爸 妈 哥 姐 弟 妹 老公 老婆 老爸 老妈 孩子 儿子 女儿 闺女 闺蜜 室友 同事 同学 对象 男友 女友 男朋友 女朋友 朋友 爷爷 奶奶 外公 外婆')}|[我他她]们?|你|[小老阿大](?=[^学人家城街房的])[\\u4E00-\\u9FA5](?=说|提议|想|要))`
const speaks = `${person}(?:[:：]|[^，。\\n]{0,3}(?:[想要爱喜选投去]|提议|说(?=[去玩到逛看想要〔]|.{1,2}天)))`
/** 他说兵马俑我说碑林 are two wishes. */
const wants = new RegExp(`(?<=^|[，。；：\\s〕])(?:第.天|周.)?(?=(?<key>${person}))${speaks}(?:(?!\\s${person}[:：]|(?<=〕)${speaks})[^，。；\\n])*`, 'g')
const decides = new RegExp(`(?<!不)[听依按随跟]了?(?<who>${person})的?(?:意思)?(?=$|[，。！；\\s])|(?<boss>${person})(?:说了算|赢|做主|定)|(?<loser>${person})输|(?<yields>${person})(?:说|也|都|就)*(?:行|好|可以|同意|答应|依了|没意见)了?(?=$|[，。！；\\s])|(?<all>全票通过|一致(?:通过|同意))`, 'g')
const nowhere = /(?:哪[儿里]?|一个|[两俩三]个?[地方处]*|谁)[也都]+没(?:有?去)?[成去]/

/** 老婆想去三亚，我想去哈尔滨，听老婆的: what the others want is no plan. Each verdict speaks of what was wanted since the last one. */
function byPerson(draft: Draft): void {
  const verdicts = [...draft.text.matchAll(decides)]
  const none = draft.text.match(nowhere)
  let from = 0
  for (const { index = 0, 0: whole, groups } of verdicts.length ? verdicts : none ? [none] : []) {
    const options = [...draft.marked.slice(from, index).matchAll(wants)].map(({ index, 0: whole, groups }) => ({ key: groups!.key!, start: from + index, end: from + index + whole.length }))
    const { who: winner = groups?.boss, loser = groups?.yields } = groups ?? {}
    const named = winner ?? (groups?.all && options.at(-1)?.key) ?? (loser && options.findLast(({ key }) => key !== loser)?.key)
    // 我闺蜜说去虎丘，我说去平江路，依她
    const who = /^[他她]$/.test(named ?? '') ? options.find(({ key }) => key === named)?.key ?? options.find(({ key }) => key !== '我')?.key : named
    if (who ? options.some(({ key }) => key === who) : !loser)
      take(draft, options, ({ key }) => key === who)
    if (who)
      options.filter(({ key }) => key === who).forEach(({ start, end }) => draft.within(start, end).forEach(place => draft.confirm(place)))
    from = index + whole.length
  }
}

/** Whoever says so goes to one of them alone. */
const onlyOne = /还是|vs|pk|[二两三][选者中]一|选一个|抓阄|[抛扔]硬币|投票|猜拳|石头剪|纠结|犹豫|如果|只[^，。〔]{0,6}一个|一个就?够|要么|\d\s?票|(?<!\d)\d\s?[:：比]\s?\d(?!\d)|挑一个/i
/** Names that follow each other so closely, in letters, are spoken of together, and a choice follows so soon. */
const CLOSE = 6
const SOON = 40
const ownDay = new RegExp(`${day}\\s*$`, 'i')

/** 沙湖还是水洞沟？投票3:1，水洞沟赢 */
function byName(draft: Draft): void {
  const groups: Mention[][] = []
  for (const place of draft.within(0)) {
    const last = groups.at(-1)
    const isNew = !last || place.start - last.at(-1)!.end > CLOSE || /[。\n]/.test(draft.text.slice(last.at(-1)!.end, place.start)) || last.some(one => isSame(one, place) || isCity(one) !== isCity(place))
    if (isNew)
      groups.push([place])
    else
      last.push(place)
  }
  for (const places of groups.filter(({ length }) => length > 1)) {
    const end = places.at(-1)!.end
    const told = draft.marked.slice(end, end + SOON).split('〔')[0]!
    const before = draft.marked.slice(0, places[0]!.start).match(/[^。\n]*$/)![0]
    const taken = chosenOf(draft, places, end)
    if (!taken || !onlyOne.test(before + draft.marked.slice(places[0]!.start, end) + told) || /都(?!想)/.test(told))
      continue
    // 前两名入选，所以周六宏村，周日呈坎
    const all = [taken, ...draft.within(taken.end, end + 2 * SOON).filter(place => ownDay.test(draft.text.slice(0, place.start)) && places.some(one => isSame(one, place)))]
    draft.drop(places.filter(place => !all.some(one => isSame(place, one))).flatMap(place => draft.within(place.start, end + SOON).filter(other => isSame(other, place))))
    // What was weighed is settled: 圣亚 remains of 老虎滩和圣亚有一个就够了，圣亚吧.
    const day = draft.text.slice(end, taken.start).match(ownDay)?.[0] ?? ''
    draft.strike(places[0]!.start, taken.start - day.length)
    all.forEach(place => draft.confirm(place))
  }
}

/** The first of them that is named again. */
function chosenOf(draft: Draft, places: readonly Mention[], end: number): Mention | undefined {
  const [, which] = draft.text.slice(end, end + SOON).match(/[选去留要]了?([前后]者)/) ?? []
  if (which)
    return places.at(which === '前者' ? 0 : -1)
  const next = draft.within(end, end + SOON)[0]
  return next && places.some(place => isSame(place, next)) && !/[不没别]\S{0,2}$/.test(draft.text.slice(end, next.start)) ? next : undefined
}

const settles = new RegExp(`(?:那就?|干脆|还是)[…\\s]*[去选]?(?=${PLACE}(?:吧|好了))|(?=${PLACE}(?:能|可以)?[代替]代)`, 'g')

/** 三亚机票600，海口机票300，那就海口吧: the other cities were only weighed. */
function byPrice(draft: Draft): void {
  for (const { index, 0: whole } of draft.marked.matchAll(settles)) {
    const taken = draft.within(index + whole.length)[0]
    if (!taken || !isCity(taken))
      continue
    draft.confirm(taken)
    draft.drop(draft.within(0, index).filter(place => isCity(place) && !isSame(place, taken)))
  }
}

/** Leaves of several ways only the one that was taken. */
export function choose(draft: Draft): void {
  byVersion(draft)
  byLetter(draft)
  byWeather(draft)
  byPerson(draft)
  byName(draft)
  byPrice(draft)
}
