import type { Sense } from '../sense'
import type { Place, Said } from './said'
import type { Role, Saying } from './sayings'
import { chainsOf, saidOf } from './said'
import { isPart } from './subjects'

export { sayings, storySayings, wishSayings } from './sayings'
export type { Role } from './sayings'

/** Whoever says so goes there: such words must not be taken for a refusal. */
const meant = /[要得]等[^，]{1,6}再[去来上看]|[待玩逛看坐泡耗]到(?:关门|闭[馆园])|票别[^，]*买|[走爬逛]到?了?一半[^，]*|(?:[早晚]上?|[上中下]午|周[末一二三四五六日]|节假日|国庆|白天)(?:千万|最好)?(?:别|不要)[去来](?![^，]{2,6}去[^，])|差点(?:没赶上|就?错过)[^，]{0,3}|不得不[去进爬逛]|非[^，。]{1,3}不可|不能不[去进爬逛]|(?:一定|千万)?(?:别|不要|不能|不可|不容|不想)错过|不去(?!不|也)[^，。]{0,4}(?:后悔|可惜|(?<!行)不行|白来)|不[去爬逛]不行|不是不(?:能|想)[去爬逛]|别忘了?|不忘|[去要]不[去要]|不妨|不如[去直]|(?:不然|否则|要不)[^，。]{0,3}[别不][^，。]*|不用进去?|不用[再去]?[爬排等走挤]|(?<=[海湖河江滩湾泉池])边上?|(?:[券票证]|预约制?|表演|演出|限流|灯光秀|烟花|航班|高铁)(?:已经|[都也全]|临时)*取消/g
/** 瓷房子外面看看，没进去: he has been there. */
const outside = /(?:外面|路边|门口|门外|外头|外围|外观|[下底]面|底下|山脚|脚下|山下|楼下)[^，]{0,3}[看瞅瞧拍转逛走喂坐站晒]|[看拍][^，]{0,2}(?:外面|外观|外景|门头)|[光只]看/

/** 夫子庙和中山陵不用安排了: what opens a breath is spoken of as one. */
const closeLink = /^(?:[、和与跟及]|还有|以及)*$/
const together = /^(?:这?[两几三俩]个?地?方?|[全也]?都|全(?!景|貌)部?|就)+/

/** Of several only one was chosen, and named again: 拙政园or留园二选一（我们选了留园）. */
const chosen = /(?:只[去逛选玩爬走来看]?了?|留下?了?|选[了的]?|投(?:了|给|票给)?|挑[了的]?|(?:[就我们]|最后|最终|结果|还是)去的|去了)$/

/** Who couldn't decide between places named them all before. */
const hesitates = /纠结|犹豫|[二两三]选一|选哪|怎么选|选择困难|推荐|[听据]说|还是.{1,12}[？?]/

function holds({ heads, before, after, later, unless, told, isAsked }: Saying, said: Said): boolean {
  const all = [said.after, ...said.later].join('，')
  return (told?.(all) ?? true)
    && (!isAsked || said.isAsked)
    && !unless?.test(`${said.before}〔〕${all}`)
    && (!heads || heads.test(said.head))
    && (!before || before.test(said.before))
    && (!after || after.test(said.after))
    && (!later || (said.later.length ? said.later : ['']).some(breath => later.test(breath)))
}

/** How people speak elsewhere in the country: 华清宫莫去, 冇上去. */
const dialect: [RegExp, string][] = [[/覅|甭|莫(?=[去来爬买坐排上])/g, '别'], [/冇/g, '没'], [/未往/g, '没去'], [/唔(?=[去来爬买坐排上])/g, '不'], [/跟住/g, '接着']]
const plainly = (text: string) => dialect.reduce((text, [words, word]) => text.replace(words, word), text)

/** The text as the sayings know it, as long as it was. */
export const asSaid = (text: string) => plainly(text).replace(meant, words => '＿'.repeat(words.length))

/** Names that are spoken of together, with what is said of them. */
interface Told<P> { chain: P[], said: Said, isTogether: boolean }

function toldOf<P extends Place>(text: string, places: readonly P[]): Told<P>[] {
  const chains = chainsOf(text, places)
  return chains.map((chain, i) => {
    const said = saidOf(text, chains[i - 1]?.at(-1)?.end ?? 0, { start: chain[0]!.start, end: chain.at(-1)!.end }, chains[i + 1]?.[0]?.start)
    const isOne = !/[\p{L}\d〕]/u.test(said.before) && chain.every((place, i) => !i || closeLink.test(text.slice(chain[i - 1]!.end, place.start)))
    return { chain, said, isTogether: isOne || together.test(said.after) }
  })
}

/** How likely somebody goes to each place of a text, by all that is said of it. */
export function likelyIn<P extends Place>(text: string, places: readonly P[], sense: Sense): Map<P, number> {
  return new Map(toldOf(asSaid(text), places).flatMap(({ chain, said, isTogether }) => {
    const likely = sense(said)
    return (isTogether ? chain : chain.slice(-1)).map(place => [place, likely] as const)
  }))
}

/** So unlikely, a place is no stop, whether a saying knows why or not. */
const DOUBT = -1
/** So likely, it is one, whatever the vague sayings make of it: 束河喝茶，骑马就算了. */
const TRUST = 2.5
/** Signs alone, or where somebody slept, looked and passed, say less than a refusal. */
const isVague = ({ role, told, isAsked, after, later }: Saying) => role !== 'missed' || (told && !isAsked && !after && !later)

/** What becomes of the places that are no stops. */
export function rolesIn<P extends Place>(given: string, places: readonly P[], sayings: readonly Saying[], likely: (place: P) => number = () => 0): Map<P, Role> {
  const text = asSaid(given)
  const roles = new Map<P, Role>()
  const told = toldOf(text, places)
  const wordOf = ({ start, end }: P) => text.slice(start, end)
  const choices = told.map(({ chain: [first] }) => first!).filter(one => chosen.test(text.slice(Math.max(one.start - 8, 0), one.start)) && places.some(place => place.end < one.start && wordOf(place) === wordOf(one)))
  for (const { chain, said, isTogether } of told) {
    const taken = choices.find(one => one.start > chain[0]!.start)
    if (taken && (chain.some(place => wordOf(place) === wordOf(taken)) ? chain.length > 1 : hesitates.test(text.slice(chain[0]!.start, taken.start))))
      chain.filter(place => wordOf(place) !== wordOf(taken)).forEach(place => roles.set(place, 'missed'))
    const after = said.after.replace(together, '')
    for (const saying of sayings) {
      if (!holds(saying, { ...said, after }) || (saying.role === 'missed' && !saying.before && (isPart(said.after) || outside.test([said.after, ...said.later].join()))))
        continue
      const speaksOfAll = isTogether || !(saying.after ?? saying.later ?? saying.told)
      for (const place of (speaksOfAll ? chain : chain.slice(-1)).filter(place => !isVague(saying) || likely(place) < TRUST))
        roles.set(place, roles.get(place) ?? saying.role)
    }
  }
  for (const place of places) {
    if (likely(place) < DOUBT)
      roles.set(place, roles.get(place) ?? 'missed')
  }
  return roles
}
