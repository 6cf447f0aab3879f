/**
 * What people say of places that they don't go to. Each way to say it comes with an example, in which the place is 〔marked〕;
 * `before` is looked for in the sentence up to the place, `after` in what follows it.
 */
interface Saying { example: string, before?: RegExp, after?: RegExp }

/** A few words between, all in one breath. */
const near = '[^，。,；;：:！!？?）)]{0,6}'
const failed = '没(?:有|能)?(?:舍得(?:买票|进|去)|停(?:下|车)?|预[约订][上到着]|去成?|进去?|爬|逛|上去|[坐玩]成?|看成|赶上|排上|时间去?|来得及|[抢约订买]到?[上着]?票?)'
const missed = `${failed}(?![的过想])`
const refused = '(?:[别甭]|不[想要用必会打]算?|没必要|不值得|不推荐|不建议)(?:特[意地]|专门|再|跑)?(?:[去进爬逛上](?!晚|太晚|早)|安排)'
const later = '下次|下回|改天|以后再|有机会再|有空再'

/** Told of a trip, or wished for one. */
export const unvisited: Saying[] = [
  { example: '❌〔春熙路〕就是商场', before: /(?:[❌❎✖✗⛔]|🚫|👎|🙅)[^，。,；;！!]{0,4}$/ },
  { example: '避雷：四方街、〔拉市海〕', before: /(?:避雷|避坑|踩雷|拔草|劝退|不推荐|不建议|别去|没去|不去|放弃|跳过|下次再?去?)[^，。,；;：:]{0,4}[：:][^。；;！!]*$/ },
  { example: '不推荐〔五店市〕', before: /(?:不推荐|不建议|劝退|踩雷|避雷|不值得)[^，。,；;：:！!？?]{0,3}$/ },
  { example: '没去〔华清宫〕', before: new RegExp(`${missed}${near}$`) },
  { example: '别在〔解放碑〕吃火锅', before: /(?:别|不要)在$/ },
  { example: '千万别去〔拉市海〕', before: new RegExp(`${refused}${near}$`) },
  { example: '不去〔故宫〕', before: /(?<![不得])不[去要逛爬进](?!错过|忘)[^，。,；;：:！!？?]{0,4}$/ },
  { example: '跳过〔宋城〕', before: /(?:(?<![别要])跳过|放弃了?|避开|绕开|删掉|去掉|(?<![别要容能想可])错过了?)[^，。,；;：:！!？?]{0,3}$/ },
  { example: '下次再去〔龙脊梯田〕', before: new RegExp(`(?:${later})${near}$`) },
  { example: '本来想去〔大梅沙〕，台风封了', before: /(?:本来|原本|原来|本打算|差点|原计划)[^。；;！!]{0,4}(?:[想要去逛爬上]|打算|准备|计划|安排)[^。；;！!]{0,8}$/ },
  { example: '比〔丽江古城〕舒服', before: /(?<![对性占])(?:比起?|不如|不输|堪比|媲美|好过|胜过|好像|仿佛|像是?|类似|平替|强过)(?:[去逛在]|隔壁|旁边|那个|十年前的|以前的|小时候的)?$/ },
  { example: '跟〔束河〕差不多', after: /^(?:那边|那种)?(?:差不多|没法比|似的|的平替|比起来|比差|一个样|的感觉)/ },

  { example: '〔恒山〕没爬', after: new RegExp(`^[^，。,；;：:！!？?\\s]{0,6} ?${missed}`) },
  { example: '〔三塔〕门票75有点贵没进', after: /^[^，。,；;：:！!？?）)]{0,14}没(?:有|能)?(?:进去?|上去|去成?|爬)[^\u4E00-\u9FA5]*(?:$|[，。,；;！!])/ },
  { example: '〔泸沽湖〕来回坐车10小时劝退', after: /^[^，。,；;：:！!？?]{0,14}(?:劝退|不必(?!担心|排|带)|[去爬进上]不了|上不去|(?:来不及|赶不[及上])(?![逛看走]完|[细吃拍买])|再说|免了|就不用了|跳过)/ },
  { example: '〔博物馆〕排队太夸张，转头去了孔学堂', after: /^[^，。,；;：:！!？?]{0,14}，(?:转头|掉头|转战|只好去|改[去成到]|换成|换去)/ },
  { example: '〔雅丹〕太远，只好去近的', after: /^(?:实在|有点)?太[远贵][了啦]?(?:$|，(?![但可却值]|不过|还是去))/ },
  { example: '〔陕博〕（抢不到票）', after: /^[^，。,；;：:！!？?]{0,4}(?:[约抢订买]不[到上了]|没票)/ },
  { example: '〔西开教堂〕旁边吃炸糕', after: /^(?:旁边?|附近|对面|隔壁|楼下|后面|边上)[^，。,；;：:！!？?]{0,3}(?:[吃喝买住停]|酒店|民宿|有家)/ },
  { example: '〔古窑〕就不去了', after: /^[^，。,；;：:！!？?]{0,6}(?:不[去爬进逛](?!不行|可惜|后悔|白)|不[去进爬逛上]了|不停留|不打算去|不考虑|不安排|除外|不算)/ },
  { example: '〔拉市海〕骑马千万不要去', after: new RegExp(`^${near}${refused}`) },
  { example: '〔龙脊梯田〕留到下回', after: new RegExp(`^${near}(?:留[到给着]|等|放)?(?:${later})`) },
  { example: '〔玻璃桥〕不推荐', after: /^[^，。,；;：:！!？?]{0,4}(?:不推荐|不建议)(?!周末|节假|[早晚自])|^[^，。,；;：:！!？?]{0,4}(?:别来|慎去|踩雷|避雷|劝退|快跑|智商税)/ },
  { example: '〔断桥〕太挤绕开了', after: /^[^，。,；;：:！!？?]{0,5}(?:绕开|绕道|避开|躲开)/ },
  { example: '〔东方明珠〕在对岸看看就行', after: /^(?:就?在?对岸|远远地?[看望]|远看|只?能?看个背影)/ },
  { example: '登〔钟楼〕旁边的天台', after: /^的?(?:旁边?|附近|对面|隔壁|楼下|后面|边上)的/ },
  { example: '〔欢乐谷〕等娃大点再去', after: /^等[^，。,；;：:！!？?]{1,8}再[去来]/ },
  { example: '从〔深圳湾〕过关', after: /^(?:口岸)?(?:过关|过境|出关|转车|换乘|中转)/ },
  { example: '〔平安金融中心〕的票退了', after: /^(?!（?[每逢]?(?:周|星期))[^，。,；;：:！!？?]{0,4}(?:票?退了|取消了?|放弃了?|跳过|算了|省了|pass|略过|删了|划掉|封了|封闭|停[运航开]|停业|不开门?(?!心)|没开(?:门|放)?|关门了|(?:正好|刚好|赶上|碰上|遇上)闭馆|闭馆了|在(?:维修|装修|修缮)|维修中)/i },
  { example: '〔北陵〕太远，省了', after: new RegExp(`^[^，。,；;：:！!？?]{0,12}，(?:所以|就|只好|干脆|果断|直接|最后|于是|我们?|咱们?|娃|孩子|爸妈|老人|大家|实在|那就|路过)*(?:省了|跳过|放弃|算了|pass|不去|别去|${failed}|(?:${later})[再去来说]*)[了吧啦]*(?![\\u4E00-\\u9FA5])`, 'i') },
]

/** In a story, what one looks at from another place isn't visited. */
export const glimpsed: Saying[] = [
  { example: '〔外滩〕看〔东方明珠〕', before: /〕[^，。,；;：:！!？?]{0,3}(?:远眺|眺望|俯瞰|遥望|远望|能看到|看得到|看得见|拍|看)$/ },
]

/** Whoever has been there wants something new; in a trip that is told, the same words speak of a visit. */
export const seen: Saying[] = [
  { example: '〔兵马俑〕看过了', after: /^[^，。,；;：:！!？?\n]{0,4}(?:[去玩看逛爬到]过|打过卡|去腻|看腻)/ },
  { example: '去过〔鼓浪屿〕', before: /(?:[去玩看逛爬到]过|除了|除开)[^，。,；;：:！!？?\n]{0,3}$/ },
  { example: '〔武大〕约不到', after: /^[^，。,；;：:！!？?\n]{0,4}(?:[约订抢买进]不[到上了]|没票|就不[用要必]?了?|不用[去排安]|不要[去排安]?)/ },
]

/** Another place is taken in this one's stead. */
const turnsAway = /^，(?:转头|掉头|转战|只好去|改[去成到]|换成|换去)/
/** The plan was changed on the way: what comes next is where they went. */
const turns = /改去|改成|换成|改到|而是|结果去|最后去|还是去|转战|直接去/
/** 瓷房子外面看看，没进去: he has been there. */
const outside = /^[^，。,；;]{0,4}(?:只看|外面|门口|外观|门外|外头|外围)(?!.*(?:转头|掉头|改[去成到]|换成))/
const ends = /[。；;！!？?\n→➡⇒]/

export interface Place { start: number, end: number }

/** Names that follow each other are spoken of together. */
const link = /^(?:[\s、和与跟及或/+＋&]|还有|以及|or)*$/i
const together = /^(?:这?[两几三]个|[全也]?都|全部?)/

/** Those of the places that nobody goes to. */
export function refusedIn<P extends Place>(text: string, places: readonly P[], sayings: readonly Saying[]): Set<P> {
  const refused = new Set<P>()
  const chains: P[][] = []
  for (const place of places) {
    const last = chains.at(-1)
    if (last && link.test(text.slice(last.at(-1)!.end, place.start)))
      last.push(place)
    else
      chains.push([place])
  }
  for (const [i, chain] of chains.entries()) {
    const before = sentenceBefore(text, chains[i - 1]?.at(-1)?.end ?? 0, chain[0]!.start)
    const after = breathAfter(text, chain.at(-1)!.end, chains[i + 1]?.[0]?.start)
    if (sayings.some(saying => saying.before?.test(before)))
      chain.forEach(place => refused.add(place))
    else if (!outside.test(after) && sayings.some(saying => saying.after?.test(after.replace(together, ''))))
      (together.test(after) ? chain : chain.slice(-1)).forEach(place => refused.add(place))
  }
  return refused
}

/** What stands before a place in its sentence; 〕 is the end of another one. */
function sentenceBefore(text: string, last: number, start: number): string {
  const whole = text.slice(0, last).split(ends).at(-1)! + (last ? '〕' : '') + text.slice(last, start)
  const sentence = whole.split(ends).at(-1)!
  const turn = [...sentence.matchAll(new RegExp(turns, 'g'))].at(-1)
  return turn ? sentence.slice(turn.index + turn[0].length) : sentence
}

/** What is said of a place, up to the words that lead to the next one. */
function breathAfter(text: string, end: number, next?: number): string {
  // What stands in brackets is said in one breath: 风情街（就几栋楼，别专门去）.
  const after = text.slice(end, next).replace(/^[（(][^）)]*/, aside => aside.replace(/[，,；;。]/g, ' '))
  const sentence = after.split(/[。；;！!？?\n]/)[0]!
  if (next === undefined || sentence.length < after.length)
    return sentence
  const cut = Math.max(...[...'，,、）)→ '].map(sign => sentence.lastIndexOf(sign)), 0)
  return turnsAway.test(sentence.slice(cut)) ? sentence : sentence.slice(0, cut)
}
