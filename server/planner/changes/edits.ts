import type { Draft } from './draft'
import { rolesIn, sayings } from '../roles'
import { any } from '../roles/words'
import { isSame, PLACE } from './draft'
import { avoids, becomes, day, dayKey, dayNames, ends, intends, moves, revises, standsIn, swaps, takesBack, turnsTo } from './words'

/** A way to change what was told before. */
interface Way {
  example: string
  words: string
  apply: (draft: Draft, match: RegExpMatchArray) => void
}

interface Day { key: string, name: string, start: number, end: number }

/** Where the text begins to tell of a day, as far as the names of days show it. */
function daysOf({ marked }: Draft, start: number, end: number): Day[] {
  return [...marked.slice(start, end).matchAll(dayNames)].map(({ index, 0: name }) => ({ key: dayKey(name), name, start: start + index, end: start + index + name.length }))
}

const placesOf = (draft: Draft, { index = 0, 0: whole }: RegExpMatchArray) => draft.within(index, index + whole.length)
const reason = (length: number) => `[^〔〕\\n]{0,${length}}?`
/** Who was there and went on from it gave nothing up. */
const beenThere = /[逛玩看吃拍待坐走爬][^，。]{0,3}[完了过]|出来|结束|之后|然后/
/** 乃古石林没去 says nothing of 石林. */
const opensName = /(?:^|[^\u4E00-\u9FA5]|[去到逛看爬在的那把和就了天])$/
const compares = /一[个样]|差不多|似的|比/

const nextDay = new RegExp(`[。；！\\n]\\s*${day}`, 'i')

/** One place takes the place of another one, on the day of that one. */
function replace(draft: Draft, match: RegExpMatchArray, isSure: boolean): void {
  const [old, next] = placesOf(draft, match)
  const between = draft.text.slice(old?.end, next?.start)
  // 第三天蜈支洲岛。第四天换到海棠湾
  if (!old || !next || beenThere.test(between) || nextDay.test(between))
    return
  const last = draft.before(old).at(-1)
  if (!last && !isSure)
    return
  draft.strike(old.start, next.start)
  draft.takeBack(old)
  if (last && daysOf(draft, last.end, old.start).length) {
    draft.put(last, next.word)
    draft.drop([next])
  }
  else {
    draft.confirm(next)
  }
}

/** The place leaves the days where it was named, and stands on another one that was told. */
function move(draft: Draft, match: RegExpMatchArray): void {
  const [place] = placesOf(draft, match)
  const day = match.groups!.day!
  // 石林周五去不成了，调到周六
  const clause = draft.text.slice(0, match.index).search(/[^，。；\n]*$/)
  const isOwn = daysOf(draft, clause, match.index! + match[0].length).length > 1
  const name = daysOf(draft, 0, match.index!).find(({ key }) => key === dayKey(day))?.name ?? (isOwn || day.endsWith('天') ? day : undefined)
  if (!place || !(isOwn || draft.before(place).length))
    return
  draft.forget(draft.before(place))
  if (!name)
    return
  draft.strike(match.index!, match.index! + match[0].length)
  draft.tell(name, place)
}
const onDay = new RegExp(`${PLACE}\\s*[→➡]?\\s*(?<day>${day})(?=[，。；（\\s]|$)`, 'gi')

const ways: Way[] = [
  {
    example: 'D1和D2对调 / 两天换一下',
    words: `(?:${day}[^〔〕，。\\n]{1,3}${day}|[两俩](?:天|个|(?=[对换调])))[^〔〕，。\\n]{0,8}?${swaps}|[说写搞弄记]反了(?![^。\\n]*${day})[^。\\n]*`,
    apply(draft, { index = 0, 0: whole }) {
      const told = daysOf(draft, 0, index)
      const named = daysOf(draft, index, index + whole.length)
      const [first, second] = named.length ? named.map(day => told.find(({ key }) => key === day.key)) : told
      if (!first || !second)
        return
      draft.put(first, second.name)
      draft.put(second, first.name)
      draft.strike(index, index + whole.length)
    },
  },
  {
    example: '南普陀挪到D2',
    words: `${PLACE}(?:[离跟和比]${PLACE})?[^〔〕，。\\n]{0,10}?(?:，(?:那|就|也|先|只好|直接|得|再)*)?${moves}\\s*(?<day>${day})`,
    apply: (draft, match) => move(draft, match),
  },
  {
    example: '大昭寺是明天 / 鼓山明天再爬',
    words: `${PLACE}(?:${any('是 就 还是 那就 我们 咱们 咱 打算 准备 计划 得 要 等')})*(?<day>[昨今明][天儿]|大?后[天儿])(?:[上下]午|早上|晚上|一早)?[再才就]?(?:[去逛看爬玩上补]的?|再说)?(?=[\\s，。；！]|$)`,
    apply(draft, match) {
      const [place] = placesOf(draft, match)
      const end = match.index! + match[0].length
      if (!place)
        return
      draft.forget(draft.before(place))
      draft.strike(match.index!, end)
      if (!draft.within(end).some(other => isSame(place, other)))
        draft.tell(match.groups!.day!, place)
    },
  },
  {
    example: '昨天爬的岳麓山，不对，是前天',
    words: `${PLACE}[^〔〕。\\n]{0,8}?${takesBack}[，,\\s]*(?:应该)?是(?<day>${day})(?=[，。；）\\s]|$)`,
    apply(draft, match) {
      const [place] = placesOf(draft, match)
      if (!place)
        return
      draft.drop([place])
      draft.strike(place.end, match.index! + match[0].length)
      draft.tell(match.groups!.day!, place)
    },
  },
  {
    example: '鼓山头天下雨没上成',
    words: `${PLACE}(?=(?:头一?天|首日|第[一二三四五六七]天|d\\d))`,
    apply(draft, match) {
      const [place] = placesOf(draft, match)
      const [told = ''] = draft.text.slice(place?.end).split(/[，。；！\n]/)
      if (place && rolesIn(place.word + told.replace(dayNames, ''), [{ start: 0, end: place.word.length }], sayings).size)
        draft.drop([place])
    },
  },
  {
    example: '更正：中山陵放D1，总统府D2',
    words: `${revises}[^\\n]*`,
    apply(draft, { index = 0, 0: whole }) {
      for (const match of whole.matchAll(onDay))
        move(draft, Object.assign(match, { index: match.index + index }))
    },
  },
  { example: '锦里不去了，改成文殊院', words: `${PLACE}${reason(24)}${becomes}[\\s：:“「]*${PLACE}`, apply: (draft, match) => replace(draft, match, true) },
  { example: '锦里涨价了，pass，去文殊院', words: `${PLACE}${reason(16)}${ends}[，\\s]*(?:就|直接|只好|干脆|我们)*[去到在]${PLACE}`, apply: (draft, match) => replace(draft, match, false) },
  { example: '原拟赴雅丹，内子晕车，遂至阳关', words: `${intends}[^〔〕，。\\n]{0,6}${PLACE}${reason(30)}${turnsTo}[^〔〕，。\\n]{0,6}${PLACE}`, apply: (draft, match) => replace(draft, match, true) },
  { example: '锦里那天封路，用文殊院顶上', words: `${PLACE}${reason(16)}${PLACE}(?:来|给)?${standsIn}`, apply: (draft, match) => replace(draft, match, true) },
  { example: '锦里→文殊院，没约上', words: `(?<=^|\\n)${PLACE}\\s*[→➡⇒]\\s*${PLACE}(?=[^〔\\n]{0,4}(?:〔[^\\n]{0,6})?(?:没|满|退|取消|关|停|改))`, apply: (draft, match) => replace(draft, match, false) },
  {
    example: '周六黄鹤楼，不对，东湖',
    words: `${PLACE}[^〔〕。\\n]{0,10}?${takesBack}[^〔〕。\\n]{0,10}?${PLACE}`,
    apply: (draft, match) => draft.drop(placesOf(draft, match).slice(0, -1)),
  },
  {
    example: '第一天云冈，第二天悬空寺。不对，云冈是第三天',
    words: `${takesBack}[^\\n]*`,
    apply: (draft, match) => placesOf(draft, match).forEach(place => draft.forget(draft.before(place, match.index))),
  },
  {
    example: '老君山和白马寺互换',
    words: `${PLACE}[^〔〕，。\\n]{1,8}${PLACE}[^〔〕，。\\n]{0,4}${swaps}`,
    apply(draft, match) {
      const [one, other] = placesOf(draft, match)
      if (!one || !other)
        return
      // 第一天的虎丘和第二天的留园对调 tells their days itself.
      const [first, second] = [one, other].map(place => draft.before(place, match.index).at(-1))
      draft.put(first ?? one, other.word)
      draft.put(second ?? other, one.word)
      draft.drop([...first ? [one] : [], ...second ? [other] : []])
    },
  },
  {
    example: 'D2改为牛首山',
    words: `(?<day>${day})[^〔〕，。\\n]{0,4}${becomes}[\\s：:]*${PLACE}`,
    apply(draft, { index = 0, groups }) {
      const told = daysOf(draft, 0, index)
      const places = told.flatMap(({ key, end }, i) => key === dayKey(groups!.day!) ? draft.within(end, told[i + 1]?.start ?? index) : [])
      draft.forget(places)
    },
  },
  {
    example: '龙门石窟排队排到哭。这回绕开它',
    words: `${PLACE}${reason(30)}${avoids}`,
    apply: (draft, match) => placesOf(draft, match).forEach(place => draft.takeBack(place)),
  },
  {
    example: '~~八大关~~ 小麦岛',
    words: '(?<![^\\s，。、：:>*-])~~(?=\\S)[^~\\n]+~~',
    apply(draft, { index = 0, 0: whole }) {
      const end = index + whole.length
      const next = draft.within(end)[0]
      draft.strike(index, end)
      if (next && /^ *$/.test(draft.text.slice(end, next.start)))
        draft.confirm(next)
    },
  },
  {
    example: '碑林周一才开，取消',
    words: `${PLACE}${reason(16)}${ends}|${ends}[：:\\s]*${PLACE}`,
    apply(draft, match) {
      const [place] = placesOf(draft, match)
      if (place && draft.before(place, match.index).length && !compares.test(match[0]) && opensName.test(draft.text.slice(0, place.start)))
        draft.takeBack(place, match.index)
    },
  },
  { example: '老虎滩（已划掉）', words: `${PLACE}\\s*[（(]${ends}[）)]`, apply: (draft, { index = 0, 0: whole }) => draft.strike(index, index + whole.length) },
]

const patterns = ways.map(way => ({ ...way, pattern: new RegExp(way.words, 'gi') }))

/** Takes back and changes what was told before, wherever the text says so. */
export function edit(draft: Draft): void {
  for (const { pattern, apply } of patterns) {
    for (const match of draft.marked.matchAll(pattern))
      apply(draft, match)
  }
}
