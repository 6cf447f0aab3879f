import { numeral, readNumber } from './numbers'

/** Who travels. */
export interface Company {
  people: number
  /** The text tells how many. */
  isTold: boolean
  children: boolean
  /** Somebody too small for long ways. */
  small: boolean
  elders: boolean
}

const MOST = 500
const hasChildren = /亲子|遛娃|孩子|小孩|宝宝|儿童|小朋友|小学生|儿子|女儿|闺女|外孙|孙子|孙女|侄|外甥|双胞胎|(?<!丝娃?)娃|一家三口|一家四口|[一二两三]小/
const hasSmall = /宝宝|婴儿|推车|周岁|(?<!十)[一二两三1-5]岁/
const hasElders = /parents|父母|爸妈|老人|长辈|爷爷|奶奶|外婆|外公|姥姥|姥爷|老爸|老妈|我妈|我爸|[俺咱老我][娘爹]|妈妈|爸爸|公婆|岳父|岳母|公公|婆婆/

export function readCompany(text: string): Company {
  const people = readPeople(text)
  return {
    people: Math.min(Math.max(Math.round(people ?? 1), 1), MOST),
    isTold: people !== undefined,
    children: hasChildren.test(text),
    small: hasSmall.test(text),
    elders: hasElders.test(text),
  }
}

const read = (number = '') => readNumber(number)

const heads = `(${numeral})个(?:老人|大人|成人|小?孩子?|娃|宝宝)`

/** How many they are, said in a number; the first that fits holds. */
const totals: { example: string, words: RegExp, read: (match: RegExpMatchArray) => number }[] = [
  { example: '两大一小 / 四个大人三个孩子', words: new RegExp(`(${numeral})个?[大男](?:人|生)?[，、和加\\s]?(${numeral})个?(?:[小女]|孩子|娃|宝宝)`), read: ([, some, others]) => read(some) + read(others) },
  { example: '人数：4 / 几个人：4', words: new RegExp(`(?:人数|几个?人|几位|people)[】\\]]?\\s*[:：]?\\s*(${numeral})|(${numeral})口人`), read: ([, people, heads]) => read(people ?? heads) },
  { example: '一家四口', words: new RegExp(`[一全]家(${numeral})口`), read: ([, people]) => read(people) },
  { example: '和三个朋友', words: new RegExp(`(?:[和跟同与]|约了?|带着?)(?:我的?)?(${numeral})个?[^，。,\\d个]{0,3}?(?:朋友|闺蜜|同学|室友|同事|兄弟|姐妹|哥们|学生|员工|客户|队员)`), read: ([, others]) => read(others) + 1 },
  { example: '一家子（2+1）', words: /[（(](\d)\s*\+\s*(\d)[）)]/, read: ([, some, others]) => read(some) + read(others) },
  { example: '两个老人两个孩子两个大人', words: new RegExp(`${heads}[，、和\\s]*${heads}(?:[，、和\\s]*${heads})?`), read: ([, ...groups]) => groups.reduce((sum, group) => sum + (group ? read(group) : 0), 0) },
  { example: '一个人带两个娃', words: new RegExp(`(${numeral})个(?:人|大人)?带着?(${numeral})个?(?:小?孩子?|娃|宝宝|老人)`), read: ([, some, others]) => read(some) + read(others) },
  { example: '小土豆四枚', words: new RegExp(`(${numeral})枚`), read: ([, people]) => read(people) },
  { example: '给我妈和她三个姐妹，四个人', words: new RegExp(`(${numeral})个人(?![均生文民气少多])`), read: ([, people]) => read(people) },
  { example: '爸妈他俩自己去', words: /[他她它]们?[俩两](?:个?人|口子|个)?(?=自己|单独|[去想玩出])/, read: () => 2 },
  { example: '退休老两口', words: /退休的?老?(?:两口|夫妻|夫妇)/, read: () => 2 },
  { example: '我们仨', words: /(?:我们|咱们?|[爷娘哥姐]|母[子女]|父[子女]|姐妹|兄弟|闺蜜)(仨|[三四五六七八九十]个?(?![天日晚点月]))/, read: ([, people]) => read(people!.replace('个', '')) },
  { example: '四个女生 / 20人 / 3 people', words: new RegExp(`(${numeral})\\s*(?:(?:个|位)[^，。,\\d个]{0,3}?|\\s*)[老好]?(?:人(?![均生文民气少多])|大人|[小初高]中?学?生|[男女](?![朋友生])|大?女生|大?男生|姑娘|姐妹|同学|大?学生|朋友|闺蜜|兄弟|室友|同事|亲戚|客户|老人|吃货|胖子|懒[人虫]|社畜|打工人|大[妈爷叔]|阿姨|people|persons|of us|ppl|pax|adults|friends)`, 'i'), read: ([, people]) => read(people) },
  { example: '独自', words: /一个人|独自|自己去|单人|solo|alone/i, read: () => 1 },
]

/** Who comes along, each with the number of heads; a word counts once, in the first row that knows it. All words of a row can mean the same one. */
const members: { example: string, words: RegExp, heads?: number, isOne?: boolean }[] = [
  { example: '爸妈', words: /爸妈|父母|公婆|岳父岳?母|爷爷奶奶|外公外婆|姥姥姥爷|姥爷姥姥|二老|老两口|爸爸妈妈|妈妈爸爸/g, heads: 2 },
  { example: '双胞胎', words: /双胞胎|俩娃|[两俩]个?(?:孩子|小孩|宝宝|儿子|女儿|闺女|小朋友|娃)|一儿一女|大宝[和、]?[二小]宝/g, heads: 2 },
  { example: '三个孩子', words: /三个?(?:孩子|小孩|宝宝|小朋友|娃)/g, heads: 3 },
  { example: '爷爷', words: /爷爷|奶奶|外婆|外公|姥姥|姥爷|婆婆|公公|岳母|岳父|丈母娘/g },
  { example: '我妈', words: /[我俺咱老][妈爸娘爹]|岁的?[爸妈]|妈妈|爸爸|我[姐哥弟妹]|[表堂][姐哥弟妹]/g },
  { example: '老公', words: /老公|老婆|媳妇|爱人|太太|对象|男朋?友|女朋?友|男票|女票|未婚夫|未婚妻|boyfriend|girlfriend|husband|wife|couple|情侣(?!去|的?地方|太多|都)|夫妻|夫妇|两口子|蜜月|领了?证|(?<![〕友事学])结婚|求婚|表白|约会|周年|纪念日|(?<![a-z])[bg]f(?![a-z])|[我咱]们?俩|[爷娘哥姐]俩|(?:母[子女]|父[子女]|姐妹|兄弟|闺蜜)俩|俩人|[他她](?:爸|妈)(?!妈|爸)|二人世界/gi, isOne: true },
  { example: '女儿', words: /儿子|女儿|闺女|孙子|孙女|外孙|侄子|侄女|外甥/g },
  { example: '闺蜜', words: /闺蜜|室友|同桌|发小|[和跟带陪同与约][我着了]?[^，。,]{0,4}(?:朋友|同学|同事|兄弟|哥们|姐妹|[姐妹哥弟]{1,2}|老师|长辈|老人)/g },
]
/** 给爸妈安排一趟: whoever asks stays at home. */
const sends = /(?:[给帮为替送让](?:我|咱)?|^|规划一?下)(?:爸妈|父母|二老|爷爷奶奶|外公外婆|公婆|岳父岳母)(?:俩|两个)?(?:[的排做报去]|安排|规划|自己|出去|[^，。]{0,6}之旅)(?!.*(?:陪|一起|带|我们|和我|跟我|一家))/s

/** Children of whom nothing more is said are those that were named. */
const someChild = /亲子|遛娃|孩子|小孩|宝宝|小朋友|(?<!丝娃?)娃/

/** 一人两天 is how they share the days. */
const inTurn = new RegExp(`一人(?=${numeral}天)`, 'g')

function readPeople(given: string): number | undefined {
  const text = given.replace(inTurn, '各')
  for (const { words, read } of totals) {
    const match = text.match(words)
    const people = match && read(match)
    if (people)
      return people
  }
  // 爸妈金婚，二老都七十五: the same two.
  const named = text.replace(/(?<=(?:爸妈|父母|公婆|爷爷奶奶).*)(?:二老|老两口|[我老]?[妈爸](?![妈爸])|妈妈|爸爸)/gs, ' ')
  // 我妈想去长沙，母女俩: so are these.
  let left = /[母父][子女]俩/.test(named) ? named.replace(/[我老]?[妈爸]+|儿子|女儿|闺女/g, ' ') : named
  let heads = 0
  for (const { words, heads: each = 1, isOne } of members) {
    const { size } = new Set(left.match(words))
    heads += (isOne ? Math.min(size, 1) : size) * each
    left = left.replace(words, '〕')
  }
  if (!/儿子|女儿|闺女|[两俩三]个?娃|双胞胎/.test(text) && someChild.test(left))
    heads += Math.max(text.match(/[\d一二三四五六七八九十]岁/g)?.length ?? 1, 1)
  if (heads)
    return heads + (sends.test(text) ? 0 : 1)
  // 我不吃辣，他无辣不欢
  return /一家人|全家|家庭|三代/.test(text) ? 3 : /我/.test(text) && /(?<![其吉])[他她](?!们)/.test(text) ? 2 : undefined
}
