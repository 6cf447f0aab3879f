/*
 * Brings the text of a ticket into one notation, so that the patterns reading it later need to
 * know few ways of writing. Circled figures go first, since NFKC would turn them into plain digits
 * that run into their neighbours; then the signs are simplified and put in capitals, which is why
 * the rules look for capitals. Each rule then works on what the one before it left, so their order
 * counts: lengths of time such as 历时2小时10分 are blanked before 8时30分 becomes 8:30, else a duration
 * could pass for a clock. Rules change the text's length, so positions hold only in the result.
 */
import { simplified } from '../../simplified'
import { readNumber } from '../numbers'
import { weekday } from '../words'
import { isAirport } from './airports'

/** Cities by the letter that stands for them. */
const letters: Record<string, string> = { 京: '北京', 津: '天津', 沪: '上海', 渝: '重庆', 蓉: '成都', 穗: '广州', 深: '深圳', 杭: '杭州', 宁: '南京', 汉: '武汉', 郑: '郑州', 昆: '昆明', 厦: '厦门', 榕: '福州', 港: '香港', 哈: '哈尔滨', 沈: '沈阳', 济: '济南', 邕: '南宁', 筑: '贵阳' }
/**
 * One class of all the keys, which works because each key is a single sign; a key of two would
 * match by either of its halves and find no city. The rule for 京→沪 uses it at both ends and
 * refuses a Chinese sign on the outer sides: 京→沪 becomes 北京→上海, while in 南京→沪 the 京 has 南 before
 * it and the text stays as it is. Whatever matches is a key, so looking up the city can't fail
 * there.
 */
const letter = `[${Object.keys(letters).join('')}]`

/** One way of writing for what people and apps write in many. */
const ways: { example: string, words: RegExp, to: string | ((...match: string[]) => string) }[] = [
  { example: '北 京 西 站  G 6 5 次, letter by letter', words: /(?<!\S)\S(?: \S)+(?!\S)/g, to: letters => letters!.replaceAll(' ', '') },
  { example: 'G 237次', words: /(?<![A-Z\d])([GDCZTKYS]) (?=\d{1,4} ?次)/g, to: '$1' },
  { example: 'DTSTART:20270503T135500, from a calendar', words: /(20\d\d)-?(\d\d)-?(\d\d)T(\d\d):?(\d\d)(?::?\d\d)?/g, to: '$1-$2-$3 $4:$5' },
  { example: '1,050元', words: /(?<=\d),(?=\d{3}(?!\d))/g, to: '' },
  { example: '票价1200 机建50 燃油20', words: /(?<=票价[^\n总共合]{1,30})[ ,、]+(?=(?:税|[机基]建|机场建设|民航发展基金|燃油)[^\d\n]{0,5}\d{2,3}(?!\d))/g, to: '+' },
  { example: '票价1200+税50, which is what he paid', words: /(?<![A-Z\d:.])\d{3,5}(?:\.\d{1,2})?元?(?:\+(?:税|[机基]建|机场建设|燃油|附加|保险|民航发展基金)*费?[: ]?¥?\d{2,3}(?:\.\d{1,2})?元?(?![A-Z\d天日号车:.]))+/gi, to: parts => `${parts!.match(/[\d.]+/g)!.reduce((sum, part) => sum + Number(part), 0)}元` },
  { example: '2026 年 05 月 01 日, from a photo', words: /(?<=\d) +(?=[年月日号车点开]|到(?![达站港 \d]))|(?<=\d *[年月点]) +(?=\d)/g, to: '' },
  { example: '05月0]日, from a photo too', words: /(?<=月\d)[\]|IL]/g, to: '1' },
  { example: '下晝, 聽日, as in Canton', words: /([上下])昼|听日/g, to: (_, half) => half ? `${half}午` : '明日' },
  {
    example: '晚上六点二十, 8点一刻, 1点零5',
    words: /([一二两三四五六七八九十]{1,3}|\d{1,2})点(?:([一三])刻|零?([一二三四五]?十?[一二三四五六七八九十]|(?<=零)\d)分?)/g,
    // Either the quarter or the minute has matched, not both: 8点一刻 gives 1 * 15 and so 8点15,
    // 晚上六点二十 gives 6点20 with 晚上 left before it. Nothing is padded, so 1点零5 becomes 1点5. The hour
    // stays without a zero for a reason: `readWhen` takes 6点 for an hour told in halves of the day
    // and moves it by the 晚上 before it, while 06点 would count as told in full and stay in the
    // morning.
    to: (_, hour, quarter, minute) => `${readNumber(hour!)}点${quarter ? readNumber(quarter) * 15 : readNumber(minute!)}`,
  },
  { example: '历时2小时10分, which is no time of the day', words: /(?:历时|全程|[耗用]时|时长|运行|飞行|行程|DURATION)[:约大概共需时间 ]{0,4}\d{1,2}(?:个?小时|H)半?(?: ?\d{1,2}(?:分钟?|M(?:IN)?))?|\d{1,2}时\d{1,2}分(?<=\d:\d\d[\s\S]*)(?=[\s\S]*\d:\d\d)/g, to: ' ' },
  { example: '早上7.45的飞机, 9.50落地', words: /(?<![\d.¥])([01]?\d|2[0-3])\.([0-5]\d)(?=的?(?:[飞开到落起走发]|高铁|火车|动车|航班))/g, to: '$1:$2' },
  { example: '8时30分', words: /(?<!\d)(\d{1,2})时(\d{2})分/g, to: '$1:$2' },
  { example: '三点整, 三点开', words: /([一二两三四五六七八九十]{1,3})点(?:[整正钟]|(?=[开发飞走从]))/g, to: (_, hour) => `${readNumber(hour!)}点` },
  { example: '京→沪', words: new RegExp(`(?<![\\u4E00-\\u9FFF])(${letter})( ?(?:[-—–→~>]+|[至到飞]) ?)(${letter})(?![\\u4E00-\\u9FFF])`, 'g'), to: (_, from, link, to) => `${letters[from!]}${link}${letters[to!]}` },
  { example: '小李 2027/4/14 09:12, above what he wrote in a chat', words: /^[^\d\n:发到达飞落时期开抵]{1,12} (?:20\d\d[-/年])?\d{1,2}[-/月]\d{1,2}日? \d{1,2}:\d\d(?::\d\d)?$(?=[\s\S]+(?:\d:\d|\d点))/gm, to: ' ' },
  { example: '5月1日 10:00 出票, when it was bought, with the day of the journey behind it', words: /(?<![\d:])(?:20\d\d[-/年])?\d{1,2}[-/月]\d{1,2}日? ?\d{1,2}:\d\d(?::\d\d)? ?(?:出票|下单|支付|付款|购票|预订)(?!成功|的)(?=[\s\S]+\d:\d\d)(?=[\s\S]+\d[-/月]\d)(?<![A-Z]\d{2}.*)/g, to: ' ' },
  { example: '今天 09:12, when a message came, above it or below its last sentence', words: new RegExp(`^(?:[今昨]天|${weekday}) ?(?:[上下]午)? ?\\d{1,2}:\\d\\d(?=\\n[\\s\\S]+(?:\\d月|\\d[-/])\\d[\\s\\S]+\\d:\\d)|(?<=\\d:\\d\\d.*。\\n)(?:[今昨]天|[\\d年月/-]+日?)? ?(?:[上下]午)? ?\\d{1,2}:\\d\\d\\s*(?![\\s\\S])`, 'gm'), to: ' ' },
  { example: 'LIN/MAN MS, whose name is an airport too', words: /[A-Z]+\/[A-Z]+ ?(?:MR|MS|MRS|CHD)(?![A-Z])|(?<=(?:NAME|姓名|旅客|乘机人)[: ]*)[A-Z]+\/[A-Z]+/g, to: ' ' },
  { example: '航班动态：已落地, which tells of no time', words: /已经?(?:落地|降落|到达|抵达|起飞)(?=\s*(?:\n|$))/g, to: ' ' },
  { example: '19:35开球, 8:00开放, when no train sets off', words: /开(?=[放播球门业会抢奖场课饭])/g, to: '开始' },
  { example: '检票口在2楼8A', words: /(?:(?<![A-Z\d])\d{1,2}|[一二三四五六七八九十])[楼层]|(?<![A-Z\d])\d{1,2}号候车[厅室]/g, to: ' ' },
  { example: '杭州东售, where a paper ticket was sold', words: /[\u4E00-\u9FFF]{2,5}售$/gm, to: ' ' },
  { example: '虹桥火车站', words: /(?<=(?![到在去])[\u4E00-\u9FFF])(?:火车|高铁)(?=[东西南北]?站(?!票))/g, to: '' },
  { example: '0900-1225, 海口东0830 三亚0957, 1540起飞1755到达', words: /(?=[0-2]\d{3})(?<![A-Z\d¥.]|(?<![A-Z\d])(?:[A-Z]{2}[ -]|[A-Z]\d |\d[A-Z] |\d{3,} ))(?!20[23]\d[-/ ](?:0\d|1[0-2]))([01]\d|2[0-3])([0-5]\d)([^\dA-Z\n,。;:]{1,12})([01]\d|2[0-3])([0-5]\d)(?! ?\d{3}|[\d元次年])/g, to: '$1:$2$3$4:$5' },
  { example: 'SHA 0730, and not PEK 2027-04-25', words: /(?<![A-Z])([A-Z]{3}) ?(?!20[23]\d[-/.年])([01]\d|2[0-3])([0-5]\d)(?!\d)/g, to: (whole, code, hour, minute) => isAirport(code!) ? `${code} ${hour}:${minute}` : whole! },
  { example: 'CANCTU', words: /(?<![A-Z])([A-Z]{3})([A-Z]{3})(?![A-Z])/g, to: (both, from, to) => isAirport(from!) && isAirport(to!) ? `${from} ${to}` : both! },
  { example: 'DEP 0755', words: /(?<=(?:DEP|ARR|[SE]T[DA]|BDT|TIME)\D{0,8}|(?:[发开]车|出发|起飞|到达|抵达|降落)(?:时间)?[: ]?)([01]\d|2[0-3])([0-5]\d)(?![\d年/.-])/g, to: '$1:$2' },
  { example: '9:20 PM', words: /(?<!\d)(\d{1,2}):(\d\d) ?([AP])M(?![A-Z])/g, to: (_, hour, minute, half) => `${Number(hour) % 12 + (half === 'P' ? 12 : 0)}:${minute}` },
]

/** A ticket's text as the readers of its parts take it. */
export const tidy = (written: string) => ways.reduce((text, { words, to }) => text.replace(words, to as string), simplified(written.replace(/[\u2460-\u2473]/g, ' ').normalize('NFKC')).toUpperCase())
