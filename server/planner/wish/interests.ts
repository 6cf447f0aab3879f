import type { Sight } from '../../services/gazetteer/tables'
import type { Wish } from './index'
import { climbs, kitchens, stairs } from '../days/habits'
import { any } from '../words'
import { refusedIn } from './verdicts'

/** What a traveller may care for: the words that tell it, and how well a place answers, from 0 to 1. */
export interface Interest {
  name: string
  words: string
  /** What is only a part of it: who won't see 樱花 may like other things of nature. */
  parts?: string
  suits: (sight: Sight) => number
  /** What nobody wants to find who refuses it. */
  rulesOut?: (sight: Sight) => boolean
  /** He travels for that above all: 冲着吃去的, 主要逛街. */
  isMain?: boolean
}

const byLabel = (...labels: string[]) => (sight: Sight) => labels.includes(sight.label) ? 1 : 0

/** By what is said of a place, which counts less than what it is. */
function byWords(words: string, share = 0.6) {
  const said = new RegExp(any(words))
  return (sight: Sight) => said.test(sight.name) ? 1 : said.test(sight.note) ? share : 0
}

const isA = (...labels: string[]) => (sight: Sight) => labels.includes(sight.label)

const most = (...rules: Interest['suits'][]) => (sight: Sight) => Math.max(...rules.map(rule => rule(sight)))

/** 博物馆别安排 doesn't speak of the Palace Museum. */
const GREAT = 97

const interests: Interest[] = [
  { name: '美食小吃', words: '美食 小吃 早茶 [着为]吃 以吃 想吃(?=[，。]|$) 来吃 好吃 吃货 吃吃 吃到 吃点 吃本地 吃遍 吃喝 吃[一两二三四五几\\d]+天 吃不逛 [想为就只光][了是]?吃(?![了过得素斋辣清软不]) 去吃 夜市 火锅 海鲜 探店 早茶', suits: most(sight => kitchens.has(sight) ? 1 : byLabel('街区', '古镇')(sight) * 0.55, byWords('小吃 夜市 早市 菜市 市场 茶馆 茶社 茶座 盖碗茶 素斋 大排档 宵夜')) },
  { name: '海边沙滩', words: '海边 看海 下海 沙滩 海滩 大海 海岛 赶海 游泳 玩水 海景 吹海风', suits: most(byLabel('海滩'), byWords('沙滩 海边 看海 看见.*海 海滨 海湾 渔港 渔村 岛$ 屿$ 洱海')), rulesOut: isA('海滩') },
  { name: '古镇老街', words: '古镇 老街 古城 水乡 胡同 巷子 老城 逛老 citywalk city\\swalk 街区', suits: most(byLabel('古镇'), sight => byLabel('街区')(sight) * 0.6), rulesOut: isA('古镇') },
  { name: '博物馆', words: 'museums? 博物[馆院] 看展 文物 美术馆 展览 展馆 纪念馆 多安排室内 室内为主', suits: byLabel('博物馆'), rulesOut: ({ label, name, hot }) => (label === '博物馆' || /博物[馆院]$/.test(name)) && hot < GREAT },
  { name: '历史古迹', words: '历史 古迹 人文 文化 古建 遗址 皇宫 三国 唐朝 宋朝', suits: most(byLabel('博物馆', '寺庙'), byWords('[宫陵古] 遗址 城墙 故居 书院 石窟 [唐宋明清]代 千年 百年')) },
  { name: '自然风光', words: '自然 风景 山水 湖 森林 草原 风光 雪山 沙漠 瀑布', parts: '看花 樱花 红叶 油菜花', suits: most(byLabel('公园'), byWords('[山湖江河竹林花海] 草原 沙漠 峡谷 雪山')) },
  { name: '爬山徒步', words: '爬[山坡的] 登山 上山 山(?=就) (?<![\\u4E00-\\u9FA5])山(?=[^，。山]{0,3}[都也]?[不别]) (?<=[不别][想要]?[看去爬排要])山(?![水东西]) 徒步 长城 台阶 hiking', suits: byWords('山$ 山风景 长城 登顶 步道 爬上 爬山 古道 上山', 0.7), rulesOut: sight => climbs.has(sight) || stairs.has(sight) },
  { name: '拍照打卡', words: '拍照 出片 打卡 摄影 网红 ins 旅拍 汉服', suits: byWords('拍 倒影 上镜 好看') },
  { name: '亲子', words: '亲子 遛娃 带娃 孩子 小孩 宝宝 儿童 小朋友 儿子 女儿 娃', suits: most(byLabel('乐园', '海滩'), byWords('动物 孩子 小孩 海洋 恐龙 亲子 自然博物', 0.7)) },
  { name: '寺庙祈福', words: 'temples? 寺[庙院] 祈福 求签 烧香 香火 拜佛 庙 宗教', suits: most(byLabel('寺庙'), byWords('寺 庙', 0.5)), rulesOut: isA('寺庙') },
  { name: '夜景', words: '夜景 夜游 灯光 夜生活 酒吧', suits: byWords('晚上 夜 灯', 0.8) },
  { name: '逛街购物', words: '购物 逛街 买买买 买衣服 免税 商场 血拼', suits: byWords('商业 购物 商圈 免税 商场 买 市集') },
  { name: '主题乐园', words: '乐园 游乐[场园] 主题公园 theme\\sparks? 过山车 迪士尼 环球影城 欢乐谷 长隆', suits: byLabel('乐园'), rulesOut: isA('乐园') },
  { name: '文艺小店', words: '文艺 咖啡 书店 小店 艺术 市集 手作', suits: byWords('咖啡 书店 画廊 文创 艺术 市集 手工 小店 美术馆') },
  { name: '安静小众', words: '小众 安静 人少 避开人 不挤 冷门', suits: byWords('人少 安静 清静 清净 游客不多 没什么人', 0.9) },
]

/** The interests that the guided form offers: all of them by the names that `readInterests` knows. */
export const preferences = interests.map(({ name }) => ({ name }))

const patterns = interests.flatMap(interest => [
  { interest, isPart: false, words: new RegExp(`${interest.name}|${any(interest.words)}`, 'gi') },
  ...interest.parts ? [{ interest, isPart: true, words: new RegExp(any(interest.parts), 'gi') }] : [],
])

/** He comes for the food above all. */
export const comesToEat = ({ limits, likes }: Pick<Wish, 'limits' | 'likes'>) => likes.some(({ name, isMain }) => name === '美食小吃' && (isMain || limits.isOnly))

const aboveAll = '(?:主要|就是|就想|专门|专程|冲着|奔着|只为|[为图]了?|一心)[^，。,不别]{0,3}?'
const isMain = ({ words }: Interest, text: string) => new RegExp(`${aboveAll}${any(words)}|${any(words)}[^，。,]{0,3}(?:为主|之旅)`, 'i').test(text)

/** They can also be names: in 天津, 博物馆 is a place. Whoever refuses it means them all. */
const kinds = new Set(['博物馆', '寺庙', '乐园', '古镇', '沙滩', '海滩'])

/** The text without its names, but for those that are a kind; `rest` has none of them. */
export const keepingKinds = (text: string, rest: string, names: readonly string[]) => names.some(name => kinds.has(name)) ? names.reduce((text, name) => kinds.has(name) ? text : text.replace(name, ' '), text) : rest

/** What the text asks for, and what it would rather leave out. */
export function readInterests(text: string): { likes: Interest[], dislikes: Interest[] } {
  const all = patterns.flatMap(({ words, ...found }) => [...text.matchAll(words)].map(({ 0: word, index }) => ({ ...found, start: index, end: index + word.length })))
  const refused = refusedIn(text, all)
  const told = all.filter(word => !word.isPart || !refused.has(word))
  const named = interests.filter(interest => told.some(word => word.interest === interest))
  // 我妈不去庙里，我爸非要去: somebody likes it.
  const isLiked = (interest: Interest) => told.some(word => word.interest === interest && !refused.has(word))
  return { likes: named.filter(isLiked).map(interest => isMain(interest, text) ? { ...interest, isMain: true } : interest), dislikes: named.filter(interest => !isLiked(interest)) }
}
