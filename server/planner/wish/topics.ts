import type { City } from '@contract/records/city'
import type { Sight } from '../../services/gazetteer/tables'
import type { Longing } from './longings'
import { cityOf, shortName } from '../../services/gazetteer/cities'
import { sights } from '../../services/gazetteer/tables'
import { stationLabels } from '../../services/labels'
import { colours, segmenter } from './longings'
import { refusedIn } from './verdicts'

/** A word that more places share says nothing of any. */
const MOST = 24
/** Words of wishes that notes on places hold as well. */
const usual = new Set('喜欢 想去 这个 那个 哪个 几个 朋友 孩子 时间 安排 地方 轻松 一个 一起 上午 下午 晚上 早上 中午 出发 酒店 附近 预算 女儿 儿子 爸妈 父母 老人 两个 三个 第一次 看看 走走 逛逛 天气 好吃 不想 不要 适合 旁边 学生 周末 国庆 高铁 飞机 门票 行程 景点 旅游 旅行 开始 结束 认识 漂亮 便宜 专门 最好 可以 什么 怎么 随便 周一 周二 周三 周四 周五 周六 周日 自己 家里 城市 回来 预约 提前 提醒 不用 现在 今天 明天 最后 第一 以后 之后 左右 大概 多少 住在 里面 外面 排队 网红 照片 风景 景色 美景 东西 一看 一下 同学 大家 情况 演唱 比赛 个人 一家 爸爸 老公 机票 船票 往返 点到 不含 不好 第二 第三 公司 找个 换个 一点 顺便 天天 每天 每年 每次 一日 一周 一年 三年 十年 老师 暑假 过年 别人 手机 已经 老家 回家 上班 睡觉 一定 周边 路过 年轻 见过 一趟 一半 一张 其他 知道 落地 凌晨 名字 阿姨 一共 其实 以内 前面 膝盖'.split(' '))
/** 三天 stands in notes on far places, and 不去, 还是, 为了 or 人多 say nothing of any. */
const empty = /^[一二两三四五六七八九十几]+[天晚个次]$|[不没也都就还很了的是在去要想来们么这那哪说避怕为因]|^只|人[多少挤]$|时候|^热门$/
/** Kinds of places are interests. */
const labels = new Set(sights.map(({ label }) => label))
const told = sights.map(sight => ({ sight, text: sight.name + sight.note, city: shortName(cityOf(sight.city_code)) }))
const toldWith = (word: string) => told.filter(({ text }) => text.includes(word))

/** No thing to see has such letters in its name: 看能不能, 做个计划. */
const isPhrase = /[看能会有吗呢我你他她什怎多少太最个再]/
const isSaying = (word: string) => !usual.has(word) && !labels.has(word) && !empty.test(word)

/** 看薰衣草, 做陶瓷, 爱看碑: what somebody wants to see or do there, as far as it is told of any place. A single letter stands alone, and is only looked at. */
function wishedIn(text: string): string[] {
  return [/(?:[看赏]一?[看下]?|[拍做摘采]|体验)([\u4E00-\u9FA5]{1,5})/g, /(?<=[看赏][\u4E00-\u9FA5]{2,4})[和跟与、]([\u4E00-\u9FA5]{1,5})/g].flatMap(words => [...text.matchAll(words)]).flatMap(([all, said]) => {
    const words = said!.length === 1 ? all.startsWith('看') ? [said!] : [] : [5, 4, 3, 2].map(length => said!.slice(0, length))
    return words.find(word => isSaying(word) && !isPhrase.test(word) && told.some(({ text }) => text.includes(word))) ?? []
  })
}

/** What somebody longs for in words of his own, by the places of which these are said, the more the better: 杜甫住过的地方, 恐龙, 骑马. Those that he doesn't want stand apart. */
export function readTopics(text: string): { topics: Map<Sight, number>, unwanted: Sight[] } {
  const said = new Set([...wishedIn(text), ...[...segmenter.segment(text)].map(({ segment }) => segment).filter(word => /^[\u4E00-\u9FA5]{2,}$/.test(word) && isSaying(word))])
  const found = [...said].flatMap((word) => {
    const about = toldWith(word).filter(({ city }) => city !== word)
    return about.length > 0 && about.length <= MOST ? [{ word, about, start: text.indexOf(word), end: text.indexOf(word) + word.length }] : []
  })
  const refused = refusedIn(text, found)
  const topics = new Map<Sight, number>()
  for (const { word, about } of found.filter(one => !refused.has(one)))
    about.forEach(({ sight }) => topics.set(sight, Math.min((topics.get(sight) ?? 0) + (sight.name.includes(word) ? 2 : 1), 3)))
  return { topics, unwanted: [...refused].flatMap(({ about }) => about.map(({ sight }) => sight)) }
}

/** So many places of a city have what everybody finds there. */
const MOST_THERE = 8

/** What he wants to see or do, in words of which places are told where he goes; of a whole province, or all of the country, they are called so. */
export function readOwnLongings(text: string, cities: readonly City[], known: readonly Longing[]): Longing[] {
  const words = wishedIn(text).filter(word => known.every(other => !word.includes(other.word) && !other.word.includes(word)))
  const isOne = new Set(cities).size === 1
  const found = words.flatMap((word) => {
    const there = toldWith(word).filter(({ sight, text }) => (!cities.length || cities.some(({ code }) => code === sight.city_code)) && (isOne ? text : sight.name).includes(word) && !stationLabels.includes(sight.label))
    const places = new Map(there.map(({ sight }) => [sight, sight.name.includes(word) ? 2 : 1]))
    const best = cities.length ? [] : [...new Set(there.toSorted((a, b) => b.sight.hot - a.sight.hot).map(({ city }) => city))]
    return there.length && there.length <= MOST_THERE ? [{ word, start: text.indexOf(word), end: text.indexOf(word) + word.length, longing: { word, cities: best, places, seasons: colours.get(word) } }] : []
  })
  const refused = refusedIn(text, found)
  return found.flatMap(one => refused.has(one) ? [] : [one.longing])
}
