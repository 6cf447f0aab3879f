import type { Heard } from './things'
import { atWork, readDates } from '../dates/ofTrip'
import { piecesOf } from '../reader/pieces'
import { meaningOf } from './things'

/** What is wished for one day of the trip, counted from 0, or from its end below that: 第三天去兵马俑. */
export interface ToldDay {
  day: number
  text: string
}

const LONGEST = 15
const MOST = 60
const WEEK = 7
const isLast = /^(?:最后|末日|尾日)/

/** From here on, the rest of the trip is spoken of: 第三天去兵马俑，其他你安排. */
const others = /[。！？!?\n]|[，,；;\s](?=其[他它余]|中间|另外|别的|剩下|还[想要有]|也(?:想|要)|不(?:想|要)|别|预算|人均|住|(?:然后|再|接着|之后)[^，。]{0,8}天)/

/** 故宫排在周一行不行？ */
const asks = /(?:[行可]不[行可]以?|好不好|[行好]吗|可以吗|怎么样)(?:[？?]|(?=[，。！!\s]|$))/g

/** 那我周一去拙政园 */
const speaker = /(?<=^|[，。！？\s])(?:那么?|所以)?(?:我们?|咱们?|俺们?)(?=[周第今明后下]|\d{1,2}[日号月])/g

/** Which day is meant for what, as far as the text says so, and how many days that makes. */
export function readToldDays(text: string, things: readonly Heard[], hasPlaces: (text: string) => boolean, today: number): { told: ToldDay[], count: number } {
  const pieces = text.replace(asks, '，').replace(speaker, '').split('\n').flatMap(line => piecesOf(line, hasPlaces))
  const told: ToldDay[] = []
  const [start] = readDates(text.replace('周末', '周六'), today)
  const meanings = new Map(things.map(thing => [text.slice(thing.start, thing.end), meaningOf(thing)]))
  let next = 0
  let count = 0
  for (const [i, { mark }] of pieces.entries()) {
    // 留一天去迪士尼 tells how long, 一天故宫，一天长城 tells which.
    const isAlone = mark?.inTurn && pieces.filter(piece => piece.mark?.kind === mark.kind).length < 2
    // Of a twentieth day nobody speaks: … night. 20年没回来了; and 成都重庆5日 is a length.
    if (!mark || isAlone || (mark.day ?? 0) > LONGEST || /^\d+日$/.test(mark.name) || (atWork.test(mark.rest) && pieces.slice(i + 1).some(({ mark }) => mark)))
      continue
    const dayOf = () => {
      if (mark.day !== undefined)
        return Math.max(mark.day - 1, 0)
      // 第一天甲秀楼，第三天青岩，中间那天随意
      if (mark.name.startsWith('中间'))
        return Math.max(Array.from({ length: next }).findIndex((_, day) => !told.some(one => one.day === day)), 0)
      if (isLast.test(mark.name))
        return -mark.count
      const [date] = readDates(mark.name, today)
      if (date === undefined || start === undefined)
        return next || Number(mark.follows)
      // 周五开会，周六到成都: that Friday isn't of the trip. 3号 of a later trip is.
      return date >= start ? date - start : start - date < WEEK ? Infinity : (readDates(mark.name, start)[0] ?? start) - start
    }
    const day = dayOf()
    // Another date than those of the trip.
    if (day > MOST || day < -MOST)
      continue
    next = day < 0 ? next && next + mark.count : day + mark.count
    count = Math.max(count, next)
    // A heading speaks of the lines below.
    const below = pieces.slice(i + 1).findIndex(({ mark }) => mark)
    // 周日晚上的船走，想去西湖: what is said after that is no more of this day than of any other.
    const meaning = pieces[i]!.isBehind ? undefined : meanings.get(mark.name)
    const said = meaning === '<' ? pieces[i - 1]?.whole.split(/[，。]/).at(-1) : mark.rest.split(meaning === 'x' ? /[，。]/ : others)[0]
    const own = said || pieces.slice(i + 1, below < 0 ? undefined : i + 1 + below).map(({ whole }) => whole).join('，')
    // 前两天潜水 may mean either of them.
    if (mark.count < 2)
      told.push({ day, text: own })
  }
  return { told, count }
}
