import { any } from '../words'
import { numeral, readNumber } from './numbers'
import { known } from './persons'

/** How long people stay, in the ways to say it; where two overlap, the first holds. */
const units: { example: string, words: string, read: (match: RegExpMatchArray) => number }[] = [
  { example: '转机就一晚', words: '(?:转机|中转|经停|过境|换乘|[转换]车|转飞机)[^，。\\d]{0,4}一[晚夜]', read: () => 1 },
  { example: '前后各留一天', words: `前后各[^，。]{0,2}(${numeral})天`, read: ([, days]) => readNumber(days!) * 2 + 1 },
  { example: '初二到初六', words: `初(${numeral})[^，。]{0,3}[-~～到至去]\\s*初(${numeral})`, read: ([, first, last]) => readNumber(last!) - readNumber(first!) + 1 },
  { example: '天数：3', words: `(?:[天日]数|几天|(?<=^|[，。；\\s])天(?=[:：])|(?<!\\d\\s*)days)[】\\]]?\\s*[:：]?\\s*(${numeral})(?!\\s*[号月.])`, read: ([, days]) => readNumber(days!) },
  { example: '请假两天，加上周末', words: `请[假了到]*(${numeral})天[^。]{0,6}周末`, read: ([, days]) => readNumber(days!) + 2 },
  { example: '周末再多请一天', words: `(?:周末|双休)[^，。]{0,4}[请加]了?(${numeral})天(?!班)`, read: ([, days]) => readNumber(days!) + 2 },
  { example: '三天砍掉一天', words: `(${numeral})天[^，。]{0,3}(?:砍|减|少|缩)[掉去了]?(${numeral})天`, read: ([, days, less]) => readNumber(days!) - readNumber(less!) },
  { example: '三天玩一天躺, the sum of them', words: `(${numeral})天[玩躺逛吃睡歇爬看泡走拍晒]{1,2}[，、\\s]?(${numeral})天[玩躺逛吃睡歇爬看泡走拍晒]`, read: ([, one, other]) => readNumber(one!) + readNumber(other!) },
  { example: '原计划三天，老婆说不够，加一天', words: `(${numeral})天[^。\\d天]{0,10}[加多][了上]?(${numeral})天(?![都也])`, read: ([, days, more]) => readNumber(days!) + readNumber(more!) },
  { example: '岛上住一晚，市区住一晚', words: `住(${numeral})[晚夜][，、\\s][^，。\\d]{1,8}住(${numeral})[晚夜]`, read: ([, one, other]) => readNumber(one!) + readNumber(other!) + 1 },
  { example: '逛三个晚上', words: `(?<=[逛玩有空][^，。\\d]{0,2})(${numeral})个?晚上`, read: ([, nights]) => readNumber(nights!) },
  { example: '三个晚上', words: '([两俩二三仨四五六七八九2-9])个?晚上', read: ([, nights]) => readNumber(nights!) + 1 },
  { example: '三四天, the longer one', words: '[一二两三四五六七八]([二三四五六七八九])[天日]', read: ([, days]) => readNumber(days!) },
  { example: '两到三天', words: `${numeral}\\s*[-~～到至、或]\\s*(${numeral})\\s*天`, read: ([, days]) => readNumber(days!) },
  { example: '两天半', words: `(${numeral})\\s*个?天半`, read: ([, days]) => readNumber(days!) + 1 },
  { example: '五天四晚', words: `(${numeral})\\s*(?:(?:个?[整白]?|来|多|把)天|日游|日(?![期出落前后]))(?:\\s*(?:${numeral}|过)[晚夜])?`, read: ([, days]) => readNumber(days!) },
  { example: '三晚 / 三晚四天', words: `(${numeral})\\s*个?(?:晚(?!上)|夜)(?!\\s*${numeral}天)`, read: ([, nights]) => readNumber(nights!) + 1 },
  { example: '半个月', words: '半个?月', read: () => 15 },
  { example: '一周', words: `(${numeral}|\\ban?)\\s*(?:个?星期|weeks?\\b|周(?![一二三四五六日末边岁]|年(?!假))|个?礼拜)`, read: ([, weeks]) => (readNumber(weeks!) || 1) * 7 },
  { example: '一个月', words: `(${numeral})个月(?!身孕|大|前|后|的)`, read: ([, months]) => readNumber(months!) * 30 },
  { example: '48小时', words: '(24|48|72|96)\\s*个?(?:小时|h(?![a-z]))', read: ([, hours]) => Number(hours) / 24 },
  { example: '4 days / 2 chill days / 3D2N', words: '(\\d{1,3})\\s*-?(?:[a-z]+ )?d(?:ays?)?(?:\\s*\\d\\s*n(?:ights?)?)?(?![a-z])', read: ([, days]) => Number(days) },
  { example: '4 nights', words: '(\\d{1,2})\\s*-?n(?:ights?)?(?![a-z])(?!\\s*\\d+\\s*d)', read: ([, nights]) => Number(nights) + 1 },
]

/** Such a length is not the trip's, even if the text names no other. */
const NEVER = -100

/** What these want is told, and then perhaps overruled. */
const others = any(`${[...known.keys()].filter(name => /[\u4E00-\u9FA5]/.test(name)).join(' ')} 他 她 别人 人家 大家 攻略 网上 旅行社 公司`)

/** What is said beside a length tells whether it is that of the trip. */
const signs: { example: string, weight: number, before?: RegExp, after?: RegExp }[] = [
  { example: '前两天不爬坡，一共〔6天〕', weight: 3, before: /(?:[一总]共|加起来|连头带尾|来回|数[:：\s】\]]*|[最后终]{2}|定了?|就|还是)[待玩住留]?$/ },
  { example: '说好了三天，公司只批〔两天〕', weight: 3, before: /(?:只[有能请批剩肯给玩到够]*|批|实际[能有玩剩是]*|有没有|[缩改变压砍减][成到为]?)[了到]?$/ },
  { example: '只有一周假，所以玩〔六天〕', weight: 2, before: /(?:所以|打算|准备|想)[^，。]{0,2}$/ },
  { example: '〔五天〕太长了，〔三天〕吧', weight: 2, after: new RegExp(`^游?${any('吧 好了 就够 就行 就好 就成 得了 足够 足矣 正好 刚好 顶天 封顶 最多')}`) },
  { example: '五天？不，〔四天〕', weight: 2, before: /(?:^|[…，,。.！!？?\s])(?:不是?|no|[哦啊嗯]|[行对好成得中]了?吧?|那就|干脆|算了)[…，,。.！!\s]*$/i },
  { example: '女儿说〔七天〕，太长', weight: -4, after: new RegExp(`^(?:[^，。]{0,4}|[，,\\s]*(?:我?[觉嫌]得?|[这那也可有点实在]+)?)${any('不答应 不同意 不批 不肯 有点赶 太紧 不够 不行 太长 太久 太多 太短 太少 太赶 嫌多 嫌少 嫌长 嫌短 长了 短了 多了 少了 没玩够 哪够 哪行 不可能 想得美 做梦 [？?]')}`) },
  { example: '别人都〔三天〕，我要五天', weight: -1, before: new RegExp(`(?:^|[，,。；\\s])(?:我的?)?${others}[^，。]{0,6}(?:说|要|想|嚷|报|劝|建议|推荐|都|觉得)[^，。]{0,5}$`) },
  { example: '留〔一天〕泡在迪士尼', weight: -3, before: /(?:[前头后再]|其中|中间|剩下?|留出?|抽出?|拿出|空出?|匀出?|另外|外加)[面个那加留玩待]{0,2}$/ },
  { example: '最后〔一天〕 / 提前〔两天〕', weight: NEVER, before: /(?:最后|[末第每隔]|提前[^，。,]{0,3})$/ },
  { example: '〔一天〕两个景点', weight: -3, after: /^[^，。\d天]{0,4}[一二两三\d]+个/ },
  { example: '〔五天〕年假, 路上去掉一天', weight: -2, after: /^的?[年长]?假|^在(?:路上|家)/ },
  { example: '放〔五天〕假', weight: -2, before: /(?:[寒暑年婚产]假|假期|放假?|路上[^，。]{0,3}|去掉)$/ },
  { example: '签证要等〔10天〕', weight: -2, before: /等[^，。\d]{0,2}$/ },
  { example: '订了〔四天〕的酒店，退了〔一晚〕', weight: -3, before: /(?:[退多少占花订]了?|多出|耽误)$/ },
  { example: '去年在成都玩了〔七天〕', weight: NEVER, before: /(?:[待住呆玩逛躺转歇晒睡累等坐]了|[去来玩]过|没睡|没)[^，。\s]{0,2}$/ },
  { example: '上回去西安〔五天〕没玩够，这回再去四天', weight: NEVER, before: /(?:去年|前年|上次|上回|上个?月|那次|以前|之前(?!的)|小时候)(?:(?!这[次回趟]|今年|现在)[^，。！？…\n])*$/ },
  { example: '〔三天〕后开学', weight: NEVER, after: /^(?:[以之]?[后前内]|没)/ },
]

const patterns = units.map(unit => ({ ...unit, pattern: new RegExp(unit.words, 'gi') }))

interface Length { start: number, end: number, days: number }

function lengthsIn(text: string): Length[] {
  const found: Length[] = []
  for (const { pattern, read } of patterns) {
    for (const match of text.matchAll(pattern)) {
      const [start, end] = [match.index, match.index + match[0].length]
      const days = Math.round(read(match))
      if (days >= 1 && found.every(other => end <= other.start || start >= other.end))
        found.push({ start, end, days })
    }
  }
  return found
}

/** Who says a length again has settled on it: 五天…我妈说七天…行，七天. */
const AGAIN = 2

/** How long the trip is to be, of all the lengths that the text names. */
export function readLength(text: string): number | undefined {
  const lengths = lengthsIn(text)
  const weighed = lengths.map((length) => {
    const [before, after] = [text.slice(0, length.start), text.slice(length.end)]
    const told = signs.filter(sign => (sign.before?.test(before) ?? true) && (sign.after?.test(after) ?? true))
    return { ...length, weight: told.reduce((sum, { weight }) => sum + weight, 0) + (lengths.some(({ start, days }) => start < length.start && days === length.days) ? AGAIN : 0) }
  })
  return weighed.filter(({ weight }) => weight > NEVER / 2).sort((a, b) => b.weight - a.weight)[0]?.days
}
