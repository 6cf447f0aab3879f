import type { Sight } from '../../services/gazetteer/tables'
import { distance } from '@contract/records/point'
import { cityOf } from '../../services/gazetteer/cities'
import { climbs, heights, islands, stairs } from '../days/habits'
import { any } from '../roles/words'

/** What somebody can't do or can't bear, and the places that this rules out. */
export interface Need {
  example: string
  words: RegExp
  /** Little strength: short days. */
  isWeak?: boolean
  /** One puts up with it for a place that one longs for. */
  isMild?: boolean
  rulesOut: (sight: Sight) => boolean
}

const IN_TOWN = 12_000
const indoors = ['博物馆', '乐园']
const isSteep = (sight: Sight) => climbs.has(sight) || stairs.has(sight)
const isSea = (sight: Sight) => islands.has(sight) || sight.label === '海滩'

/** Who says so of himself, or of somebody with him, sees little of stairs, and little a day. */
const weakness = any('轮椅 拄拐 拐杖 骨折 石膏 崴 扭了脚 扭伤 中风 偏瘫 瘸 膝盖 膝关节 关节炎 半月板 老寒腿 风湿 老腰 腰不好 腰椎 手术 术后 刚出院 走不动 走不远 走不了 走不快 走不多 走太多路 走路不方便 少走 爬不动 爬不了 台阶上不 上不了台阶 磨脚 脚疼 脚痛')

export const needs: Need[] = [
  { example: '外婆坐轮椅', words: new RegExp(`${weakness}|[七八九]十[多几]?岁|[789]\\d(?:岁|多?了(?=[，。\\s]|$))|腿脚?不[太好]|wheelchair|no stairs`), isWeak: true, rulesOut: isSteep },
  { example: '不爬山', words: /(?:[不别]|禁忌[:：]?|拒绝)[想要能用]?爬(?:[山坡楼]|台阶)?/, isWeak: true, rulesOut: isSteep },
  { example: '两岁宝宝，要推车', words: /婴儿|宝宝|推车|[一二两三四五六七八九十\d]个月(?:大|的(?!身孕))|[一二两三1-3]岁(?!半?以上)/, isWeak: true, rulesOut: isSteep },
  { example: '怀孕五个月', words: /怀孕|孕妇|孕期|大肚子|个月身孕/, isWeak: true, rulesOut: sight => isSteep(sight) || sight.label === '乐园' },
  { example: '我有恐高症', words: /恐高|怕高/, rulesOut: sight => heights.has(sight) },
  { example: '我妈有心脏病，不能去高的地方', words: /心脏|搭过?桥|支架|高血压|高反|缺氧|哮喘|海拔高|不能去高/, isWeak: true, rulesOut: sight => heights.has(sight) || climbs.has(sight) },
  { example: '不坐船', words: /(?:[不别怕]|不想|不能|不要)再?坐船|晕船|[怕恐]水|[不别][^，。]{0,5}岛/, rulesOut: sight => islands.has(sight) },
  { example: '带狗狗去', words: /(?<!单身|[成热怕])狗(?![粮血毛]|不理)|[带和跟][^，。,]{0,4}猫|宠物|毛孩子|金毛|柯基|泰迪|柴犬|边牧|哈士奇/, rulesOut: sight => indoors.includes(sight.label) || sight.label === '寺庙' || (sight.price > 0 && sight.label !== '古镇') },
  { example: '一直下雨，多安排室内', words: /(?<!不|没)下(?:大|暴)?雨|雨天|室内(?!进不)|避雨/, rulesOut: sight => ['公园', '海滩'].includes(sight.label) || isSteep(sight) || /湖|山/.test(sight.name.slice(-3)) },
  { example: '不进市区', words: /不想?[进去待在逛]{0,2}(?:市区|市中心|城里)|不进城/, rulesOut: sight => distance(sight, cityOf(sight.city_code)) < IN_TOWN },
  { example: '奶奶晕车，走路能到的地方', words: /晕车|走路能到|不想坐车|少坐车|久坐|别跑太远|市区就[行好]|不出[内二三四五]环|[只就]在(?:市区|市里|市中心)|不出市区/, isMild: true, rulesOut: sight => distance(sight, cityOf(sight.city_code)) > IN_TOWN },
  { example: '不进任何收费景点', words: /(?:不[想要]?[进去逛]?|别)[^，。]{0,5}(?:收费|要钱|花钱|要门票|买票|门票)的?|零门票|[只就][去逛玩想][^，。]{0,4}(?:免费|不要钱)/, rulesOut: sight => sight.price > 0 },
  { example: '娃怕过山车', words: /(?:怕|不[坐玩敢想]{1,2})过山车/, rulesOut: sight => sight.label === '乐园' && /过山车|刺激/.test(sight.note) },
  { example: '怕晒', words: /怕晒|不想晒/, isMild: true, rulesOut: isSea },
]

export const readNeeds = (text: string): Need[] => needs.filter(({ words }) => words.test(text))
