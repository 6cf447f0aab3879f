import type { Somebody } from './readPersons'
import { numeral, readNumber } from './numbers'
import { countFamilies, isAlone, settled } from './outright'
import { known } from './persons'
import { readPersons } from './readPersons'

/** Names that follow each other are spoken of together. */
const link = /^(?:[\s、&＋+和跟与]|以及|还有|and)*$/i
/** Whoever is named behind these comes along with the others. */
const joins = /(?:[和跟与同请、+&＋]|约了?|带[着上了]?|陪着?|[叫喊拉拖领][着上了]?|加上?|外加|还有|以及|plus|with|and)\s*(?:[我你他她]们?的?|[^，。,\s和跟带我你他她]{1,6}的|另外|几个|前|my\s|a\s)*$/i
/** 老板带我去 */
const takesMe = /^[要想]?[带领陪请约拉][着上]?我/

const staysBefore = /(?:不带|没带|别带|不叫|没叫|瞒着|甩开|[扔丢留交托送还][给到在]|看望|探望|除了)[我他她咱]?们?$/
const staysAfter = /^们?(?:[早都]?(?:已经)?(?:走了[^，。]{1,2}年|走得早|去世|过世|离世|不在了|生前)|[^，。；\n]{0,4}?(?:[去来]不[了成]|不肯|坐月子|住院|鸽了|放我?鸽子|没空|没假|不参加|不同行|加班|出差|上班|看[家店猫]|在家|请不了假|[留扔丢托送交][给在到去])|[^，。；\n]{0,5}不(?:想|愿意?|打算)?(?:[跟和陪]我们?)?(?:一起)?[去来](?:[了的]|$|[，。；\s]))/
/** 室友推荐的, 闺蜜在成都上班: she isn't on the trip. */
const onlySpeaks = /^[^，。；\n]{0,6}?(?:推荐|介绍|安利|吐槽|说(?!走就走)|结婚|婚礼|老家|在[^，。]{1,6}(?:上班|工作|[读开当]))/

/** 给爸妈安排一趟, 让他们自己去: whoever asks stays at home. */
const givesBefore = /(?:^|[给帮为替送让]|规划一?下)[我咱]?$/
const givesAfter = /^(?:俩|两个)?(?:[的排做报订去弄]|安排|规划|自己|出去|单独|[^，。]{0,6}之旅)/
const sends = /(?:爸妈|父母|公婆|爷爷奶奶|外公外婆)[^。我咱]{0,9}(?:自己|单独)[去玩出]|[他她它]们?[俩两]?(?:个?人|口子|个)?[想要打算非]*(?:自己|单独)[去玩出]|让[他她]们[去玩出]|我不去(?=[，。；\s]|$)/
const comesToo = /陪|一起|带|我们|和我|跟我|一家/

/** Those who are named in one breath, unless they stay at home. */
function chainsOf(text: string): Somebody[][] {
  const chains: Somebody[][] = []
  for (const one of readPersons(text)) {
    const last = chains.at(-1)
    if (last && link.test(text.slice(last.at(-1)!.end, one.start)))
      last.push(one)
    else
      chains.push([one])
  }
  return chains
}

function isAway(text: string, chain: readonly Somebody[]): boolean {
  const [first, last] = [chain[0]!, chain.at(-1)!]
  const after = text.slice(last.end)
  // 岳母一个人在家闷，我带她去
  if (/我[^，。；]{0,3}[带接陪拉领][着上]?[她他]/.test(after))
    return false
  return staysBefore.test(text.slice(0, first.start)) || staysAfter.test(after)
    || ((first.group === 'relative' || first.group === 'friends' || first.isTheirs === true) && onlySpeaks.test(after))
}

const sum = (numbers: readonly number[]) => numbers.reduce((sum, number) => sum + number, 0)

/** How many different people these are: 孩子 speaks of the daughter who was named before. */
function heads(all: readonly Somebody[]): number {
  const known = (group: Somebody['group']) => {
    const who = new Map(all.filter(one => one.group === group).flatMap(({ who, count = 1, isBehind }) => who.map(name => [name, isBehind || who.length > 1 ? 1 : count] as const)))
    return sum([...who.values()])
  }
  const counted = (group: Somebody['group'], least = 1) => Math.max(0, ...all.filter(one => one.group === group).map(({ count = least }) => count))
  const [adults, elders, children] = [counted('adults', 0), counted('elders'), Math.max(known('child'), counted('children'))]
  return adults ? adults + elders + children : known('mate') + known('relative') + Math.max(known('elder'), elders) + children + sum(all.map(({ group, count = 1 }) => group === 'friends' || (group === 'party' && count > 1) ? count : 0))
}

/** 夫妻俩带一个娃, 双胞胎加我俩: beyond those who were counted. */
const adds = /^[^，。；\n]{0,3}(?:[带加和跟与陪领+]|plus|and|with)[着上了]?[我他她]?们?$/i
/** Of two who bring somebody, it can stand after a comma. */
const brings = /^[，,\s]*[带加领][着上了]?$/

/** 本来四个人，只剩三个 */
const left = /(?:剩|实际|现在|如今)[^，。,\s]{0,6}$/

/** 我儿子，他同学，我 */
const isListed = (text: string, { start, end, count }: Somebody) => !count && /(?:^|[，,、\s])$/.test(text.slice(0, start)) && /^(?:[，,、\s]|$)/.test(text.slice(end))

/** Parts of a party, which no number of them makes the whole. */
const parts = ['adults', 'elders', 'children', 'child']

/** 我爸我妈加上我 */
const meToo = /(?:加上?|[和跟]|还有|带上?)我(?=$|[，。,\s去])/

/** 刚又加了一个 */
const joinsLater = new RegExp(`[又再新][来加多]了?(${numeral})[个位人]`)

/** 我、先生、婆婆、双胞胎: whoever names himself among the others names them all. */
function countList(text: string): number {
  const lists = text.split(/[，。；;：:（()）\s]/).map(breath => breath.split(/[、+＋&]|[和跟与](?=我$)/))
  const own = lists.find(items => items.length > 2 && items.some(item => /^(?:我|俺|本人|me)$/i.test(item)))
  return sum(own?.map(item => Math.max(...readPersons(item).map(({ who, count = who.length }) => count), 1)) ?? [])
}

/** How many travel, by what somebody says outright, or by all whom he names. */
export function countPeople(text: string): number {
  return isAlone(text) ? 1 : countFamilies(text) ?? countNamed(settled(text))
}

/** The number that the text tells for all of them, or else those who are named one by one. */
function countNamed(text: string): number {
  const chains = chainsOf(text)
  const away = chains.filter(chain => isAway(text, chain)).flat()
  const isSame = (one: Somebody, other: Somebody) => one === other || (one.who.length > 0 && one.who.join() === other.who.join())
  // 爸妈金婚，老两口自己去: both words speak of the same two.
  const isRepeated = ({ start, end }: Somebody) => text.slice(start, end) === '老两口' && chains.flat().some(other => other.group === 'elder' && other.end < start)
  // 同事小张: his name says nothing new.
  const isTitle = ({ group, start, end, count }: Somebody) => group === 'friends' && !count && known.has(text.slice(start, end)) && chains.flat().some(other => other.start === end && !known.has(text.slice(other.start, other.end)))
  const coming = chains.flat().filter(one => !isRepeated(one) && !isTitle(one) && !away.some(other => isSame(one, other)))
  const chainOf = (one: Somebody) => chains.find(chain => chain.includes(one))!
  const isJoined = (one: Somebody) => joins.test(text.slice(0, one.start)) || takesMe.test(text.slice(one.end)) || isListed(text, one) || chainOf(one).length > 1
  const speaksOfAll = (one: Somebody) => one.isAll || (one.isBehind && (chainOf(one)[0] !== one || ['mate', 'elder'].includes(one.group)))
  // 我爸我妈加上我，他俩第一次坐飞机: those who were named before.
  const isRepeat = (one: Somebody) => one.isAll && one.isTheirs && meToo.test(text) && coming.some(other => other.end <= one.start && other.who.length)
  const isWhole = (one: Somebody) => (one.count ?? 0) > 1 && !isRepeat(one) && !parts.includes(one.group) && (speaksOfAll(one) || !isJoined(one))

  const wholes = coming.filter(isWhole)
  const rest = wholes.find(({ end }) => left.test(text.slice(0, end)))
  if (rest)
    return rest.count!
  if (wholes.length)
    return Math.max(...wholes.map(one => one.count! + heads(comingWith(text, one, coming.filter(other => other === one || (other.group !== 'me' && !isWhole(other))))) + (isAccompanied(text, one) ? 1 : 0)), countList(text)) + (readNumber(text.match(joinsLater)?.[1] ?? '') || 0)

  const named = coming.filter(one => !isRepeat(one)).filter(one => one.group !== 'friends' || isJoined(one))
  const isAskerCounted = named.some(({ group, count }) => group === 'adults' && count) || away.some(({ group }) => group === 'me') || isSent(text, chains)
  const people = Math.max(heads(named) + (isAskerCounted ? 0 : 1), countList(text))
  // 我不吃辣，他无辣不欢
  const isPair = people === 1 && !away.length && /我|[和跟与陪带][^，。]{0,6}[他她]/.test(text) && /(?<![其吉])[他她](?!们)/.test(text)
  return /一家人|全家|家庭|三代/.test(text) ? Math.max(people, 3) : isPair ? 2 : people
}

const escorts = /我[^，。；]{0,4}(?:[陪带领]|导游|做东|招待|接待|作陪)/

/** 我陪他俩去, 甲方来三个人，我全程陪: one more than those who are shown round. */
function isAccompanied(text: string, { start, end, isAll, isTheirs }: Somebody): boolean {
  const [before, told, after] = [text.slice(0, start), text.slice(start, end), text.slice(end)]
  if (isAll && isTheirs)
    return /[陪带领跟和][着上了]?$/.test(before)
  const isGuest = /来了?$/.test(before) || /^.+来/.test(told) || /^过?来/.test(after)
  return isGuest && !/^[我咱俺共总]/.test(told) && escorts.test(after)
}

/** Those who are named beside the whole party as coming along. */
function comingWith(text: string, whole: Somebody, all: readonly Somebody[]): Somebody[] {
  const i = all.indexOf(whole)
  const more: Somebody[] = []
  const add = (others: readonly Somebody[], gapTo: (one: Somebody, last: Somebody) => string, isFirst: (gap: string) => boolean) => {
    let last = whole
    for (const one of others) {
      const gap = gapTo(one, last)
      if (!(last === whole ? isFirst(gap) : link.test(gap) || adds.test(gap)))
        return
      more.push(one)
      last = one
    }
  }
  add(all.slice(i + 1), (one, last) => text.slice(last.end, one.start), gap => adds.test(gap) || (whole.count === 2 && brings.test(gap)))
  // 爸妈、公婆、我俩
  add(all.slice(0, i).reverse(), (one, last) => text.slice(one.end, last.start), gap => adds.test(gap) || (whole.count === 2 && !!whole.isAll && /^[、+＋]$/.test(gap)))
  return more
}

/** 给爸妈安排一趟: whoever asks stays at home. */
function isSent(text: string, chains: readonly Somebody[][]): boolean {
  return !comesToo.test(text) && (sends.test(text) || chains.some(chain => chain.every(({ group }) => group !== 'me') && givesBefore.test(text.slice(0, chain[0]!.start)) && givesAfter.test(text.slice(chain.at(-1)!.end))))
}
