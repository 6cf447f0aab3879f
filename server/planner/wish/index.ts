import type { City } from '@contract/records/city'
import type { Sight } from '../../services/gazetteer/tables'
import type { Mention, Named } from '../names'
import type { Company } from './company'
import type { Interest } from './interests'
import type { Purse } from './purse'
import type { Season } from './season'
import { sights } from '../../services/gazetteer/tables'
import { findNames, localNames } from '../names'
import { readCompany } from './company'
import { readDays } from './days'
import { readInterests } from './interests'
import { numeral } from './numbers'
import { readPurse } from './purse'
import { readSeason } from './season'

/** What somebody who wants to travel has told. */
export interface Wish {
  text: string
  /** Where to, as far as places are known by name. */
  aims: Aim[]
  /** Where to, in a word that no table has. */
  unknownAim?: string
  from?: City
  days?: number
  company: Company
  purse: Purse
  season: Season
  likes: Interest[]
  dislikes: Interest[]
  pace: Pace
  /** Places that he has seen or won't see. */
  without: Sight[]
}

interface Aim {
  named: Named
  /** Days that are meant for this aim alone. */
  days?: number
}

type Pace = 'slow' | 'usual' | 'fast'

const isSlow = /轻松|慢慢|慢游|慢一点|悠闲|休闲|不赶|别太赶|不累|别太累|不想太累|躺平|度假|放松|佛系|自然醒/
const isFast = /特种兵|紧凑|暴走|充实|尽量多|多去几|多逛几|多玩几/

/** People wish in a few sentences. The time that reading takes grows with the square of their length. */
const LONGEST = 2000

export function readWish(given: string, now: Date): Wish {
  const text = given.slice(0, LONGEST).replace(/[\uFF10-\uFF19]/g, digit => String.fromCharCode(digit.charCodeAt(0) - 0xFEE0)).replace(/\u3000/g, ' ')
  const company = readCompany(text)
  const { aims, from, without, rest } = readAims(text)
  const own = aims.reduce((sum, aim) => sum + (aim.days ?? 0), 0)
  return {
    text,
    aims,
    from,
    without,
    unknownAim: aims.length ? undefined : readUnknownAim(text),
    days: aims.length > 1 && aims.every(aim => aim.days) ? own : readDays(text),
    company,
    purse: readPurse(text, company.people),
    season: readSeason(text, now),
    ...readInterests(rest),
    pace: isFast.test(text) ? 'fast' : isSlow.test(text) || company.elders || company.small ? 'slow' : 'usual',
  }
}

const leavesFrom = /(?:从|自|坐标|人在|家在|住在?)\s*$/
const leaves = /^市?(?:出发|飞|坐车|坐高铁|自驾|人(?!气)|这边)/
const isSeen = /^[^，。,；;\n]{0,3}(?:去过|玩过|看过|逛过|不去|就不|除外)/
const wasSeen = /(?:[去玩看]过|[不别](?:[想要用]|打算)?[去爬看逛玩到]|除了|跳过)[^，。,；;\n]{0,3}$/
const ownDays = new RegExp(`^市?[^，。,；;\\n]{0,3}?(${numeral}\\s*[天日晚])`)

function readAims(text: string): Pick<Wish, 'aims' | 'from' | 'without'> & { rest: string } {
  const aims: Aim[] = []
  const without: Sight[] = []
  let from: City | undefined
  let rest = text
  const cities = findNames(text, ['city']).flatMap(({ named }) => named.flatMap(one => one.kind === 'city' ? [one.city] : []))
  const local = localNames(cities).short
  const mentions = findNames(text, ['city', 'region', 'town', 'sight', 'stranger'], { short: local, long: [] })
  const each = readDays(text.match(new RegExp(`各\\S{0,2}?(${numeral}\\s*[天日])`))?.[1] ?? '')
  for (const [i, mention] of mentions.entries()) {
    const [before, after] = [text.slice(0, mention.start), text.slice(mention.end)]
    // Once a city is told, 北海 is its park before it is another city.
    const named = (i > 0 && local.find(([word]) => word === mention.word)?.[1][0]) || choose(mention, aims)
    rest = rest.replace(mention.word, ' ')
    if (named.kind === 'city' && !from && (leaves.test(after) || (leavesFrom.test(before) && /^市?(?:[去到飞坐，,。\s]|出发|自驾|$)/.test(after))))
      from = named.city
    else if (isSeen.test(after) || wasSeen.test(before))
      without.push(...sights.filter(sight => sight.name.includes(mention.word) || (named.kind === 'sight' && sight === named.sight)))
    else
      aims.push({ named, days: each ?? readDays(text.slice(mention.end, mentions[i + 1]?.start).match(ownDays)?.[1] ?? '') })
  }
  return { aims: withoutRepeats(aims), from, without, rest }
}

/** Of places that share a name, the one in a city that was spoken of; else the best known. */
function choose({ named }: Mention, aims: Aim[]): Named {
  const spokenOf = aims.flatMap(aim => aim.named.kind === 'city' ? [aim.named.city.code] : [])
  const isNear = (one: Named) => one.kind === 'sight' && spokenOf.includes(one.sight.city_code)
  const fame = (one: Named) => one.kind === 'sight' ? one.sight.hot : 100
  return named.find(isNear) ?? [...named].sort((a, b) => fame(b) - fame(a))[0]!
}

function withoutRepeats(aims: Aim[]): Aim[] {
  const keyOf = ({ named }: Aim) => named.kind === 'sight' ? named.sight.id : named.kind === 'city' ? named.city.code : named.kind === 'dish' ? named.dish.id : named.name
  return aims.filter((aim, i) => aims.findIndex(other => keyOf(other) === keyOf(aim)) === i)
}

const aimed = /(?:目的地[:：]\s*|想去|打算去|准备去|计划去|要去|去|到)([\u4E00-\u9FA5A-Z]+?)(?=[玩旅住待呆看逛走吃拍游过度的]|[\d一二两三四五六七八九十几半][天日晚个]|[^\u4E00-\u9FA5A-Z]|$)/gi
const bare = /^\s*([\u4E00-\u9FA5A-Z]{2,8}?)(?:旅游|旅行|自由行|攻略|[\d一二两三四五六七八九十][天日晚])/i
/** Words that name a kind of place, or none at all. */
const vague = /[哪海山湖岛寺景郊个旅玩想带和]|什么|地方|沙滩|古镇|老街|古城|水乡|乐园|游乐|草原|沙漠|森林|公园|博物馆|周边|附近|外地|国内|南方|北方|城市|农村|乡下|户外|露营|一下|走走|散心|度假|放松|时候|时间|出发|预算|周末|假期|国庆|五一|春节|暑假|寒假|我们|全国|不限|最后|自然|本地|当地|人少|毕业|蜜月|亲子|团建|情侣|夫妻|家庭|全家|闺蜜|朋友|同学|姐妹|一个人|一人|独自|穷游|自驾|元旦|清明|端午|中秋|小长假|年假|生日|纪念日/

/** Somebody who names a place wants that one: no other may be proposed in its stead. */
function readUnknownAim(text: string): string | undefined {
  const words = [...text.matchAll(aimed)].map(match => match[1]!)
  const first = text.match(bare)?.[1]
  return [...words, ...first ? [first] : []].find(word => word.length > 1 && !vague.test(word))
}
