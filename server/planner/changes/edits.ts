import type { Draft } from './draft'
import { isSame, PLACE } from './draft'

/** Whoever says so takes back what he said before. */
export const takesBack = '(?:[哦噢啊呃额诶哎]*(?:不对(?!称)|不{2,}|不是(?=[，,]?〔)|[说打写记搞]错了?|[写搞弄说]反了?|[哦噢啊]不(?=[，,是])|(?<=[，,。.…！!～~\\s])(?:等等|等一下|算了)(?!$)|no wait|sorry))'

/** Words of plans that are changed, and of nothing else. */
const becomes = '(?:[改换]|更正|调整|变更|替换)(?![天日签乘骑车了衣个]|[坐打](?!卡))(?:主意)?(?:[成为作去到了逛看吃玩至]|打卡)*'
const ends = '(?:取消|作废|[删划砍拿去撤退免叉]掉|[删划砍]了|退了|放弃|略过|跳过|拿走|撤销|不[去要排上爬看玩]了|不安排了?|算了|免了|拉倒|pass|cut|skip|out|(?<=取|删)除)'
const moves = '(?:[放排挪移调改推延留换](?:[到在至去给]了?|(?=[下次])|了(?=第|d)|(?=第|d|周|最后))|提前到|推迟到)'
const swaps = '(?:对调|互换|调换|交换|对换|换一?下|调一下|倒一?下|换过来|倒过来|反过来|换个?位置|写反了?|[搞弄说]反了?)'

const days = 'd(?:ay)?\\s?\\d{1,2}|第[一二三四五六七八九\\d][天日]|(?:周|星期|礼拜)[一二三四五六日天]|\\d{1,2}[号日]|首日|最后一天|头一?天|[今明后]天'
const day = `(?:${days})`

/** Who was there and went on from it gave nothing up. */
const beenThere = /[逛玩看吃拍待坐走爬][^，。]{0,3}[完了过]|出来|结束|之后|然后/

const reason = (length: number) => `[^〔〕\\n]{0,${length}}?`

/** A way to change what was told before, with the examples that show it. */
interface Way {
  example: string
  words: string
  apply: (draft: Draft, match: RegExpMatchArray) => void
}

/** D2 is 第二天. */
const keyOf = (name: string) => name.toLowerCase().replace(/^d(?:ay)?\s?|^第|天$|日$|号$|^星期|^礼拜|^周/g, '').replace(/[一二三四五六七八九]/, digit => String('一二三四五六七八九'.indexOf(digit) + 1)) + (/^[周星礼]/.test(name) ? '周' : '')

interface Day { key: string, name: string, start: number, end: number }

/** Where the text begins to tell of a day, as far as the names of days show it. */
function daysOf(draft: Draft, end: number): Day[] {
  return [...draft.marked.slice(0, end).matchAll(new RegExp(days, 'gi'))].map(({ index, 0: name }) => ({ key: keyOf(name), name, start: index, end: index + name.length }))
}

const placesOf = (draft: Draft, { index = 0, 0: whole }: RegExpMatchArray) => draft.within(index, index + whole.length)

/** Whether a new day begins between two places. */
const isOtherDay = (draft: Draft, start: number, end: number) => new RegExp(days, 'i').test(draft.text.slice(start, end))

const ways: Way[] = [
  {
    example: 'D1 锦里 D2 都江堰。锦里不去了，改成文殊院',
    words: `${PLACE}${reason(24)}${becomes}[\\s：:“「]*${PLACE}`,
    apply(draft, match) {
      const [old, next] = placesOf(draft, match)
      if (!old || !next || old.end > next.start || beenThere.test(draft.text.slice(old.end, next.start)))
        return
      const told = draft.before(old)
      draft.strike(old.start, next.start)
      // 户部巷改成昙华林，欣欣说户部巷坑
      draft.drop(draft.within(next.end, draft.text.indexOf('\n', next.end) + 1 || undefined).filter(place => isSame(place, old)))
      const last = told.at(-1)
      if (last && isOtherDay(draft, last.end, old.start)) {
        draft.put(told.pop()!, next.word)
        draft.drop([next])
      }
      draft.forget(told)
    },
  },
  {
    example: '周六黄鹤楼，不对，东湖',
    words: `${PLACE}[^〔〕。\\n]{0,10}?${takesBack}[^〔〕。\\n]{0,10}?${PLACE}`,
    apply(draft, match) {
      const [old, next] = placesOf(draft, match)
      if (old && next)
        draft.drop([old])
    },
  },
  {
    example: '第一天云冈，第二天悬空寺。不对，云冈是第三天',
    words: `${takesBack}[^\\n]*`,
    apply(draft, match) {
      for (const place of placesOf(draft, match))
        draft.forget(draft.before(place, match.index))
    },
  },
  {
    example: '南普陀挪到D2',
    words: `${PLACE}[^〔〕，。\\n]{0,6}?${moves}\\s*(?<day>${day})`,
    apply(draft, match) {
      const [place] = placesOf(draft, match)
      if (place)
        draft.forget(draft.before(place))
    },
  },
  {
    example: '老君山和白马寺互换',
    words: `${PLACE}[^〔〕，。\\n]{1,3}${PLACE}[^〔〕，。\\n]{0,4}${swaps}`,
    apply(draft, match) {
      const [one, other] = placesOf(draft, match)
      const [first, second] = [one, other].map(place => place && draft.before(place, match.index).at(-1))
      if (!first || !second)
        return
      draft.put(first, second.word)
      draft.put(second, first.word)
      draft.drop([one!, other!])
    },
  },
  {
    example: 'D1和D2对调',
    words: `${day}[^〔〕，。\\n]{1,3}${day}[^〔〕，。\\n]{0,8}?${swaps}`,
    apply(draft, { index = 0, 0: whole }) {
      const [one, other] = daysOf(draft, index + whole.length).filter(({ start }) => start >= index)
      const told = daysOf(draft, index)
      const [first, second] = [one, other].map(day => told.find(({ key }) => key === day?.key))
      if (!first || !second)
        return
      draft.put(first, second.name)
      draft.put(second, first.name)
      draft.strike(index, index + whole.length)
    },
  },
  {
    example: 'D2改为牛首山',
    words: `(?<day>${day})[^〔〕，。\\n]{0,4}${becomes}[\\s：:]*${PLACE}`,
    apply(draft, { index = 0, groups }) {
      const told = daysOf(draft, index)
      told.forEach(({ key, end }, i) => {
        if (key === keyOf(groups!.day!))
          draft.drop(draft.within(end, told[i + 1]?.start ?? index))
      })
    },
  },
  {
    example: '~~八大关~~ 小麦岛',
    words: '(?<![^\\s，。、：:>*-])~~(?=\\S)[^~\\n]+~~',
    apply: (draft, { index = 0, 0: whole }) => draft.strike(index, index + whole.length),
  },
  {
    example: '碑林周一才开，取消',
    words: `${PLACE}${reason(16)}${ends}|${ends}[：:\\s]*${PLACE}`,
    apply(draft, match) {
      const [place] = placesOf(draft, match)
      const told = place && draft.before(place, match.index)
      if (!told?.length || /一[个样]|差不多|似的|比/.test(match[0]))
        return
      draft.forget(told)
      draft.drop([place!])
    },
  },
]

const patterns = ways.map(way => ({ ...way, pattern: new RegExp(way.words, 'gi') }))

/** Takes back and changes what was told before, wherever the text says so. */
export function edit(draft: Draft): void {
  for (const { pattern, apply } of patterns) {
    for (const match of draft.marked.matchAll(pattern))
      apply(draft, match)
  }
}
