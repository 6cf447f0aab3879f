import type { City } from '@contract/records/city'
import type { Sight } from '../../services/gazetteer/tables'
import type { LocalNames, Mention, Named } from '../names'
import { cityOf, shortName } from '../../services/gazetteer/cities'
import { sights, wants } from '../../services/gazetteer/tables'
import { findMisspeltCities, findNames, localNames, longings, nearlyCity } from '../names'
import { names } from '../names/dictionary'
import { Misspelt } from '../names/misspelt'
import { rolesIn, sayings, wishSayings } from '../roles'
import { freeDay, readDays } from './days'
import { onlyThere } from './limits'
import { numeral } from './numbers'

export interface Aim {
  named: Named
  /** Days that are meant for this aim alone. */
  days?: number
}

export interface Aims {
  /** Where to, as far as places are known by name. */
  aims: Aim[]
  /** Where to, in a word that no table has. */
  unknownAim?: string
  /** Where one lives, or works. */
  from?: City
  /** Places that he has seen or won't see. */
  without: Sight[]
  withoutCities: City[]
  /** The aims come in the order in which he wants to see them. */
  isOrdered: boolean
  /** One of the cities will do. */
  isEither: boolean
  /** Nothing but the places that he named. */
  isOnly: boolean
  /** The text without the names. */
  rest: string
}

/** How people tell where they live. What they say of work, or of a car, can as well be said of the place that they go to. */
const homes: { example: string, before?: RegExp, after?: RegExp, isVague?: boolean }[] = [
  { example: '从〔上海〕开车出发', before: /(?<!最后|然后|[再刚才]|到[^，]{2,4}[，,])[从自由]\s*$/, after: /^(?!市?[^，。]{0,3}(?:[玩逛吃看]|回来|[飞坐走]回))/ },
  { example: 'from 〔Shanghai〕', before: /from\s*$/i },
  { example: '坐标〔杭州〕', before: /(?:坐标|人在|家[在是]|老家在?|家住|定居在?|base在?|常住|(?:单位|公司|学校)在)\s*$/i },
  { example: '〔北京〕到西安高铁过去', after: /^市?[到去至][^，。]{2,4}(?:高铁|动车|火车|飞机|过去|自驾)/ },
  { example: '想逃离〔上海〕', before: /(?:逃离|离开)\s*$/ },
  { example: '我住〔广州〕', before: /(?:^|[，,。\s我们])(?:住在?|我们?在|人在)\s*$/, after: /^市?(?:这边)?(?:[，,。\s]|$)/ },
  { example: '傍晚回〔上海〕', before: /(?:[回返]|回到|赶回|返回)$/, after: /^市?(?!\s*[\d一二两三四五六七八九十]+[天日晚])/ },
  { example: '〔佛山〕出发', after: /^市?(?:这边)?(?:出发|过来|飞(?![回走])|人(?![气多山])|这边)/ },
  { example: '〔南京〕去海边玩两天', after: /^市?(?:这边|周末)?[去到飞找][^，。]{0,4}(?:[海湖山]边|海岛|看海|雪山|古镇|沙漠|草原|温泉)/ },
  { example: '〔上海〕自驾', after: /^市?(?:自驾|开车|坐车|坐高铁)/, isVague: true },
  { example: '在〔无锡〕出差', after: /^市?[^，。]{0,2}(?:出差|办事|开[完个]?会|工作|上班|上学|读书|培训|见客户)/, isVague: true },
]

/** Whoever says so doesn't want to stay where he is. */
const elsewhere = /旁边|附近|周边|邻近|周围|就近|近一?点|不太?远|别太远|(?:别|其他|其它|[换去找挑]个|另一个)的?[^，。]{0,6}(?:城市|地方|古城|古镇|海边|岛)|(?<![能才可])出去|[找挑选]个|[海湖山]边|看海|雪山|古镇|沙漠|草原|温泉/

/** 爸妈来看我，带他们在市里逛. */
const hosts = /不出[城市]|本地|本市|市里|市内|家门口|来[看找]我/

const refusedKind = /(?:不[想要用爱]?|别)(?:[去看逛进排]|安排)(纪念馆|动物园|植物园|公园|教堂|步行街)/g

const ownDays = new RegExp(`^市?[^，。,；;\\n]{0,3}?(${numeral}\\s*[天日晚])`)
/** 剩下两天扔给〔重庆〕 */
const givenDays = new RegExp(`(?<![周期拜第月一二两三四五六七八九十\\d])(${numeral}\\s*(?:天|晚(?!上)))[^，。,；;\\n\\d天]{0,4}$`)
/** 昆明中转6小时: time enough for a look at it. */
const passes = new RegExp(`^市?(?:中转|转机|换乘|过境)\\s*${numeral}`)

/** 南京沈阳都行，选一个. */
const either = /[二两三任]选一|[选挑]一个|哪个都行|[去选挑](?:其中)?(?:哪|一)[个座](?:城市)?(?:好|合适|更)/

/** So well known that its name says enough with a wrong letter in it. */
const FAMOUS = 85

type Place = Aim & { at: number }

const citiesIn = ({ named }: Mention) => named.flatMap(one => one.kind === 'city' ? [one.city] : [])

/** 鼓浪与, in a text that names nothing else. */
const misspeltSights: LocalNames = { index: new Map(), misspelt: new Misspelt([...names].filter(([word, named]) => word.length > 2 && named.some(one => one.kind === 'sight' && one.sight.hot >= FAMOUS))) }

export function readAims(text: string): Aims {
  const cities = findNames(text, ['city']).flatMap(citiesIn)
  const exact = findNames(text, ['city', 'region', 'town', 'sight', 'stranger'], localNames(cities, { more: longings }))
  const misspelt = exact.length ? [] : findMisspeltCities(text)
  const mentions = [exact, misspelt].find(found => found.length) ?? findNames(text, ['sight'], misspeltSights)
  const roles = rolesIn(text, mentions, [...sayings, ...wishSayings])
  const homes = mentions.flatMap(mention => homeIn(text, mention) ?? [])
  const home = homes[0]

  const places: Place[] = []
  const without: Sight[] = []
  const withoutCities: City[] = []
  let rest = text
  for (const [i, mention] of mentions.entries()) {
    // 青岛还是大连: the first one will do.
    if (/^市?(?:还是|或者?|or)$/i.test(text.slice(mentions[i - 1]?.end ?? 0, mention.start).trim()) && citiesIn(mention).length)
      continue
    const after = text.slice(mention.end)
    const named = choose(mention, cities, i > 0)
    rest = rest.replace(mention.word, ' ')
    // 家是武汉的，玩三天再回武汉: both speak of the same home.
    const lived = named.kind === 'city' ? homes.find(({ city }) => city === named.city) : undefined
    if (lived && !(lived.isVague && ownDays.test(after)))
      continue
    // 深圳三天，不去主题公园: who tells how long he stays wants to go.
    if (!roles.has(mention) || (named.kind !== 'sight' && (ownDays.test(after) || passes.test(after))))
      places.push({ at: mention.start, named, days: named.kind === 'sight' ? undefined : daysOf(text, mentions, i) })
    else if (named.kind === 'city')
      withoutCities.push(named.city)
    else
      without.push(...sights.filter(sight => sight.name.includes(mention.word) || (named.kind === 'sight' && sight === named.sight)))
  }
  // Kinds that are no interest of their own: 不看纪念馆.
  for (const [, kind] of text.matchAll(refusedKind))
    without.push(...sights.filter(({ name }) => name.includes(kind!)))
  shareDays(text, places)
  const { aims, isOrdered } = inOrder(text, places)
  const isOnly = mentions.some(({ start, named }) => named.some(({ kind }) => kind === 'sight') && onlyThere.test(text.slice(0, start)))
  const told = { without, withoutCities, isOrdered, isEither: either.test(text), isOnly, rest }
  const toCity = (city: City) => ({ ...told, aims: [{ named: { kind: 'city' as const, city } }], withoutCities: withoutCities.filter(other => other !== city) })
  const staysHome = home && (freeDay.test(text) || hosts.test(text) || (home.isVague && !elsewhere.test(text)))
  if (!aims.length && staysHome)
    return toCity(home.city)
  // 成都去过两回，这次想换点别的: there is more to see in the same city.
  const [again] = mentions.flatMap(mention => ['seen', 'passed'].includes(roles.get(mention)!) && !homeIn(text, mention) ? citiesIn(mention) : [])
  if (!aims.length && !home && again && !elsewhere.test(text))
    return toCity(again)
  // 敦煌莫高窟没抢到票，还能玩啥: the name tells the city.
  const [there] = mentions.filter(mention => roles.has(mention)).flatMap(({ word, named }) => named.flatMap(one => one.kind === 'sight' && word.startsWith(shortName(cityOf(one.sight.city_code))) ? [cityOf(one.sight.city_code)] : []))
  if (!aims.length && !home && there && !elsewhere.test(text))
    return toCity(there)
  const unknownAim = aims.length ? undefined : readUnknownAim(rest)
  const meant = unknownAim && nearlyCity(unknownAim)
  if (meant)
    return { ...toCity(meant), from: home?.city }
  // 上海周边两日，不进上海: the city only tells where that is.
  const start = elsewhere.test(text) ? withoutCities.find(city => aims.some(({ named }) => named.kind === 'city' && named.city === city)) : undefined
  const wanted = aims.filter(({ named }) => !start || named.kind !== 'city' || named.city !== start)
  return { ...told, aims: withoutRepeats(wanted), unknownAim, from: home?.city ?? start }
}

/** How long he stays there: 成都玩三天，剩下两天给重庆. */
function daysOf(text: string, mentions: readonly Mention[], i: number): number | undefined {
  const after = (mention: Mention, next?: Mention) => text.slice(mention.end, next?.start).match(ownDays)
  const told = after(mentions[i]!, mentions[i + 1])
  const before = mentions[i - 1]
  const from = before ? before.end + (after(before, mentions[i])?.[0].length ?? 0) : 0
  return readDays(told?.[1] ?? text.slice(from, mentions[i]!.start).match(givenDays)?.[1] ?? '')
}

function homeIn(text: string, mention: Mention): { city: City, isVague: boolean } | undefined {
  const [city] = citiesIn(mention)
  const [before, after] = [text.slice(0, mention.start), text.slice(mention.end)]
  const home = city && homes.find(home => (home.before?.test(before) ?? true) && (home.after?.test(after) ?? true))
  return home && { city, isVague: home.isVague ?? false }
}

/** 成都周边，都江堰青城山各一天: that goes for the kind of place that was named last. */
function shareDays(text: string, places: readonly Place[]) {
  const each = text.match(new RegExp(`(?:各|每个?(?:城市|地方))\\S{0,2}?(${numeral}\\s*[天日])`))
  const lastKind = places.findLast(({ at }) => at < (each?.index ?? 0))?.named.kind
  for (const place of places.filter(({ named }) => (named.kind === 'sight') === (lastKind === 'sight')))
    place.days = readDays(each?.[1] ?? '') ?? place.days
}

/** 开封洛阳四天，先洛阳后开封: the order is told at the end. */
function inOrder(text: string, places: readonly Place[]): { aims: Aim[], isOrdered: boolean } {
  const first = text.search(/先(?=[^，。]{0,6}[，,]?\s*(?:[后再第]|然后|最后))|先飞|先[去到玩]?[^先，。\s]{2,4}$/)
  const isRoute = /[进飞到][^，。]{0,6}[出离回](?:[，,。\s]|$)|飞机到[^，]{2,4}，从/.test(text)
  const aims = first >= 0 ? places.toSorted((a, b) => Number(b.at > first) - Number(a.at > first)) : places
  return { aims: aims.map(({ at: _, ...aim }) => aim), isOrdered: first >= 0 || isRoute }
}

/** Of places that share a name, the one in a city that was spoken of; else the best known. */
function choose({ named }: Mention, cities: readonly City[], isLater: boolean): Named {
  const isNear = (one: Named) => one.kind === 'sight' && cities.some(city => city.code === one.sight.city_code)
  // Once a city is told, 北海 is its park before it is another city.
  const fame = (one: Named) => one.kind === 'sight' ? one.sight.hot : 100
  return (isLater || named.every(({ kind }) => kind === 'sight') ? named.find(isNear) : undefined) ?? [...named].sort((a, b) => fame(b) - fame(a))[0]!
}

function withoutRepeats(aims: Aim[]): Aim[] {
  const keyOf = ({ named }: Aim) => named.kind === 'sight' ? named.sight.id : named.kind === 'city' ? named.city.code : named.kind === 'dish' ? named.dish.id : named.name
  return aims.filter((aim, i) => aims.findIndex(other => keyOf(other) === keyOf(aim)) === i)
}

const aimed = /(?:目的地[:：]\s*|(?<!不)想去|打算去|准备去|计划去|要去|(?<!出)去|到)([\u4E00-\u9FA5A-Z]+?)(?=[玩旅住待呆看逛走吃喝拍游过度的坐转躺吹晒散发爬骑买赏避滑泡听]|[\d一二两三四五六七八九十几半][天日晚个]|[^\u4E00-\u9FA5A-Z]|$)/gi
const bare = /^\s*([\u4E00-\u9FA5A-Z]{2,8}?)(?:旅游|旅行|自由行|攻略|[\d一二两三四五六七八九十][天日晚])/i
/** No name has such words in it. */
const isPhrase = /[哪个旅玩想带和没不我你他们的了有能要]|^[看滑泡吃拍逛找爬骑住远近太更最]|什么|地方|时候|预算|出发/
/** Kinds of places, and of trips. */
const kinds = /[海山湖岛寺景郊江河雪冰边]|沙滩|古镇|老街|古城|水乡|乐园|草原|沙漠|森林|公园|博物馆|周边|附近|外地|国内|南方|北方|远方|城市|小城|农村|乡下|户外|露营|一下|走走|散心|度假|放松|时间|周[末一二三四五六日天]|星期.|假期|国庆|五一|春节|暑假|寒假|全国|不限|最后|自然|本地|当地|人少|毕业|蜜月|亲子|团建|情侣|夫妻|家庭|全家|闺蜜|朋友|同学|姐妹|一人|独自|穷游|自驾|元旦|清明|端午|中秋|小?长假|年假|生日|纪念日/g
const longed = new RegExp(wants.flatMap(({ words }) => words.split(' ')).join('|'), 'g')

/** Somebody who names a place wants that one: no other may be proposed in its stead. */
function readUnknownAim(text: string): string | undefined {
  const words = [...text.matchAll(aimed)].map(match => match[1]!)
  const first = text.match(bare)?.[1]
  return [...words, ...first ? [first] : []].find(word => !isPhrase.test(word) && word.replace(longed, '').replace(kinds, '').length > 1)
}
