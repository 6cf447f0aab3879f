import type { City } from '@contract/records/city'
import type { Mention } from '../names'
import { cityOf } from '../../services/gazetteer/cities'
import { Draft, isCity } from '../changes/draft'
import { any } from '../roles/words'
import { criterionIn } from './criteria'
import { homeIn } from './homes'
import { readNumber } from './numbers'
import { ownDays } from './stayDays'

/** A city that the trip could go to, with everything that the text names of it. */
interface Option { city: City, mentions: Mention[] }

/** Whoever says so goes to one of them alone. */
const onlyOne = new RegExp(any(`
  猜拳 剪刀 石头 抓阄 抽签 抽到 抽中 硬币 骰子 转盘 投票 [\\d一二两三四五六七八九]票 投了? 打赌 赢 输 听[^，。]{1,3}的 依[你我他她] 说了算 做主 拍板 退一步 妥协 吵
  还是 或者? 要么 不是[^，。]{2,4}就是 vs pk 选 挑 纠结 犹豫 哪个 [够能]去?一个 对比 前者 后者 [前后中][面间][那这]?个 第.个吧?
  改 换 那就? 不如 干脆 原来 本来 原本 一开始 算了 便宜 决定 定了 买的是 闭着眼 点的 最大 偏要?
`), 'i')
/** Whoever says so sees them all. */
const both = /先[^。]*(?:再|然后|最后|[，\s][后去])|各(?!退|自)|每[边个]|顺路|顺便|一起去|都[去要](?!过)|两[边头]|[+→]|接着|之后去|一个?城市/

/** What stands beside a city tells whether the choice fell on it. */
const signs: { example: string, weight: number, before?: RegExp, after?: RegExp }[] = [
  { example: '那就〔泉州〕', weight: 4, before: new RegExp(`(?<![没不别])(?:(?<=^|[，。；！？…\\s])还是|${any('那 就 干脆 索性 只好 只能 不如 改 换 变 定 敲定 决定 选 挑 抽到 抽中 抓到 转到 摇到 掷到 投成 轮到 结果 出来 偏 偏要 非要 最后 最终 终于 剩 退一步 折中 点的 指')})[去到成了的是为在个下我们想要，,\\s]{0,4}$`) },
  { example: '我说了算：〔泉州〕', weight: 5, before: /(?:说了算|做主|拍板|定了|买的是|都不[去要选][^。]{0,6}[想要]去)[：:，,\s]*$/ },
  { example: '〔泉州〕吧', weight: 3, after: /^(?:市|那边)?(?:[吧呗赢胜]|[，,\s]*就(?:这么|它)|好了|得了|优先|走起|干掉|打败|打赢|淘汰了|通过|能?代替|替代)/ },
  { example: '本来想去〔厦门〕', weight: -3, before: /(?:本来|原来|原本|原先|原定|一开始|起初|最早|先前)[^，。]*$/ },
  { example: '别去〔厦门〕', weight: -4, before: /(?:[不没别甭]|除了|打败了?|干掉了?|淘汰了?|赢了?)[^，。]{0,2}$/ },
  { example: '〔厦门〕太贵', weight: -3, after: /^(?:[^，。]{0,5}(?:[贵远挤退]|太[热冷多]|人多|落选|没[票抢房]|留[到给着]|下[次回]|明年|以后|去过|不[去想]|算了|取消|排除|pass)|[^，。]{0,5}，?输)/i },
]
const votes = { before: /([\d一二两三四五六七八九十]+)\s?票[都投了]*给了?$/, after: /^市?[^，。\d]{0,2}([\d一二两三四五六七八九十]+)\s?票/ }

/** 那泉州呢？ leaves it to others. */
const isAsked = /^(?:[呢？?]|怎么样|如何)/

function weigh(text: string, { start, end }: Mention, next?: Mention): number {
  const [before, after] = [text.slice(0, start), text.slice(end, next?.start)]
  if (isAsked.test(after))
    return 0
  const told = signs.filter(sign => (sign.before?.test(before) ?? true) && (sign.after?.test(after) ?? true))
  const [, count = ''] = before.match(votes.before) ?? after.match(votes.after) ?? []
  return told.reduce((sum, { weight }) => sum + weight, readNumber(count) || 0)
}

/** 前者, 中间那个, 第三个 */
const ends = '(?=[吧呗了，。！\\s]|$)'
const ordinals = ['前者|(?:前面?|第)[那这一]?个', '(?:中间|第[二2])[那这]?个', '第[三3]个'].map(words => new RegExp(`(?:${words})${ends}`))
const last = new RegExp(`(?:后者|(?:后面|最后)[那这]?一?个)${ends}`)

function byPlace(verdict: string, count: number): number {
  return last.test(verdict) ? count - 1 : ordinals.findLastIndex(words => words.test(verdict))
}

/** What stands before a city says who wants it, or which side of the coin: 老公说〔青岛〕, 正面〔成都〕. */
const says = /(?:[说想要去喊选投提定到玩看给是在：:“"非]|建议|支持|坚持|一个人|死活)+$/
const labelOf = (text: string, from: number, { start }: Mention) => text.slice(from, start).split(/[，。；！？\s]/).at(-1)!.replace(says, '').replace(/^[和而但可]|[^\p{L}\d]/gu, '')

const wins = '(?:就|又|居然|竟然|最后)*(?:的(?!时候)|赢|胜|中了|说了算|做主|拍板|定了?(?=$|[，。！])|那[儿里边]|嗓门|最大|先说)'
const loses = '(?:就|又|居然)*(?:输|怕|让|认)'

/** 老公说青岛我说三亚，猜拳他赢了: the word before one of the cities comes again, as that of who won or lost. */
function byLabel(labels: readonly string[], verdict: string): number[] {
  const other = labels.findLastIndex(label => label && !label.startsWith('我'))
  return labels.map((label, i) => {
    const names = [...label ? [label] : [], ...i === other ? ['他', '她'] : []]
    const isTold = (how: string) => names.some(name => new RegExp(name + how).test(verdict))
    return isTold(loses) ? -6 : isTold(wins) || (label.length > 1 && isTold('(?:$|[，。！])')) ? 6 : 0
  })
}

/** Where no city is named, places speak for theirs: 儿子要迪士尼，女儿要熊猫. */
function optionsIn(text: string, mentions: readonly Mention[]): Option[] {
  const options: Option[] = []
  const hasCities = mentions.some(isCity)
  for (const mention of mentions) {
    const [city] = mention.named.flatMap(one => one.kind === 'city' || one.kind === 'town' ? [one.city] : one.kind === 'sight' ? [cityOf(one.sight.city_code)] : [])
    const known = options.find(option => option.city === city)
    if (known)
      known.mentions.push(mention)
    else if (city && isCity(mention) === hasCities && !homeIn(text, mention))
      options.push({ city, mentions: [mention] })
  }
  return options
}

/** So much more speaks for the one that was taken. */
const CLEAR = 2

/** Of several cities only one was decided on: the others are struck out. */
export function decide(text: string, find: (text: string) => Mention[]): { text: string, dropped: Mention[] } {
  const unchanged = { text, dropped: [] }
  const criterion = criterionIn(text)
  if ((!onlyOne.test(text) && !criterion) || both.test(text))
    return unchanged
  const draft = new Draft(text, find(text))
  const options = optionsIn(text, draft.places)
  if (options.length < 2 || options.filter(({ mentions }) => mentions.some(({ end }) => ownDays.test(text.slice(end)))).length > 1)
    return unchanged
  const firsts = options.map(({ mentions }) => mentions[0]!)
  const verdict = text.slice(firsts.at(-1)!.end)
  const ruled = byLabel(firsts.map((first, i) => labelOf(text, firsts[i - 1]?.end ?? 0, first)), verdict)
  const chosen = byPlace(verdict, options.length)
  const home = draft.places.map(mention => homeIn(text, mention)?.city).find(Boolean)
  const preferred = criterion?.(options.map(({ city }) => city), home)
  const weights = options.map(({ city, mentions }, i) => mentions.reduce((sum, mention) => sum + weigh(text, mention, draft.places.find(({ start }) => start > mention.start)), ruled[i]! + (i === chosen ? 6 : 0) + (city === preferred ? 6 : 0)))
  const [best = 0, second = 0] = weights.toSorted((a, b) => b - a)
  if (best - second < CLEAR)
    return unchanged
  const taken = options[weights.indexOf(best)]!
  draft.drop(options.filter(option => option !== taken).flatMap(({ mentions }) => mentions))
  taken.mentions.filter(isCity).forEach(mention => draft.confirm(mention))
  return { text: draft.toString(), dropped: draft.dropped() }
}
