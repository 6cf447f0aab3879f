import { toldOf } from '../sense/said'
import { any, not } from '../words'

/** Words against something, wherever they stand in what is said of it. */
const against = any(`不用 不想 不要 不爱 不喜欢 不能 不便 不方便 不适合 不考虑 不感兴趣 不感冒 不凑 不安排 不加 不行 不[去看逛进爬拜排玩碰下上走坐骑踩沾吃喝] [爬上坐逛看走吃]不 免提
  别 免了 免谈 全免 算了 排除 除外 谢绝 拒绝 跳过 略过 省了 没兴趣 没感觉 无感 提不起 看不懂 审美疲劳 [看逛拜晒玩爬吃去见][够吐腻怕伤] 腻了 [看见逛去]多了 [看见逛去]得多 [看去玩逛爬]过了? [约抢订买]不[到上] 没[约抢订买][到上] ❌ 过敏 无聊 没意思 以后再 下次 下回 能少就少 越少越好 pass skip boring bore no`)
/** They hold one of those words, or say no twice, and speak for it. */
const inFavour = /[不没别][想要]?[去到]〇(?=$|[，。、！？!?\s])|[行可好]不[行可好]以?|(?:别的?|其[他它余]的?)(?:地方|景点|城市|哪[儿里]?)?[^，。]{0,3}(?:不想?|别)[去看逛玩]?|(?<=[得有好行能开][^，。]{0,3})不(?=[，。？?\s]|$)|别[的处人]|特别|分别|[区级]别|别(?:[落漏忘少]|错过)了?|[都也]?不[腻厌怕嫌]|不介意|看不[够腻]|不[能可想](?:少|错过|缺)|少不了|不[去看逛][^，。]{0,4}(?:不[走行肯]|白来|可惜|后悔)|没有?[去见看逛玩]过|不[论管光仅止只但知]|除了[^，]{1,6}就是/g
const opposes = any('不 别 没兴趣 讨厌 最烦 好烦 很烦 怕 拒绝 避开 避免 免了 禁忌 不含 除了 少点 少些 没抢到 没约[到上] [去看]过 no not hate skip avoid without')

/** A breath of its own that is nothing but a verdict: 统统不要了. Who says 别太累 speaks of something else. */
const alone = `[^，〔太]{0,8}?(?<![a-z])${against}(?:安?排|[了的吧啦说去看逛进玩爬]){0,2}$`

/** What people say of kinds of places, by what stands before or after the word in its breath, or in a later one. */
const sayings: { example: string, before?: RegExp, after?: RegExp, later?: RegExp, unless?: RegExp }[] = [
  { example: '看到〔香火〕就头晕', after: new RegExp(`^[^，〔]{0,5}?${any('不敢 就?绕$ 就晕 [就会想]吐 头晕 [腿脚]就?[抖软] 心慌 受不了 晕得')}`) },
  { example: '不想逛〔博物馆〕', before: new RegExp(`(?<![a-z])(?!(?<=人)不[多挤])${opposes}(?:(?![又但却]|[就还只]想)[^，]){0,8}$`, 'i') },
  { example: '〔寺庙〕统统不要', after: new RegExp(`^[^，〔]{0,9}?(?<![a-z])${against}(?![a-z]|[去看逛爬玩]?〔)`, 'i') },
  { example: '〔博物馆〕，去年带学生看够了', later: new RegExp(`^${alone}`, 'i'), unless: /(?:[想要爱去看找排]|喜欢)[^，]{0,4}〔〕|〔〕[^，不别]{0,3}(?:[想得非]|要(?!是)|一定|必须)/ },
]

/** The words that speak of what somebody won't see, among those that name kinds of places. */
export function refusedIn<Word extends { start: number, end: number }>(text: string, words: readonly Word[]): Set<Word> {
  const plain = text.replace(inFavour, said => '爱'.repeat(said.length)).replace(/不用排(?!队)/g, '不安排')
  const told = toldOf(plain, words.toSorted((a, b) => a.start - b.start || b.end - a.end))
  return new Set(told.flatMap(({ chain, said }) => {
    const isRefused = sayings.some(({ before, after, later, unless }) => (!before || before.test(said.before)) && (!after || after.test(said.after))
      && (!later || said.later.some(breath => later.test(breath))) && !unless?.test(`${said.before}〔〕${said.after}`))
    return isRefused ? chain : []
  }))
}

/** Whether one of the things that the pattern finds is refused. */
export const refuses = (text: string, things: RegExp) => refusedIn(text, [...text.matchAll(things)].map(({ 0: word, index }) => ({ start: index, end: index + word.length }))).size > 0

/** 不去鼓浪屿, 去过鼓浪屿, 鼓浪屿去过了, 鼓浪屿❌: right beside a name, nothing else can be meant. */
const no = `${not}[去到看逛进爬坐]`
const outright = {
  before: new RegExp(`(?<![特分区])(?:${no}|没[约抢][到上]|不要|别给我|(?<![没未不想])[去看玩逛爬]过了?)$`),
  after: new RegExp(`^(?:[都也就]|已经|一定|绝对|千万)*(?:${no}|[去看玩逛]过|预?[约抢]不[到上]票?|没[约抢][到上]票?|不要|算了|除外|排除|免了|❌|no)了?$`, 'i'),
}

/** The places that somebody refuses in so many words. */
export const refusedOutright = <Word extends { start: number, end: number }>(text: string, places: readonly Word[]) => toldOf(text, places).flatMap(({ chain, said }) => outright.before.test(said.before) || outright.after.test(said.after) ? chain : [])
