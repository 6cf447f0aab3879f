import type { Saying } from '../roles/sayings'
import { rolesIn, sayings, wishSayings } from '../roles'
import { any } from '../roles/words'

/** Words against something, wherever they stand in what is said of it. */
const against = any(`不用 不想 不要 不爱 不喜欢 不能 不便 不方便 不适合 不考虑 不感兴趣 不感冒 不凑 不安排 不加 不行 不[去看逛进爬拜排玩碰下上走坐骑踩沾吃喝] [爬上坐逛看走吃]不 免提
  别 免了 免谈 全免 算了 排除 除外 谢绝 拒绝 跳过 略过 省了 没兴趣 没感觉 无感 提不起 看不懂 审美疲劳 [看逛拜晒玩爬吃去见][够吐腻怕伤] 腻了 [看见逛去]多了 [看见逛去]得多 过敏 无聊 没意思 以后再 下次 下回 能少就少 越少越好 pass skip boring bore no`)
/** They hold one of those words, or say no twice, and speak for it. */
const inFavour = /(?<=[得有好行能开][^，。]{0,3})不(?=[，。？?\s]|$)|别[的处人]|特别|分别|[区级]别|别(?:[落漏忘少]|错过)了?|[都也]?不[腻厌怕嫌]|不介意|看不[够腻]|不[能可想](?:少|错过|缺)|少不了|不[去看逛][^，。]{0,4}(?:不[走行肯]|白来|可惜|后悔)|没有?[去见看逛玩]过|不[论管光仅止只但知]|除了[^，]{1,6}就是/g
const opposes = any('不 别 没兴趣 讨厌 最烦 好烦 很烦 怕 拒绝 避开 避免 免了 禁忌 不含 除了 少点 少些 no not hate skip avoid without')

/** What people say of kinds of places, beside what they say of a place with a name. */
const ofKinds: Saying[] = [
  { role: 'missed', example: '看到〔香火〕就头晕', after: new RegExp(`^[^，〔]{0,5}?${any('不敢 就?绕$ 就晕 [就会想]吐 头晕 [腿脚]就?[抖软] 心慌 受不了 晕得')}`) },
  { role: 'missed', example: '不想逛〔博物馆〕', before: new RegExp(`(?<![a-z人])${opposes}(?:(?![又但却]|[就还只]想)[^，〕]){0,8}$`, 'i') },
  { role: 'missed', example: '〔寺庙〕统统不要', after: new RegExp(`^[^，〔]{0,9}?(?<![a-z])${against}(?![a-z])`, 'i') },
  { role: 'missed', example: '〔博物馆〕，去年带学生看够了', later: new RegExp(`^[^，〔太]{0,8}?(?<![a-z])${against}[^，〔〇]{0,2}$`, 'i'), unless: /(?:[想要爱去看找排]|喜欢)[^，〕]{0,4}〔〕|〔〕[^，不别]{0,3}(?:[想得非]|要(?!是)|一定|必须)/ },
]

/** The words that speak of what somebody won't see, among those that name kinds of places. */
export function refusedIn<Word extends { start: number, end: number }>(text: string, words: readonly Word[]): Set<Word> {
  if (!words.length)
    return new Set()
  const plain = text.replace(inFavour, said => '爱'.repeat(said.length)).replace(/不用排(?!队)/g, '不安排')
  const roles = rolesIn(plain, words.toSorted((a, b) => a.start - b.start || b.end - a.end), [...ofKinds, ...sayings, ...wishSayings])
  return new Set(words.filter(word => ['missed', 'seen'].includes(roles.get(word) ?? '')))
}
