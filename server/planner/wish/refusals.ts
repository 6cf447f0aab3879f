import { numeral } from '../numbers'
import { any } from '../words'

/** Wishes that no trip can answer, each with what to say; `byLuck` is said to somebody who names a place that is worth the way without it. */
export const refusals: { example: string, words: RegExp, why: string, byLuck?: string }[] = [
  { example: '去火星玩三天', words: /[水金火木土]星(?!级)|月球|太空|宇宙|海底[城两]|[去到上]天上/, why: '那里现在还去不了，地面上的城市可以帮你排' },
  { example: '看极光的海岛', words: /极光/, why: '收录的地方都看不到极光，换个心愿试试，比如看雪或者看海', byLuck: '极光在国内很少见，看不看得到全凭运气' },
  { example: '穿越回唐朝', words: /穿越[到回去]|时光机|回到(?:过去|古代|[唐宋明清秦汉]朝)/, why: '时间倒不回去，不过可以试试“西安三天，喜欢历史”' },
]

/** 帮我写一份辞职信, 把这句翻译成英语, 帮我查机票: other work than planning a trip. */
const otherWork = new RegExp(`[写改画]一?[份篇封首个张段条][^，。,]{0,12}${any('信 诗 歌 图 文 代码 简历 报告 邮件 假条')}|翻译?成|写代码|讲个?笑话|帮我?[查订][^，。,]{0,10}${any('机票 高铁 火车票 天气 酒店')}`)
/** 苏州有多少人口, 成都今天下雨吗: who asks so, and speaks of nothing that one does on a trip, wants to know that and no more. */
const asks = /多少|多[远久高大]|几[个点度]|怎么|咋|什么|啥|是谁|为什么|吗[？?\s]*$/
const does = new RegExp(`[玩逛游吃喝看住爬泡待呆走带排选挑拍去假]|哪[里儿些]?好|[怎咋]么?办|推荐|合适|适合|安排|${numeral}\\s*[天日晚]|周末|[a-z]{3}|转机`, 'i')

/** Why there is no trip for the text. */
export function refusalOf(text: string, namesPlaces = false): string | undefined {
  if ((asks.test(text) && !does.test(text)) || (otherWork.test(text) && !/攻略|行程|路线|计划/.test(text)))
    return '我只会排旅行。说说想去哪里、玩几天，比如“厦门三天，喜欢海边”'
  return refusals.find(({ words, byLuck }) => words.test(text) && !(byLuck && namesPlaces))?.why
}

export const lucky = (text: string) => refusals.flatMap(({ words, byLuck }) => byLuck && words.test(text) ? [byLuck] : [])

/** At least one word of somebody who wants to go somewhere. */
const travels = new RegExp(`[玩游旅逛]|[想要能可适]去|[想要][看吃喝爬]|(?:几|${numeral})\\s*[天日晚]|${any('地方 去哪 周末 出发 度假 假期 长假 放松 散心 国庆 五一 元旦 春节 暑假 寒假 看海 去海 草原 沙漠 古镇 温泉 景点 攻略 行程 蜜月 亲子 爬山 徒步 拍照 露营 出片 trip travel')}`, 'i')
export const isAboutTravel = (text: string) => travels.test(text)
