import { partOfDay, readWeekday, weekday } from '../words'

const near = ['今天', '明天', '后天', '大后天']
/** 周三, and not 周三闭馆 or 每周三. */
const weekdayOfTrip = `(?<!每)(?<next>下+)?(?<weekday>${weekday})(?!闭|不开|休馆|结束)`
const named = new RegExp(`${weekdayOfTrip}|(?<near>[今明][天早晚]|大?后[天晚])`, 'g')

/** 周六到下周二, 周六周日: days in one breath belong together. */
const link = new RegExp(`^${partOfDay}?\\s*(?:[到至、和跟与+＋~～-]\\s*)?$`)
/** 周五晚上到, 周日回: such a day is part of the trip, whatever it was named for before. */
const travels = new RegExp(`^(?:${partOfDay}|下班)*[^，。！？；,!?\\s]{0,3}?(?:[到抵走回返飞去]|落地|出发|动身|下班)`)
/** 周日到家, 周三走: whatever is told after it, the trip ends there. */
const ends = new RegExp(`^${partOfDay}*[^，。！？；,!?\\s]{0,6}?[走回返飞离]`)

/** What takes a day away from the trip. */
export const atWork = /^[^，。；！？,!?]{0,9}(?:出差|开会|培训|上班|考试|面试|答辩|参展|会议)(?!后|完|结束)/

/** 待到周日 */
export const staysUntil = /[玩待住呆休假]到$/

/** 去苏州，周日回 tells no day to begin on. */
const comesBack = new RegExp(`^${partOfDay}*[^，。！？；,!?\\s]{0,6}?[回返]`)

const behind = (text: string, { index, 0: name }: RegExpExecArray) => text.slice(index + name.length)
const isLinked = (text: string, one?: RegExpExecArray, next?: RegExpExecArray) => !!one && !!next && link.test(text.slice(one.index + one[0].length, next.index))

/** The days that go by a name, 今天 or 周五, counted from today, the first of them first. */
export function readNamedDays(text: string, today: Date): number[] {
  const found = ofTrip(text, [...text.matchAll(named)])
  if (found.length === 1 && comesBack.test(behind(text, found[0]!)))
    return []
  // 周三到武汉出差，周四空着: the trip is the day that is his own.
  const isOwn = found.map(match => !atWork.test(behind(text, match)))
  const days = inTurn(found, today).filter((_, i) => isOwn[i] || !isOwn.includes(true, i)).sort((a, b) => a - b)
  if (!days.length || days.at(-1)! - days[0]! < 3)
    return days
  // 周一到重庆周三走，洪崖洞周二晚上: all of one week, which begins with the day that leaves the fewest to the last.
  const end = found.findLastIndex((match, i) => ends.test(behind(text, match)) || staysUntil.test(text.slice(0, match.index)) || isLinked(text, found[i - 1], match))
  const alone = found.flatMap(match => inTurn([match], today))
  const weeks = alone.map(first => alone.map(day => first + ((day - first) % 7 + 7) % 7)).filter(week => end < 0 || week[end] === Math.max(...week))
  return [...weeks.map(week => week.sort((a, b) => a - b)), days].reduce((best, week) => week.at(-1)! - week[0]! < best.at(-1)! - best[0]! ? week : best)
}

/** 周五答辩，周六到下周二去武汉: what else happens on a day beside them doesn't make it one of the trip's. */
function ofTrip(text: string, found: readonly RegExpExecArray[]): readonly RegExpExecArray[] {
  const linked = found.filter((match, i) => isLinked(text, found[i - 1], match) || isLinked(text, match, found[i + 1]))
  return linked.length ? found.filter(match => linked.includes(match) || travels.test(behind(text, match))) : found
}

/** Each comes after the one before. */
function inTurn(found: readonly RegExpMatchArray[], today: Date): number[] {
  let last = -1
  return found.map(({ groups }) => {
    if (groups!.near)
      return last = near.indexOf(groups!.near.replace(/[早晚]/, '天'))
    const wanted = readWeekday(groups!.weekday!) + 1
    const from = Math.max(last, 0)
    const coming = from + (wanted - today.getUTCDay() - from % 7 + 14) % 7
    // 下周五 is the one of the week that follows.
    return last = groups!.next && last < 0 && coming + (today.getUTCDay() || 7) <= 7 ? coming + 7 : coming
  })
}
