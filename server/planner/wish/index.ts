import type { City } from '@contract/records/city'
import type { Sight } from '../../services/gazetteer/tables'
import type { Mention, Named } from '../names'
import type { Company } from './company'
import type { Hours } from './hours'
import type { Interest } from './interests'
import type { Need } from './needs'
import type { Purse } from './purse'
import type { Season } from './season'
import { sights } from '../../services/gazetteer/tables'
import { findMisspeltCities, findNames, localNames, longings } from '../names'
import { rolesIn, sayings, wishSayings } from '../roles'
import { readCompany } from './company'
import { freeDay, readDates, readDays } from './days'
import { readHours } from './hours'
import { readInterests } from './interests'
import { readNeeds } from './needs'
import { numeral } from './numbers'
import { readPurse } from './purse'
import { readSeason } from './season'
import { readTopics } from './topics'

/** What somebody who wants to travel has told. */
export interface Wish {
  text: string
  /** Where to, as far as places are known by name. */
  aims: Aim[]
  /** Where to, in a word that no table has. */
  unknownAim?: string
  from?: City
  days?: number
  hours: Hours
  company: Company
  purse: Purse
  season: Season
  likes: Interest[]
  dislikes: Interest[]
  needs: Need[]
  /** Places that answer what he speaks of, the more the better. */
  topics: Map<Sight, number>
  pace: Pace
  /** Places that he has seen or won't see. */
  without: Sight[]
  withoutCities: City[]
  /** The aims come in the order in which he wants to see them. */
  isOrdered: boolean
}

export interface Aim {
  named: Named
  /** Days that are meant for this aim alone. */
  days?: number
}

type Pace = 'slow' | 'usual' | 'fast'

const isSlow = /轻松|慢慢|慢游|慢一点|悠闲|休闲|不赶|别太?赶|不累|别太?累|不想太?[累赶]|躺平|度假|放松|佛系|自然醒|别[^，。]{0,4}排满|不要排太满|随便逛逛|发呆/
const isFast = /特种兵|紧凑|暴走|充实|尽量多|多去几|多逛几|多玩几|打卡所有/

/** People wish in a few sentences. The time that reading takes grows with the square of their length. */
const LONGEST = 2000
const chinaTime = 8 * 3_600_000

export function readWish(given: string, now: Date): Wish {
  const text = given.slice(0, LONGEST).replace(/[\uFF10-\uFF19]/g, digit => String.fromCharCode(digit.charCodeAt(0) - 0xFEE0)).replace(/\u3000/g, ' ')
  const today = new Date(now.getTime() + chinaTime)
  const dates = readDates(text, today)
  const company = readCompany(text)
  const needs = readNeeds(text)
  const { rest, ...named } = readAims(text)
  const stays = named.aims.filter(aim => aim.days)
  const isShared = stays.length > 1 && (stays[0]!.named.kind === 'sight' || named.aims.every(({ named, days }) => days || named.kind === 'sight'))
  return {
    text,
    ...named,
    unknownAim: named.aims.length ? undefined : readUnknownAim(rest),
    days: isShared ? stays.reduce((sum, aim) => sum + aim.days!, 0) : readDays(text, dates),
    hours: readHours(text),
    company,
    needs,
    topics: readTopics(rest),
    purse: readPurse(text, company.people),
    season: readSeason(text, today, dates),
    ...readInterests(rest),
    pace: isFast.test(text) ? 'fast' : isSlow.test(text) || company.elders || company.small || needs.some(need => need.isWeak) ? 'slow' : 'usual',
  }
}

/** Where one comes from: 从上海出发, 坐标杭州. Who flies home from a city has been there. */
const leavesFrom = /(?:从|自|坐标|人在|家在|住在?)\s*$/
const leaves = /^市?(?:出发|过来|飞(?!回)|坐车|坐高铁|自驾|人(?!气)|这边)/
const goesOn = /^市?(?:[去到飞坐走，,。\s]|出发|自驾|$)(?!回)/
/** Where one works is no aim for somebody who wants to get away. */
const works = /^市?(?:出差|办事|开会|工作|上班|上学|读书|培训)/
const elsewhere = /旁边|附近|周边|邻近|别的城市|其他城市|周围/
const ownDays = new RegExp(`^市?[^，。,；;\\n]{0,3}?(${numeral}\\s*[天日晚])`)

/** 昆明中转6小时: time enough for a look at it. */
const passes = new RegExp(`^市?(?:中转|转机|换乘|过境)\\s*${numeral}`)

function readAims(text: string): Pick<Wish, 'aims' | 'from' | 'without' | 'withoutCities' | 'isOrdered'> & { rest: string } {
  const aims: (Aim & { at: number })[] = []
  const without: Sight[] = []
  const withoutCities: City[] = []
  let from: City | undefined
  let rest = text
  const cities = findNames(text, ['city']).flatMap(({ named }) => named.flatMap(one => one.kind === 'city' ? [one.city] : []))
  const exact = findNames(text, ['city', 'region', 'town', 'sight', 'stranger'], localNames(cities, { more: longings }))
  const mentions = exact.length ? exact : findMisspeltCities(text)
  const refused = rolesIn(text, mentions, [...sayings, ...wishSayings])
  for (const [i, mention] of mentions.entries()) {
    const [before, after] = [text.slice(0, mention.start), text.slice(mention.end)]
    const named = choose(mention, cities, i > 0)
    rest = rest.replace(mention.word, ' ')
    const isWork = works.test(after) && (elsewhere.test(text) || mentions.length > 1)
    if (named.kind === 'city' && !from && (isWork || leaves.test(after) || (leavesFrom.test(before) && goesOn.test(after))))
      from = named.city
    // 深圳三天，不去主题公园: who tells how long he stays wants to go.
    else if (!refused.has(mention) || (named.kind !== 'sight' && (ownDays.test(after) || passes.test(after))))
      aims.push({ at: mention.start, named, days: named.kind === 'sight' ? undefined : readDays(text.slice(mention.end, mentions[i + 1]?.start).match(ownDays)?.[1] ?? '') })
    else if (named.kind === 'city')
      withoutCities.push(named.city)
    else
      without.push(...sights.filter(sight => sight.name.includes(mention.word) || (named.kind === 'sight' && sight === named.sight)))
  }
  // 成都周边，都江堰青城山各一天: that goes for the kind of place that was named last.
  const each = text.match(new RegExp(`(?:各|每个?(?:城市|地方))\\S{0,2}?(${numeral}\\s*[天日])`))
  const lastKind = aims.findLast(({ at }) => at < (each?.index ?? 0))?.named.kind
  for (const aim of aims.filter(({ named }) => (named.kind === 'sight') === (lastKind === 'sight')))
    aim.days = readDays(each?.[1] ?? '') ?? aim.days
  // 开封洛阳四天，先洛阳后开封: the order is told at the end.
  const first = text.search(/先(?=[^，。]{0,6}[，,]?\s*(?:[后再第]|然后|最后))|先飞|先[去到玩]?[^先，。\s]{2,4}$/)
  const isOrdered = first >= 0
  const inOrder = isOrdered ? aims.toSorted((a, b) => Number(b.at > first) - Number(a.at > first)) : aims
  // 上海周边两日，不进上海: the city only tells where that is.
  const start = elsewhere.test(text) ? withoutCities.find(city => aims.some(({ named }) => named.kind === 'city' && named.city === city)) : undefined
  const wanted = inOrder.filter(({ named }) => !start || named.kind !== 'city' || named.city !== start)
  if (from && !wanted.length && freeDay.test(text))
    return { aims: [{ named: { kind: 'city', city: from } }], from: undefined, without, withoutCities, isOrdered, rest }
  return { aims: withoutRepeats(wanted), from: from ?? start, without, withoutCities, isOrdered, rest }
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

const aimed = /(?:目的地[:：]\s*|想去|打算去|准备去|计划去|要去|(?<!出)去|到)([\u4E00-\u9FA5A-Z]+?)(?=[玩旅住待呆看逛走吃拍游过度的]|[\d一二两三四五六七八九十几半][天日晚个]|[^\u4E00-\u9FA5A-Z]|$)/gi
const bare = /^\s*([\u4E00-\u9FA5A-Z]{2,8}?)(?:旅游|旅行|自由行|攻略|[\d一二两三四五六七八九十][天日晚])/i
/** Words that name a kind of place, or none at all. */
const vague = /[哪海山湖岛寺景郊个旅玩想带和雪冰]|^[看滑泡吃拍逛找爬骑住远近]|什么|地方|沙滩|古镇|老街|古城|水乡|乐园|游乐|草原|沙漠|森林|公园|博物馆|周边|附近|外地|国内|南方|北方|城市|农村|乡下|户外|露营|一下|走走|散心|度假|放松|时候|时间|出发|预算|周末|假期|国庆|五一|春节|暑假|寒假|我们|全国|不限|最后|自然|本地|当地|人少|毕业|蜜月|亲子|团建|情侣|夫妻|家庭|全家|闺蜜|朋友|同学|姐妹|一个人|一人|独自|穷游|自驾|元旦|清明|端午|中秋|小长假|年假|生日|纪念日/

/** Somebody who names a place wants that one: no other may be proposed in its stead. */
function readUnknownAim(text: string): string | undefined {
  const words = [...text.matchAll(aimed)].map(match => match[1]!)
  const first = text.match(bare)?.[1]
  return [...words, ...first ? [first] : []].find(word => word.length > 1 && !vague.test(word))
}
