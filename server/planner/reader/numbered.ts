import type { Mark, Piece } from './marks'

export const isLast = /^(?:最后|末日|尾日)/

const laterToday = /^(?:中午|下午|傍晚|晚上)/

/** The days of what is told from its end, 最后一天灵隐，前一天西溪, and of what begins with a day 0, by the numbers that they have in the trip. */
export function numbered(pieces: readonly Piece[], hasStops: (text: string) => boolean): readonly Piece[] {
  const marked = pieces.flatMap(({ mark }) => mark && !mark.since ? [mark] : [])
  const renumber = (dayOf: (mark: Mark) => Partial<Mark>) => pieces.map(piece => marked.includes(piece.mark!) ? { ...piece, mark: { ...piece.mark!, ...dayOf(piece.mark!) } } : piece)
  if (marked.length && isLast.test(marked[0]!.name) && marked.some(({ precedes }) => precedes))
    return renumber(mark => ({ day: marked.length - marked.indexOf(mark), precedes: false, inTurn: false, isDoubtful: false }))
  // 今天到了开罗。今天看了金字塔。今天睡觉: a message a day.
  const told = marked.filter(({ fromToday }) => fromToday !== undefined)
  const isDaily = told.length > 2 && told.every(({ fromToday, rest }, i) => (!fromToday || (fromToday === 1 && i === told.length - 1)) && !(i && laterToday.test(rest)))
  if (isDaily && told.filter(({ rest }) => hasStops(rest)).length > 1)
    return renumber(mark => told.includes(mark) ? { day: told.indexOf(mark) + 1, fromToday: undefined, isDoubtful: false } : {})
  // Day0 周五晚上到，解放桥看灯
  const start = pieces.findIndex(({ mark }) => mark?.day === 0)
  const end = pieces.findIndex(({ mark }) => mark?.day === 1)
  const isDay = start >= 0 && pieces.slice(start, Math.max(end, start + 1)).some(({ whole }) => hasStops(whole))
  return isDay ? renumber(({ day }) => ({ day: day === undefined ? day : day + 1 })) : pieces
}
