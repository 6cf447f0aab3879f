import type { City } from '@contract/records/city'
import type { Sight } from '../../services/gazetteer/tables'
import type { Entry, LocalNames, Mention, Named } from '../names'
import type { Home } from './homes'
import { cityOf, shortName } from '../../services/gazetteer/cities'
import { sights } from '../../services/gazetteer/tables'
import { stationLabels } from '../../services/labels'
import { findMisspeltCities, findNames, localNames, longings, nearlyCity } from '../names'
import { names } from '../names/dictionary'
import { Misspelt } from '../names/misspelt'
import { freeDay } from './days'
import { elsewhere, homeIn, hosts } from './homes'
import { onlyThere } from './limits'
import { readLongings } from './longings'
import { numeral } from './numbers'
import { endsOfWay, inOrder } from './order'
import { refusedPlaces } from './refused'
import { daysBeside, ownDays, shareDays } from './stayDays'
import { readUnknownAim } from './unknownAim'

export interface Aim {
  named: Named
  /** As the text has it. */
  word?: string
  /** Days that are meant for this aim alone. */
  days?: number
  /** The day that it is wished for, counted from 0, or from the end of the trip below that. */
  on?: number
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
  /** Names where he doesn't go. */
  others: string[]
  /** The text without the names. */
  rest: string
}

const refusedKind = /(?:不[想要用爱]?|别)(?:[去看逛进排]|安排)(纪念馆|动物园|植物园|公园|教堂|步行街)/g

const staysIn = new RegExp(`^市?[玩待住逛]?${numeral}[天晚]`)
/** 天津人带天津人逛〔天津〕 */
const looksAround = /[逛玩游]$/
/** 昆明中转6小时: time enough for a look at it. */
const passes = new RegExp(`^市?(?:中转|转机|换乘|过境)\\s*${numeral}`)

/** 大连。三天两夜。动物表演不要: whatever is said later isn't said of the city. */
const heads = /^[^\p{L}\d]*$/u
const lasts = new RegExp(`^市?[，,。.：:；;\\s]+${numeral}\\s*[天日晚]`)

/** Without such a word beside it, a city is only spoken of, and nobody said no to it: 儿子在天津念书，一点以后我没事. */
const refuses = /[不别没除非太腻贵]|以外|no/i
const breaths = /[，,。；;！!？?\n]/

/** 南京沈阳都行，选一个. */
const either = /哪[个里边][^，。]{1,8}[去选]哪|[二两三任]选一|[选挑]一个|哪个都行|[去选挑](?:其中)?[哪一][个座](?:城市)?(?:好|合适|更)|就去(?:那|其中)?一个|哪个[^，。]{0,6}[好美]|你说呢|怎么选|选哪/

const or = /^市?(?:还是|或者?|or)$/i
const reaches = /(?<!回)[到抵]达?$/
const leaves = /(?:逃离|离开)$/
const sleeps = /(?:住|酒店|民宿|宾馆|客栈)[^，。]{0,4}$/
const beside = /^的?(?:旁|附近|对面|边上|门口)/

/** So well known that its name says enough with a wrong letter in it. */
const FAMOUS = 85

/** What stands for a name in the rest of the text: 不去〇 refuses that one, and no other thing. */
const NAME = '〇'

type Place = Aim & { at: number }

/** Nobody wants to see a station: 从成都东站出发 speaks of 成都. */
const townOf = (named: Named): Named => named.kind === 'sight' && stationLabels.includes(named.sight.label) ? { kind: 'city', city: cityOf(named.sight.city_code) } : named

const citiesIn = ({ named }: Pick<Mention, 'named'>) => named.flatMap(one => one.kind === 'city' ? [one.city] : [])

/** 鼓浪与, in a text that names nothing else. */
const misspeltSights: LocalNames = { lookups: [], misspelt: [new Misspelt([...names].filter(([word, named]) => word.length > 2 && named.some(one => one.kind === 'sight' && one.sight.hot >= FAMOUS)))], short: [], isPicture: false }

const citiesOf = (text: string) => [...new Set(findNames(text, ['city']).flatMap(citiesIn))]

/** 坐船 answers to several cities, 熊猫 to one alone. */
const isShared = (word: string) => longings.filter(([other]) => other === word).length > 1

/** Everything that somebody can wish for by its name; what he longs for is where he goes, as far as he says that. */
function placesIn(text: string): Mention[] {
  const aims = findNames(text, ['city']).filter(mention => !homeIn(text, mention)).flatMap(citiesIn)
  const isThere = ([word, [one]]: Entry) => aims.length ? one?.kind === 'sight' && aims.some(({ code }) => code === one.sight.city_code) : !isShared(word)
  return findNames(text, ['city', 'region', 'town', 'sight', 'stranger'], localNames(citiesOf(text), { more: longings.filter(isThere), text }))
}

const isCity = (mention: Mention) => citiesIn(mention).length > 0

/** The names in the text; wrong letters are understood where it has no others. */
function mentionsIn(text: string): Mention[] {
  const ways = [() => placesIn(text), () => findMisspeltCities(text), () => findNames(text, ['sight'], misspeltSights)]
  const found = ways.reduce<Mention[]>((found, find) => found.length ? found : find(), [])
  return found.map(mention => ({ ...mention, named: mention.named.map(townOf) }))
}

/** Where he lives, or starts from; not a city that he comes to, or stays in for days. */
function homesIn(text: string, mentions: readonly Mention[]): Home[] {
  // 周六到苏州站，周日从苏州站走: whoever came there doesn't live there.
  const isReached = (city: City, before: number) => mentions.some(mention => mention.start < before && citiesIn(mention).includes(city) && reaches.test(text.slice(Math.max(mention.start - 3, 0), mention.start)))
  // 海口两天三亚三天，从海口回
  const hasDays = (city: City) => mentions.some(({ start, end, named }) => citiesIn({ named }).includes(city) && staysIn.test(text.slice(end)) && !leaves.test(text.slice(0, start)))
  return mentions.flatMap((mention) => {
    const home = homeIn(text, mention)
    return home && !isReached(home.city, mention.start) && !hasDays(home.city) ? [home] : []
  })
}

/** What the names stand for: places that he wants to see, and those that he doesn't. */
interface Sorted { places: Place[], without: Sight[], withoutCities: City[], others: string[], rest: string }

function sortOut(text: string, mentions: readonly Mention[], homes: readonly Home[], refused: ReadonlySet<Mention>): Sorted {
  const cities = citiesOf(text)
  const sorted: Sorted = { places: [], without: [], withoutCities: [], others: [], rest: text }
  for (const [i, mention] of mentions.entries()) {
    const [before, after] = [text.slice(0, mention.start), text.slice(mention.end)]
    const named = choose(mention, cities, i > 0)
    sorted.rest = sorted.rest.replace(mention.word, NAME)
    // 家是武汉的，玩三天再回武汉: both speak of the same home.
    const home = named.kind === 'city' ? homes.find(({ city }) => city === named.city) : homeIn(text, mention)
    if (home && !looksAround.test(before) && !(home.isVague && ownDays.test(after)))
      continue
    // 深圳三天，不去主题公园: who tells how long he stays wants to go.
    const isStay = named.kind !== 'sight' && (ownDays.test(after) || passes.test(after) || (heads.test(before) && lasts.test(after)))
    if (!refused.has(mention) || isStay) {
      sorted.places.push({ at: mention.start, word: mention.word, named, days: named.kind === 'sight' ? undefined : daysBeside(text, mentions, i) })
      continue
    }
    sorted.others.push(mention.word)
    if (named.kind === 'city' || named.kind === 'region')
      sorted.withoutCities.push(...named.kind === 'city' ? [named.city] : named.cities)
    else if (named.kind === 'town')
      sorted.without.push(...named.sights)
    // Who sleeps beside it may see it as well.
    else if (!sleeps.test(before) && !beside.test(after))
      sorted.without.push(...sights.filter(sight => sight.name.includes(mention.word) || (named.kind === 'sight' && sight === named.sight)))
  }
  return sorted
}

/** 长城要爬，可八达岭人挤人，不去: another part of it. */
function withOtherPart(place: Place, without: readonly Sight[]): Place {
  const { named, word = '' } = place
  const other = named.kind === 'sight' && without.includes(named.sight) ? sights.find(sight => sight.city_code === named.sight.city_code && sight.name.includes(word) && !without.includes(sight)) : undefined
  return other ? { ...place, named: { kind: 'sight', sight: other } } : place
}

/** Where somebody goes who names no place that he wants to see: often the city that he speaks of. */
function untoldAim(text: string, mentions: readonly Mention[], home: Home | undefined, refused: ReadonlySet<Mention>, rest: string): City | undefined {
  const isElsewhere = elsewhere.test(text)
  if (home) {
    // 广东人没见过雪: that is to be found elsewhere.
    const isThere = (home.isVague || sights.some(sight => sight.city_code === home.city.code)) && readLongings(rest).longings.every(({ places, cities }) => !places.size || cities.includes(shortName(home.city)))
    if (hosts.test(text) || (isThere && (freeDay.test(text) || (!home.isLeft && !isElsewhere))))
      return home.city
  }
  if (isElsewhere)
    return undefined
  // 成都去过两回，这次想换点别的: there is more to see in the same city.
  const isOpen = ({ start, end }: Mention) => !refuses.test(text.slice(0, start).split(breaths).at(-1)! + text.slice(end).split(breaths)[0]!)
  const [again] = mentions.flatMap(mention => mentions.every(other => other.word !== mention.word || isOpen(other)) && !homeIn(text, mention) ? citiesIn(mention) : [])
  // 敦煌莫高窟没抢到票，还能玩啥; 别说故宫了，北京人都去哪: the text tells the city all the same.
  const [there] = [...refused].flatMap(({ named }) => named.flatMap(one => one.kind === 'sight' ? [cityOf(one.sight.city_code)] : [])).filter(city => text.includes(shortName(city)))
  return again ?? (there && (home?.city ?? there) === there ? there : undefined)
}

export function readAims(text: string): Aims {
  const mentions = mentionsIn(text)
  const refused = refusedPlaces(text, mentions)
  const ends = endsOfWay(text, mentions.filter(isCity))
  ends.forEach(mention => refused.delete(mention))
  const homes = homesIn(text, mentions.filter(mention => !ends.includes(mention)))
  const [home] = homes
  const { places, withoutCities, others, rest, ...sorted } = sortOut(text, mentions, homes, refused)
  // Kinds that are no interest of their own: 不看纪念馆.
  const kinds = [...text.matchAll(refusedKind)].map(([, kind]) => kind!)
  const without = [...sorted.without, ...sights.filter(({ name }) => kinds.some(kind => name.includes(kind)))]
  shareDays(text, places)
  const { places: ordered, isOrdered } = inOrder(text, places.map(place => withOtherPart(place, without)))
  const aims = withoutRepeats(ordered.map(({ at: _, ...aim }): Aim => aim))
  const isEither = either.test(text) || mentions.some((mention, i) => isCity(mention) && or.test(text.slice(mentions[i - 1]?.end ?? 0, mention.start).trim()))
  const isOnly = mentions.some(({ start, named }) => named.some(({ kind }) => kind === 'sight') && onlyThere.test(text.slice(0, start)))
  const told = { without, withoutCities, isOrdered, isEither, isOnly, others, rest }

  const unknownAim = aims.length ? undefined : readUnknownAim(rest)
  const untold = aims.length ? undefined : untoldAim(text, mentions, home, refused, rest) ?? (unknownAim && nearlyCity(unknownAim))
  if (untold)
    return { ...told, aims: [{ named: { kind: 'city', city: untold } }], withoutCities: withoutCities.filter(city => city !== untold), from: home?.city === untold ? undefined : home?.city }
  // 上海周边两日，不进上海: the city only tells where that is.
  const start = elsewhere.test(text) ? withoutCities.find(city => aims.some(({ named }) => named.kind === 'city' && named.city === city)) : undefined
  const wanted = aims.filter(({ named }) => !start || named.kind !== 'city' || named.city !== start)
  const from = home?.city ?? start
  return { ...told, aims: wanted, unknownAim, from: wanted.some(({ named }) => named.kind === 'city' && named.city === from) ? undefined : from }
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
