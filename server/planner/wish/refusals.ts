import { findNames } from '../names'
import { any } from '../words'

/** Wishes that no trip can answer, each with what to say. */
export const refusals: { example: string, words: RegExp, why: string }[] = [
  { example: '去火星玩三天', words: /[水金火木土]星(?!级)|[天海冥]王星|月球|月亮上|太空|外星|宇宙|地心|海底[城两]|银河系|太平洋|大西洋|印度洋|北冰洋|[去到上]天上/, why: '那里现在还去不了，地面上的城市可以帮你排' },
  { example: '看极光的海岛', words: /极光/, why: '收录的地方都看不到极光，换个心愿试试，比如看雪或者看海' },
  { example: '穿越回唐朝', words: /穿越[到回去]|时光机|下辈子|来世|回到(?:过去|古代|[唐宋明清秦汉]朝)/, why: '时间倒不回去，不过可以试试“西安三天，喜欢历史”' },
  { example: '热带海岛滑雪', words: /(?:热带|海岛|沙滩|三亚|海口)[^。]{0,8}(?:滑雪|雪山|看雪|冰雕|冰灯)|(?:滑雪|看雪|冰雕)[^。]{0,8}(?:热带|海岛|三亚|海口)/, why: '这两样不在同一个地方，挑一样说给我听就好' },
  { example: '两天走遍全国', words: /[玩走游跑逛]遍(?:全?中国|全国|全世界|世界|所有(?:城市|省))|环游世界/, why: '这么多地方一趟走不完，先挑一两座城市吧' },
  { example: '五分钟走遍长城', words: /(?:分钟|[一两三]个?小时)[^，。]{0,4}[玩走逛看][遍完]/, why: '这么短的时间走不完，至少留一天吧' },
]

/** Other work than planning a trip: 帮我写一份辞职信, 今天股票怎么样. */
const otherWork = new RegExp([
  '查(?!了)[一下查]{0,2}[^。]{0,15}(?:高铁|火车|航班|机票|车次|天气|票价|余票)|帮我?订[^，。,]{0,10}(?:[票房]|酒店)',
  '(?:帮我?|给我?|替我)?(?:[写改画]|总结)一?[份篇封首个张段下条][^，。,]{0,16}(?:[信诗歌图]|作文|论文|代码|程序|简历|报告|文案|邮件|情书|小说|检讨|演讲稿|合同|头像|假条|短信|对联)',
  '(?<![找带请当有配])翻译(?!器|软件)|[翻译][成为][^，。,]{0,2}[语文话]|用?[英日韩法德俄泰粤]语[^，。,]{0,4}(?:怎么|咋)|润色|配个?文案|改写|扩写|缩写|造个?句|为题[^，。,]{0,3}写|(?:帮我?|替我|给我)[^，。,]{0,6}请个?假',
  '写代码|解方程|讲个?笑话|[起取]个?[^，。,]{0,4}名字?(?=$|[，。,\\s])|做作业|作业题|你是谁|等于几|\\d\\s*[-+*/×÷]\\s*\\d+\\s*[=＝]',
].join('|'))
/** 苏州有多少人口, 成都今天下雨吗: who asks so, and speaks of nothing that one does on a trip, wants to know that and no more. */
const asks = /多少|多[远久高大]|几[个点度]|怎么|咋|什么|啥|吗[？?\s]*$/
const does = /[玩逛游吃喝看住爬泡待呆走带排选挑拍去假]|哪[里儿些]?好|推荐|合适|适合|安排|[一二两三四五六七八九十几\d]\s*[天日晚]|周末|[a-z]{3}|转机/i
const wears = /穿(?:什么|啥|多少|几件)/
/** Said in one breath, and with no word of a plan, they ask for a fact or for help: 兵马俑是谁发现的. */
const asksFact = new RegExp(any('怎么办 是谁 谁发现 谁建 谁写 怎么做到 怎么哄 为什么 要不要带 用不用带 带多少 带什么 带伞 加班费 哪个大 哪个城市大 哪个人多 多大 叫什么'))
const plans = /[玩逛]|安排|推荐|行程|路线|想去|去哪|排个|[，。\n]./
/** Who speaks of these alone has no trip in mind. */
const otherTopics = /股票|基金|减肥|食谱|怎么做菜|治疗|感冒|几点了|房贷|检讨/
/** At least one word of somebody who wants to go somewhere. */
const travels = /[找去换][^，。]{0,8}地方|温泉|[玩游旅逛]|[想要能可适]去|[想要][看吃喝爬]|去哪|[一二两三四五六七八九十几\d]\s*[天日晚]|周末|出发|度假|假期|小长假|放松|散心|国庆|五一|元旦|春节|暑假|寒假|[看去]海|草原|沙漠|古镇|景点|攻略|行程|蜜月|亲子|爬山|徒步|拍照|露营|出片|trip|travel/i

const length = /[一二两三四五六七八九十几\d]\s*[天日晚]/

/** Why there is no trip for the text, whatever places it names. */
export function refusalOf(text: string): string | undefined {
  // 三天的食谱 tells days, and no trip.
  const isTrip = () => travels.test(text.replace(new RegExp(length, 'g'), '')) || (travels.test(text) && findNames(text, ['city', 'region', 'town', 'sight']).length > 0)
  const isQuestion = (asks.test(text) && !does.test(text)) || (wears.test(text) && !length.test(text)) || (asksFact.test(text) && !plans.test(text))
  if (isQuestion || (otherWork.test(text) && !/攻略|行程|路线|旅[行游]计划/.test(text)) || (otherTopics.test(text) && !isTrip()))
    return '我只会排旅行。说说想去哪里、玩几天，比如“厦门三天，喜欢海边”'
  return refusals.find(({ words }) => words.test(text))?.why
}

export const isAboutTravel = (text: string) => travels.test(text)
