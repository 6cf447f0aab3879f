/*
 * Goes through the marked text once for each way of taking a place back or replacing it, and
 * records strikes and new words in the draft without touching the text. The ways run in the order
 * of the list, and what one strikes no longer stands for the next, so the order decides which
 * reading wins. Changes of day come first, then replacements, with plain cancellations near the
 * end.
 */
import type { Draft } from './draft'
import type { Way } from './way'
import { dayWays } from './dayWays'
import { PLACE } from './draft'
import { daysOf, placesOf } from './way'
import { avoids, becomes, day, dayKey, ends, intends, revises, standsIn, swaps, takesBack, turnsTo } from './words'

/**
 * What may stand between a place and the verdict on it: no other place and no line break, but
 * commas and full stops, so the reason can be a sentence of its own.
 */
const reason = (length: number) => `[^〔〕\\n]{0,${length}}?`
/** Who was there and went on from it gave nothing up. */
const beenThere = /[逛玩看吃拍待坐走爬][^，。]{0,3}[完了过]|出来|结束|之后|然后/
/** 乃古石林没去 says nothing of 石林. */
const opensName = /(?:^|[^\u4E00-\u9FA5]|[去到逛看爬在的那把和就了天])$/
const compares = /一[个样]|差不多|似的|比/

/**
 * A day after a mere comma doesn't part the two places; it takes the end of a sentence or line.
 */
const nextDay = new RegExp(`[。；！\\n]\\s*${day}`, 'i')

/** One place takes the place of another one, on the day of that one. */
function replace(draft: Draft, match: RegExpMatchArray, isSure: boolean): void {
  const [old, next] = placesOf(draft, match)
  const between = draft.text.slice(old?.end, next?.start)
  // 第三天蜈支洲岛。第四天换到海棠湾
  if (!old || !next || beenThere.test(between) || nextDay.test(between))
    return
  const last = draft.before(old).at(-1)
  // Less certain wording, such as pass or an arrow, counts only for a place that was named before.
  if (!last && !isSure)
    return
  draft.strike(old.start, next.start)
  draft.takeBack(old)
  // With another day told since, the new word goes back to where the old place stood: after D1 锦里
  // and D2 都江堰, 锦里改成文殊院 puts 文殊院 on D1. Otherwise it stays here, as 青城山 does when 都江堰 was the last
  // day's place.
  if (last && daysOf(draft, last.end, old.start).length) {
    draft.put(last, next.word)
    draft.drop([next])
  }
  else {
    draft.confirm(next)
  }
}

const ways: Way[] = [
  ...dayWays,
  { example: '锦里不去了，改成文殊院', words: `${PLACE}${reason(24)}${becomes}[\\s：:“「]*${PLACE}`, apply: (draft, match) => replace(draft, match, true) },
  { example: '锦里涨价了，pass，去文殊院', words: `${PLACE}${reason(16)}${ends}[，\\s]*(?:就|直接|只好|干脆|我们)*[去到在]${PLACE}`, apply: (draft, match) => replace(draft, match, false) },
  { example: '原拟赴雅丹，内子晕车，遂至阳关', words: `${intends}[^〔〕，。\\n]{0,6}${PLACE}${reason(30)}${turnsTo}[^〔〕，。\\n]{0,6}${PLACE}`, apply: (draft, match) => replace(draft, match, true) },
  { example: '锦里那天封路，用文殊院顶上', words: `${PLACE}${reason(16)}${PLACE}(?:来|给)?${standsIn}`, apply: (draft, match) => replace(draft, match, true) },
  { example: '锦里→文殊院，没约上', words: `(?<=^|\\n)${PLACE}\\s*[→➡⇒]\\s*${PLACE}(?=[^〔\\n]{0,4}(?:〔[^\\n]{0,6})?(?:没|满|退|取消|关|停|改))`, apply: (draft, match) => replace(draft, match, false) },
  {
    example: '更正：第2天是才村，不是双廊 / 不是双廊，是才村 / 双廊应该是才村',
    words: `(?=不?是)(?<=(?:${takesBack}|${revises})[^。！\\n]{0,12}?)(?:(?<right>是${PLACE})[，\\s]*[而可]?(?:不是|没去)${PLACE}|不是${PLACE}[，\\s]*而?是${PLACE})|(?<=[上前]面[说写]?的)${PLACE}(?:应该|其实)?是${PLACE}`,
    apply(draft, match) {
      const [one, other] = placesOf(draft, match)
      // Only the wording that opens with 是 names the right place first; the other two end with it.
      const [right, wrong] = match.groups!.right ? [one, other] : [other, one]
      const last = wrong && draft.before(wrong, match.index).at(-1)
      if (!last || !right)
        return
      draft.put(last, right.word)
      const line = draft.text.lastIndexOf('\n', match.index) + 1
      const end = draft.text.indexOf('\n', match.index)
      // 更正：第2天写错了 opens no day, and 双廊是前年去的 tells of no visit.
      draft.strike(last.end <= line ? line : last.end, end < 0 ? draft.text.length : end)
    },
  },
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
      // A place named only in this sentence is changed on the spot. Otherwise its earlier mention
      // takes the other's word, and the one here is dropped so that it doesn't count twice.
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
      // Takes what stands from the name of that day up to the next day told. The sentence itself
      // stays, and names the day again with its new place.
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
      // With only blanks between, the place right after the strikethrough is the one chosen
      // instead.
      if (next && /^ *$/.test(draft.text.slice(end, next.start)))
        draft.confirm(next)
    },
  },
  {
    example: '碑林周一才开，取消',
    words: `${PLACE}${reason(16)}${ends}|${ends}[：:\\s]*${PLACE}`,
    apply(draft, match) {
      const [place] = placesOf(draft, match)
      // A place not named before is left alone here. Taking back from match.index on includes the
      // mention in this sentence, even where the refusal stands before it.
      if (place && draft.before(place, match.index).length && !compares.test(match[0]) && opensName.test(draft.text.slice(0, place.start)))
        draft.takeBack(place, match.index)
    },
  },
  { example: '老虎滩（已划掉）', words: `${PLACE}\\s*[（(]${ends}[）)]`, apply: (draft, { index = 0, 0: whole }) => draft.strike(index, index + whole.length) },
]

const patterns = ways.map(way => ({ ...way, pattern: new RegExp(way.words, 'gi') }))

/** Takes back and changes what was told before, wherever the text says so. */
export function edit(draft: Draft): void {
  // The marked text stays the same through every pass, so positions found late still fit the
  // draft, though a match may hold places that are struck by then.
  for (const { pattern, apply } of patterns) {
    for (const match of draft.marked.matchAll(pattern))
      apply(draft, match)
  }
}
