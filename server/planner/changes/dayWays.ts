/*
 * Recognises sentences that move a place to another day or exchange two days, and records the
 * change in the draft. Each way pairs a pattern for the marked text with an apply, which typically
 * strikes the old mention and tells the place again under its new day at the end of the text.
 * Marked and plain text have the same length, so the positions of a match hold for both.
 */
import type { Draft } from './draft'
import type { Way } from './way'
import { rolesIn, sayings } from '../roles'
import { any } from '../roles/words'
import { isSame, PLACE } from './draft'
import { daysOf, placesOf } from './way'
import { day, dayKey, dayNames, moves, revises, swaps, takesBack } from './words'

/** The place leaves the days where it was named, and stands on another one that was told. */
function move(draft: Draft, match: RegExpMatchArray): void {
  const [place] = placesOf(draft, match)
  const day = match.groups!.day!
  // 石林周五去不成了，调到周六
  const clause = draft.text.slice(0, match.index).search(/[^，。；\n]*$/)
  // Two days in the clause, here 周五 and 周六, tell the move by themselves, so no earlier mention is
  // needed.
  const isOwn = daysOf(draft, clause, match.index! + match[0].length).length > 1
  // The day is called as the plan called it; one not told before is taken as written only if isOwn
  // holds or it ends in 天.
  const name = daysOf(draft, 0, match.index!).find(({ key }) => key === dayKey(day))?.name ?? (isOwn || day.endsWith('天') ? day : undefined)
  if (!place || !(isOwn || draft.before(place).length))
    return
  draft.forget(draft.before(place))
  // Without a name for the day the sentence stays, and with it the place where it is named now.
  if (!name)
    return
  draft.strike(match.index!, match.index! + match[0].length)
  draft.tell(name, place)
}
const onDay = new RegExp(`${PLACE}\\s*[→➡]?\\s*(?<day>${day})(?=[，。；（\\s]|$)`, 'gi')

/** What was told of one day belongs to another one. */
export const dayWays: Way[] = [
  {
    example: 'D1和D2对调 / 两天换一下',
    words: `(?:${day}[^〔〕，。\\n]{1,3}${day}|[两俩](?:天|个|(?=[对换调])))[^〔〕，。\\n]{0,8}?${swaps}|[说写搞弄记]反了(?![^。\\n]*${day})[^。\\n]*`,
    apply(draft, { index = 0, 0: whole }) {
      const told = daysOf(draft, 0, index)
      const named = daysOf(draft, index, index + whole.length)
      // 两天换一下 names no days, so the first two told are meant.
      const [first, second] = named.length ? named.map(day => told.find(({ key }) => key === day.key)) : told
      if (!first || !second)
        return
      // Only the names of the days change places; what was told under each stays where it is and
      // so lands on the other day.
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
      // A later mention that still stands will do, and telling the place again would name it
      // twice.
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
      // Only the clause right after the place is judged, without its day name.
      if (place && rolesIn(place.word + told.replace(dayNames, ''), [{ start: 0, end: place.word.length }], sayings).size)
        draft.drop([place])
    },
  },
  {
    example: '更正：中山陵放D1，总统府D2',
    words: `${revises}[^\\n]*`,
    apply(draft, { index = 0, 0: whole }) {
      // These matches count from the start of the line, while move needs positions in the whole
      // text.
      for (const match of whole.matchAll(onDay))
        move(draft, Object.assign(match, { index: match.index + index }))
    },
  },
]
