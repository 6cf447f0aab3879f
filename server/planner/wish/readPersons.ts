import type { People } from '../../services/gazetteer/tables'
import { people } from '../../services/gazetteer/tables'
import { numeral, readNumber } from '../numbers'
import { any } from '../words'

/** Somebody, or so many of a kind, as the text names them. */
export interface Somebody {
  start: number
  end: number
  group: 'me' | People['group']
  /** Each of those who are told apart. */
  who: string[]
  /** How many; nothing where the text doesn't count them. */
  count?: number
  /** The number stands behind the word, where it can speak of all who were named before: 妈妈和姐姐俩. */
  isBehind?: boolean
  /** The text says itself that it speaks of everybody: 我们四个. */
  isAll?: boolean
  /** 他妈 is another one than 我妈. */
  isTheirs?: boolean
}

/** A number behind these tells how many they are: 我们四个, 姐妹仨. */
const leads = '我们 现在 如今 咱们 咱 俺们 我 他们 她们 他 她 一共 总共 共 一行 剩 剩下 就 宿舍 寝室 全家 一家 家 母女 母子 父子 父女 爷孙 祖孙 爷 娘 姐弟 兄妹 婆媳 夫妻 哥 姐 闺蜜 人数 几个人 几口人 几位 people party\\sof family\\sof'
/** How words for people end, also those that no list has: 三个大老爷们, 四个单身狗. */
const endings = '(?:[们汉狗友生员妹姐哥弟叔伯婶婆娘党族师迷女男货徒兵练佬仔畜姆长]|[汉妹小胖瘦嫂婶伙疯骗呆]子)'
/** They hold a word for people and speak of something else. */
const strangers = '甲方爸爸 金主爸爸 当地人 本地人 别人 外人 路人 双人床 双人房 双人间 单人床 单人房 单人间 前男友 前女友 前任 前夫 前妻 朋友圈 妈祖 妈阁 妈呀 妈耶 他妈的 人均 人生 人文 人民 人气 人少 人多 人山人海 人挤人 人类 人员 学生党 学生证 学生票 师傅 外婆家 奶奶庙 周年庆 全是情侣 情侣太多 都是情侣 情侣酒店 海口 户口 路口 口味 口水 胃口 门口 进口 出口 人口 一口气 女人街 喀纳斯 老大远'
const twos = '母女 母子 父子 父女 爷孙 祖孙 婆媳 姐弟 兄妹 双人'

const known = new Map(people.flatMap(({ group, who, words }) => words.split(' ').map(word => [word, { group, who: who ? who.split(' ') : [] }])))

/** A letter alone is somebody where nothing else leads into it: 我妈, and not 大妈. */
const alone = '(?<=^|[我俺咱他她你老，,、。：:；;！\\s和跟与带陪加给帮让叫请])'
function wordFor(name: string): string {
  if (/^[a-z-]+$/.test(name))
    return `(?<![a-z])${name}(?![a-z])`
  // 两口子 are a pair, and not two of something.
  if (name === '口')
    return '口(?!子)'
  return /^[妈爸爹娘哥姐弟妹姨姑舅叔]$/.test(name) ? alone + name : name
}

const names = [...known.keys()].sort((a, b) => b.length - a.length)
const surname = '[老小阿][张王李赵刘陈杨黄周吴徐孙马朱胡林郭何高罗](?![路街山])'
const word = `(?:${names.map(wordFor).join('|')}|${surname})`

/** 四个 speaks of people, and not of hours or places, where nothing else is counted: 我们四个去, and not 就四个下午. */
const closes = '(?:[个位名枚口]?人(?![均生文民气少多])|[个位名枚口](?=$|[^\\u4E00-\\u9FA5]|[去来想要打在都也就带陪和跟加一出自玩到过住约搞飞坐开拼]|[大小老][孩人]))'
const measure = '(?:个|位|名|只|枚|对|条|来?号(?=人)|多)'
/** What may stand between a number and its people: 三个大学室友, 俩皮孩子, 2 of us, 五老太太. */
const between = `(?:(?<measure>${measure})[^，。,、\\d个和带月]{0,4}?|of\\s|(?<=[俩仨])[^，。,、\\d个和带去]{0,2}?|[大小老]??)`

/** The ways to name people, the first that fits at a place of the text holds. */
const ways: { example: string, words: string }[] = [
  { example: '朋友圈', words: any(strangers) },
  { example: '两大一小 / 两男两女', words: `(?<grown>${numeral})个?(?:大人?|男生?)[，、\\s]?(?<small>${numeral})个?(?:小(?:孩子?|朋友)?|女生?)(?:[，、\\s]?(?<old>${numeral})个?老人?)?` },
  { example: '我们俩', words: `${any(leads)}\\s*(?<both>[俩仨])(?!孩子|娃|儿子|闺女|女儿)` },
  { example: '人数：4 / family of 4', words: `(?:(?:(?<![\\u4E00-\\u9FA5\\d])人数?|人数|of|people|family(?=\\s*[(（]))\\s*[:：(（]?\\s*(?<told>\\d+)|人[数员]?\\s*[:：]\\s*(?<words>${numeral})(?=[位名个人]|$|[\\s，。；;]))(?![大小老])` },
  { example: '姐妹三个 / 加我五个', words: `${any(`${leads} 加我 连我 算上我`)}(?<led>${numeral})(?:${closes}|[个位名口](?=[人女男大老]))` },
  { example: '她三个姐妹 / 老乡两个', words: `(?:(?<whose>[我俺咱他她]们?|my|his|her)的?\\s*)?(?:(?<![第周月\\d.])(?<count>${numeral})\\s*${between}(?<counted>${word})|(?<word>${word})们?(?:\\s*(?:(?<behind>${numeral})${closes}|(?<few>[俩仨])人?))?)` },
  { example: '三个臭皮匠去成都 / 三个大老爷们', words: `(?<![第周月\\d.])(?<some>${numeral})(?:[个位名只枚](?!月|小时|星期|周末|[早晚上下])|(?<=[俩仨]))(?:[^，。,、\\d\\s个和带]{1,6}?(?=[去想]|自驾|出发|开车|结伴)|[^，。,、（）()：:\\d\\s个和带]{0,6}?${endings}(?=$|[^\\u4E00-\\u9FA5]|[来要在跟自开坐飞约凑组]))` },
  { example: '跟一个网上认识的妹子', words: `(?<=[跟和陪带约加][着了上]?)(?:一?[个位名])?(?<partner>(?:(?!${any(names.filter(name => name.length > 1).join(' '))})[^，。,、\\d\\s和我你他她它咱]){0,7}?${endings})(?=$|[^\\u4E00-\\u9FA5]|[去来要在自开坐飞])` },
  { example: '母女 / 双人行', words: `(?<two>${any(twos)})` },
  { example: '我', words: '(?<me>我|俺|本人|单亲[妈爸]{1,2}|宝[妈爸]|奶爸|(?<![a-z])(?:me|i)(?![a-z]))' },
]
const scanner = new RegExp(ways.map(({ words }) => words).join('|'), 'gi')

/** Everybody whom the text speaks of, in its order. */
export function readPersons(text: string): Somebody[] {
  return [...text.matchAll(scanner)].flatMap((match): Somebody[] => {
    const { grown, small, old, both, words = both, told = words, led = told, some = led, two, partner, whose, count, measure, counted, word = counted, behind, few = behind, me } = match.groups!
    const place = { start: match.index, end: match.index + match[0].length }
    const all = grown ? readNumber(grown) + readNumber(small!) + readNumber(old ?? '0') : two ? 2 : readNumber(some ?? '')
    if (all)
      return [{ ...place, group: 'party', who: [], count: all, isAll: true, isTheirs: /^[他她]/.test(match[0]) }]
    if (partner)
      return [{ ...place, group: 'friends', who: [], count: 1 }]
    if (me)
      return [{ ...place, group: 'me', who: [] }]
    if (!word)
      return []
    const { group, who } = known.get(word.toLowerCase()) ?? { group: 'friends' as const, who: [] }
    // 带两个初中生: the children who are spoken of later.
    const isLed = /[带陪领][着了上]?$/.test(text.slice(0, match.index)) && /[小初中高]学?中?生$/.test(word)
    const isPair = measure === '对'
    // 三周年 is no number of people, but 五个老头子 are five.
    const number = group === 'mate' && !measure && !few ? 0 : readNumber(count ?? few ?? '') * (isPair ? 2 : 1)
    // 两个妈妈两个娃: of such a number nobody is the one who writes.
    if (group === 'elder' && who.length === 1 && count && number > 1)
      return [{ ...place, group: 'adults', who: [], count: number }]
    const isTheirs = /^(?:[他她]|his|her)/i.test(whose ?? '')
    return [{ ...place, group: isLed ? 'children' : group, who: isTheirs ? who.map(one => `他${one}`) : who, count: number || undefined, isBehind: !!few, isTheirs }]
  })
}
