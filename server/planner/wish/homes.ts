import type { City } from '@contract/records/city'
import type { Mention } from '../names'
import { trains, vehicles } from '../words'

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
  { example: '明早的飞机从〔昆明〕飞', before: /[明后][天早晚][^，。]{0,6}从$/, after: /^市?(?:起?飞|走)(?=[，。]|$)/ },
  { isLeft: true, example: '从〔上海〕开车出发', before: /(?<!最后|然后|[再刚才]|到[^，]{2,4}[，,])[从自由]\s*$/, after: /^(?!市?[^，。去带]{0,3}(?:[玩逛吃看]|回来|[飞坐走]回))/ },
  { isLeft: true, example: '出发地：〔郑州〕', before: /(?:出发|始发|常[住驻]|居住|现居|所在)(?:(?:地点?|城市|站)[\s】\]：:=是为]*|\s*[】\]：:=]+\s*)$/ },
  { isLeft: true, example: '〔北京〕是家，不用玩', after: /^市?(?:[（(]家[）)]|(?:[我咱]们?|就)*(?:[是算]?自己家|[是算][^，。]{0,3}(?:家(?=$|[，。,\s])|大本营|本地人))|(?:就|都|那边|这边)?(?:不用|不必|不需要|甭)再?(?:玩|逛|安?排))/ },
  { isLeft: true, example: 'from 〔Shanghai〕', before: /(?:from|near)\s*$/i },
  { example: '在老家（〔洛阳〕）', before: /(?<!回[^，。]{0,4})老家在?[（(是：:\s]*$/ },
  { example: '坐标〔杭州〕', before: /(?:坐标|人在|(?:朋友|对象|老公|老婆)在|家[在是]|家住|定居在?|base在?|常住|(?:单位|公司|学校)在)\s*$/i },
  { isLeft: true, example: '〔北京〕到西安高铁过去', before: /(?<![→到至-]\s*)$/, after: new RegExp(`^市?\\s*(?:[到去至]|[→-]+)\\s*[^，。\\s]{2,4}[，,\\s]*(?:${vehicles}|过去|自驾|开车)`) },
  { isLeft: true, example: '想逃离〔上海〕', before: /(?:逃离|离开)\s*$/ },
  { example: '我住〔广州〕', before: /(?:^|[，,。\s我们])(?:住在?|我们?在|人[就也还]?在)\s*$|^在$/, after: /^市?(?:这边)?(?:[，,。\s]|$)/ },
  { example: '傍晚回〔上海〕', before: /(?<!想[再要]?)(?:[回返]|回到|赶回|返回)$/, after: /^市?(?!\s*[\d一二两三四五六七八九十]+[天日晚])/ },
  { isLeft: true, example: '〔佛山〕出发', after: /^市?(?:这边)?(?:出发|过来|飞(?![回走机])|走(?=$|[，。,\s]))/ },
  { example: '〔佛山〕人', after: /^市?(?:人(?![气多山])|老家|这边)/ },
  { isLeft: true, example: '〔上海〕→苏州 当日往返', after: /^\s*(?:[→-]+|[到去])[^，。]{2,8}(?:往返|来回)/ },
  { isLeft: true, example: '〔南京〕去海边玩两天', after: /^市?(?:这边|周末)?[去到飞找][^，。]{0,4}(?:[海湖山]边|海岛|看海|雪山|古镇|沙漠|草原|温泉)/ },
  { example: '〔哈尔滨〕退休老两口', after: /^市?的?(?:退休|老两口|土著|打工人|上班族)/ },
  { example: '香港一日，〔深圳〕住', after: /^市?住(?=$|[，。,])/, isVague: true },
  { example: '〔郑州〕东站出来，找个近的', after: /^市?[东西南北]?站?(?:出来|下车)/, isVague: true },
  { example: '〔上海〕自驾', after: /^市?(?:自驾|开车|坐车|坐高铁)/, isVague: true },
  { example: '在〔无锡〕出差', after: /^市?[^，。]{0,2}(?:出差|办事|开[完个]?会|工作|上班|上学|读书|培训|见客户)/, isVague: true },
]

/** Whoever says so doesn't want to stay where he is. */
export const elsewhere = new RegExp(`旁边|附近|周边|邻近|隔壁|周围|就近|近一?点|远一?点|(?<![不别])出[城省](?!的)|(?<!不)想?[逃躲]|透口?气|(?<!离|到)(?:${trains}|开车|自驾|车程)[^，。]{0,6}(?:小时|能到|直达)|小时[^，。]{0,3}(?:内|能到|直达)|不太?远|别太远|没去过|(?:别|其他|其它|[换去找挑]个|另一个)的?[^，。]{0,10}(?:城市|地方|古城|古镇|海边|岛|乐园)|[去换找]个[^，。]{1,5}的(?=[，。]|$)|平替|替代|类似的|(?<![能才可])出去|[找挑选]个|[海湖山]边|看海(?!鸥)|雪山|古镇|沙漠|草原|温泉`)

/** 爸妈来看我，带他们在市里逛. */
export const hosts = /(?:不|别|不想|懒得)出[城市省]|省内|本地|本市|市里|市内|家门口|来[看找]我/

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
