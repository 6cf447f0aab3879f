import type { Sight } from '../../services/gazetteer/tables'
import { distance } from '@contract/records/point'
import { cityOf } from '../../services/gazetteer/cities'
import { heightOf } from '../../services/weather'
import { climbs, evenings, heights, isClimbed, islands, isSteep, metresOf } from '../days/habits'
import { any, not, pets } from '../words'
import { refuses } from './verdicts'

/** What somebody can't do or can't bear, and the places that this rules out. */
export interface Need {
  example: string
  /** Who says so can't do it, whatever he says of it. */
  words?: RegExp
  /** What says something else in the same words. */
  unless?: RegExp
  /** What he must refuse, in any words, to mean it. */
  things?: RegExp
  /** Little strength: short days. */
  isWeak?: boolean
  /** He goes nowhere on foot, nor by bus. */
  takesTaxis?: boolean
  /** Crowds are what he fears: see `stopsOf`. */
  isShy?: boolean
  /** One puts up with it for a place that one longs for. */
  isMild?: boolean
  rulesOut: (sight: Sight) => boolean
  /** So many metres above the sea are as much as he bears. */
  bears?: number
  /** Why places are missing that everybody else would see. */
  says?: string
  /** He can't sleep there either. */
  isAtNight?: boolean
  /** What to ask for when booking a room. */
  room?: string
  /** What to bring for it. */
  packs?: string
}

const IN_TOWN = 12_000
/** What costs more than a park has somebody at its gate who turns dogs away. */
const DEAR = 40
const indoors = ['博物馆', '乐园']
/** Nobody leaves out the greatest place of a city for some rain. */
const GREATEST = 95
function isOpenToSky(sight: Sight) {
  return ['公园', '海滩', '观景'].includes(sight.label) || isSteep(sight) || /[湖山](?:风景区|公园)?$/.test(sight.name)
    || (sight.label === '古镇' && distance(sight, cityOf(sight.city_code)) > IN_TOWN)
    || /雨[大天][^，。]{0,6}(?:取消|[停别滑]|不演|不开)|露天|敞篷|画舫|竹筏|小船|茶[园山田坡]/.test(sight.note)
}
/** Streets, lookouts and boats in which everybody stands at the same hour. */
function isPacked(sight: Sight): boolean {
  const { label, hot, note } = sight
  return (['街区', '古镇', '观景'].includes(label) && (hot >= 83 || (hot >= 78 && /挤|人多|排队/.test(note)))) || (hot >= 90 && evenings.has(sight))
}
/** North of this, winter is cold, and only what everybody knows is worth standing outside for. */
const COLD = 33
const KNOWN = 85
const isSea = (sight: Sight) => islands.has(sight) || sight.label === '海滩'

/** Who says so of himself, or of somebody with him, sees little of stairs, and little a day. */
const weakness = any('拄拐 拐杖 骨折 石膏 崴 扭了脚 扭伤 中风 偏瘫 瘸 膝盖 膝关节 关节炎 半月板 老寒腿 风湿 老腰 腰不好 腰椎 手术 术后 刚出院 走不动 走不远 走不了 走不快 走不多 走太多路 走路不方便 少走 爬不动 爬不了 台阶上不 上不了台阶 磨脚 脚疼 脚痛 平路 平地 无障碍')

/** Metres that people with a weak heart bear, and others who fear thin air, not looking down; a bit more where the town itself lies high. */
const [WEAK_HEART, THIN_AIR] = [3500, 4200]
const ABOVE_TOWN = 600
const isAbove = (metres: number) => (sight: Sight) => (metresOf.get(sight) ?? 0) > Math.max(metres, heightOf(cityOf(sight.city_code)) * 1000 + ABOVE_TOWN)
const [isTooHighForHearts, isTooHigh] = [isAbove(WEAK_HEART), isAbove(THIN_AIR)]

/** The least that one of them bears. */
export const mostMetres = (needs: readonly Need[]) => Math.min(...needs.map(({ bears = Infinity }) => bears))

/** 下雨怎么办 asks for a way out, and not for a trip in the rain. */
export const asksForRain = /(?<!天天|每天|一直|(?<!成)都)下雨(?:天|了|的话)*(?:怎么办|咋办|怎么[玩弄安]|去哪|呢|备选|有没有)|(?:万一|如果|要是|假如)[^，。]{0,4}下雨|雨天(?:备选|方案|预案|怎么办)/

export const needs: Need[] = [
  { example: '外婆坐轮椅', words: /轮椅|wheelchair/, isWeak: true, takesTaxis: true, rulesOut: isSteep, says: '台阶多，轮椅上不去', room: '订有电梯和无障碍房的', packs: '轮椅，电动的带上充电器' },
  { example: '外公膝盖不好', words: new RegExp(`${weakness}|[七八九]十[多几]?岁|[789]\\d(?:岁|多?了(?=[，。\\s]|$))|腿脚?不[太好]|no stairs`), unless: /轮椅/, isWeak: true, takesTaxis: true, rulesOut: isClimbed, says: '要爬很多台阶', packs: '护膝和折叠凳' },
  { example: '台阶一步都不想走', things: /爬[山坡楼]|台阶|楼梯|石阶|上坡|陡坡|有坡/g, isWeak: true, rulesOut: isSteep },
  { example: '两岁宝宝，要推车', words: /婴儿|宝宝|推车|[一二两三四五六七八九十\d]个月(?:大|的(?!身孕))|最小的?[^，。]{0,3}个月|(?<![十\d])[一二两三1-3]岁(?!半?以上)/, isWeak: true, takesTaxis: true, rulesOut: isClimbed, says: '推车上不去', packs: '奶粉、尿布、推车和退烧药' },
  { example: '怀孕五个月', words: /怀孕|孕妇|孕期|大肚子|个月身孕/, isWeak: true, takesTaxis: true, rulesOut: sight => isSteep(sight) || sight.label === '乐园', says: '要爬坡或者太刺激', packs: '产检本和医保卡' },
  { example: '我有恐高症', words: /恐高|怕高(?!反|原)/, things: /高处|登高|高空|悬空|悬崖|缆车|索道|天梯|玻璃桥/g, rulesOut: sight => heights.has(sight), says: '要上高处' },
  { example: '凡是玻璃的一律不走', things: /玻璃|透明/g, rulesOut: ({ name, note }) => /玻璃/.test(name) || /玻璃地板|透明/.test(note) },
  { example: '不要NPC', things: /NPC|演员|演出|表演|互动|演艺/gi, rulesOut: ({ label, note }) => label === '乐园' && /演出|节目单/.test(note) },
  { example: '我妈有心脏病', words: /心脏|搭过?桥|支架|高血压|血压高|哮喘/, things: /海拔|[高更再往]高|高的地方|高原|[三四五345]千米|\d{4}米/g, isWeak: true, isAtNight: true, bears: WEAK_HEART, rulesOut: sight => heights.has(sight) || climbs.has(sight) || isTooHighForHearts(sight), says: '太高，或者要爬很久', packs: '每天要吃的药，随身带一份' },
  { example: '怕高反', words: /高反|高原反应|缺氧|怕海拔/, isWeak: true, isAtNight: true, bears: THIN_AIR, rulesOut: isTooHigh, says: '海拔太高', packs: '血氧仪' },
  { example: '船是绝对不坐的', words: /晕船|[怕恐]水/, things: /船(?!政)|海岛|小岛|上岛/g, isAtNight: true, rulesOut: sight => islands.has(sight), says: '要坐船' },
  { example: '带狗狗去', words: new RegExp(`[带和跟][^，。,]{0,4}${pets}|(?:我家|家里)的?${pets}|宠物|毛孩子`), rulesOut: sight => indoors.includes(sight.label) || sight.label === '寺庙' || sight.price > DEAR, says: '带宠物多半进不去', room: '先问好能不能带宠物', packs: '宠物的疫苗本、牵引绳、拾便袋和水碗' },
  { example: '一直下雨，多安排室内', words: /(?<!不|没)下(?:大|暴)?雨|雨天|(?:全天|整天|一直|天天|都是)[^，。]{0,3}雨|室内(?!进不)|避雨|台风天|待在有空调/, things: /露天|户外|室外|淋[着雨湿]/g, unless: asksForRain, rulesOut: sight => sight.hot < GREATEST && isOpenToSky(sight), says: '下雨天玩不成' },
  { example: '怕人多，想避开人挤人的地方', words: new RegExp(`怕人?[多挤吵]|怕[^，。]{0,3}人多|人少|避开[^，。]{0,6}(?:人|热门|高峰)|(?:${not}|讨厌|拒绝)[^，。]{0,4}(?:人挤人|[挤热]门?的|太挤|人太?多|凑热闹|热门|网红)|小众|冷门`), isMild: true, isShy: true, rulesOut: isPacked, says: '人最挤' },
  { example: '不进市区', words: /不想?[进去待在逛]{0,2}(?:市区|市中心|城里)|不进城/, rulesOut: sight => distance(sight, cityOf(sight.city_code)) < IN_TOWN },
  { example: '奶奶晕车，走路能到的地方', words: /晕车|走路能到|不想坐车|少坐车|久坐|别跑太远|市区就[行好]|不出[内二三四五]环|[只就]在(?:市区|市里|市中心)|不出市区/, things: /远的|(?<!想)出城|城外|郊[区外]|市区以?外|车程|单程|坐车超过/g, isMild: true, rulesOut: sight => distance(sight, cityOf(sight.city_code)) > IN_TOWN, says: '在城外，要坐很久的车' },
  { example: '不进任何收费景点', words: /(?:不[想要]?[进去逛]?|别)[^，。]{0,5}(?:收费|要钱|花钱|要门票|买票|门票)的?|零门票|[只就][去逛玩想][^，。]{0,4}(?:免费|不要钱)/, rulesOut: sight => sight.price > 0 },
  { example: '娃怕过山车', things: /过山车/g, rulesOut: sight => sight.label === '乐园' && /过山车|刺激/.test(sight.note) },
  { example: '怕晒', words: /怕晒|不想晒/, isMild: true, rulesOut: isSea, packs: '遮阳伞和防晒衣' },
  { example: '哈尔滨四天，怕冷', words: /怕冷|怕冻|冻着/, isMild: true, rulesOut: sight => sight.hot < KNOWN && ['公园', '观景'].includes(sight.label) && sight.latitude > COLD, says: '要在外面冻很久', packs: '暖宝宝，帽子围巾手套' },
  { example: '一个女生，怕不安全', words: /安全|[怕不]危险/, rulesOut: () => false, room: '挑前台整夜有人、街上热闹的' },
  { example: '睡眠浅，酒店要安静', words: /睡眠[浅不差]|怕吵|(?:酒店|住|房间?)[^，。]{0,4}安静|安静[^，。]{0,3}(?:酒店|住|房)/, rulesOut: () => false, room: '挑不临街的房间' },
]

/** `rest` has no names in it: who won't see 秦始皇陵 may like others of that time. */
export const readNeeds = (text: string, rest: string): Need[] => needs.filter(({ words, things, unless }) => (words?.test(text) && !unless?.test(text)) || (things && refuses(rest, things)))
