import type { City } from '@contract/records/city'
import type { Mention } from '../names'
import { numeral } from '../numbers'
import { any, vehicles } from '../words'

interface Saying {
  example: string
  before?: RegExp
  after?: RegExp
  /** It can as well be said of the place that they go to. */
  isVague?: boolean
  /** Whoever says so goes elsewhere. */
  isLeft?: boolean
}

/** How people tell where they live, or are. */
const homes: Saying[] = [
  { isLeft: true, example: '从〔上海〕开车出发', before: /(?<!最后|然后|[再刚才]|到[^，]{2,4}[，,])[从自由]\s*$/, after: /^(?!市?[^，。去到飞带]{0,3}(?:[玩逛吃看]|[飞坐走]?回))/ },
  { isLeft: true, example: '出发地：〔郑州〕', before: /(?:出发|常住|现居|所在)(?:(?:地点?|城市)[\s】\]：:=是为]*|[：:]\s*)$/ },
  { isLeft: true, example: 'from 〔Shanghai〕', before: /from\s*$/i },
  { example: '坐标〔杭州〕', before: /(?:坐标|人在|(?:朋友|对象|老公|老婆|公司|学校)在|家[在是住]|老家在?)[（(是：:\s]*$/ },
  { isLeft: true, example: '〔北京〕到西安高铁过去', after: new RegExp(`^市?\\s*[到去至→-]+\\s*[^，。\\s]{2,4}?(?:的|往返)*[，,\\s]*(?:${vehicles}|机票|车票|过去|自驾|开车|当[日天]|往返)`) },
  { example: '我住〔广州〕', before: /(?:^|[，,。\s我们])(?:住在?|我们?在|人[就也还]?在)\s*$|^在$/, after: /^市?(?:这边)?(?:[，,。\s]|想[去找]|$)/ },
  { isLeft: true, example: '〔天津〕去杭州 / 〔武汉〕到厦门5日游', before: /^(?:[^\u4E00-\u9FA5]|\d[月日号]|周末|假期|国庆|五一)*$/, after: new RegExp(`^市?(?:去(?!过)|[到至→-][^，。,\\s\\d]{2,4}${numeral}日游)`) },
  { example: '傍晚回〔上海〕', before: /(?<!想[再要]?)[回返]到?$/, after: new RegExp(`^市?(?!\\s*${numeral}[天日晚])`) },
  { isLeft: true, example: '〔佛山〕出发', after: /^市?(?:这边)?(?:出发|过来|飞(?![回走机])|走(?=$|[，。,\s]))/ },
  { example: '〔佛山〕人', after: /^市?(?:人(?![气多山])|本地人(?=[，。,\s]|$)|老家|这边)/ },
  { example: '在〔无锡〕出差', after: /^市?[^，。]{0,2}(?:出差|办事|[转换]车|转机|开[完个]?会|工作|上班|上学|读书|培训|见客户)/, isVague: true },
]

/** Whoever says so doesn't want to stay where he is. */
export const elsewhere = new RegExp(`${any('旁边 附近 周边 隔壁 周围 就近 近点 近一点 远一点 不远 不太远 别太远 没去过 平替 类似的 找个 挑个 选个 换个 海边 湖边 山边 看海 雪山 古镇 沙漠 草原 温泉')}|(?<![不别])出[城省](?!的)|(?<!不)想?[逃躲]|(?<![能才可])出去|(?:高铁|开车|自驾|车程)[^，。]{0,6}小时|小时[^，。]{0,3}(?:内|能到)|(?:别|其他)的?[^，。]{0,4}(?:城市|地方)|(?:开车|自驾|坐车)去(?!机场|车站)|去一?个[^，。]{0,8}地方`)

/** 爸妈来看我，带他们在市里逛. */
export const hosts = /[不别]出[城市省]|省内|本地|市里|市内|家门口|来[看找]我/

export interface Home { city: City, isVague: boolean, isLeft: boolean }

/** Where somebody lives, or starts from, when the text says so of the place. Of a province it is the capital: 广东人. */
export function homeIn(text: string, { start, end, named }: Mention): Home | undefined {
  const [city] = named.flatMap(one => one.kind === 'city' ? [one.city] : one.kind === 'region' ? one.cities.slice(0, 1) : [])
  const [before, after] = [text.slice(0, start), text.slice(end)]
  // 新疆自驾十天: a province is where one drives to.
  const isCity = named.some(({ kind }) => kind === 'city')
  const home = city && homes.find(home => (isCity || !home.isVague) && (home.before?.test(before) ?? true) && (home.after?.test(after) ?? true))
  return home && { city, isVague: home.isVague ?? false, isLeft: home.isLeft ?? false }
}
