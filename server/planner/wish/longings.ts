import type { Sight } from '../../services/gazetteer/tables'
import { sights, wants } from '../../services/gazetteer/tables'
import { stationLabels } from '../../services/labels'
import { coloursOf, isWithin } from '../days/habits'
import { refusedIn } from './verdicts'

type Months = [first: number, last: number]

/** What somebody wants to find wherever he goes: the sea, snow, a good breakfast. */
export interface Longing {
  /** As he said it. */
  word: string
  /** The first of them have the most of it. */
  cities: string[]
  /** One of these answers it, the more the better; none where the whole city does. */
  places: ReadonlyMap<Sight, number>
  /** When there is any of it; always, where nothing is told. */
  months?: Months
  /** Places with a time of their own for it: rape flowers are in July on the plateau. */
  seasons?: ReadonlyMap<Sight, Months>
  /** Any town has some, whether we know it or not: nobody travels on for a bar. */
  isEverywhere?: boolean
  /** The day that he named for it, from 0, or from the end of the trip below that. */
  on?: number
}

/** Flowers, leaves and birds: where there are any, and when. */
export const colours = new Map<string, Map<Sight, Months>>()
for (const [sight, own] of coloursOf) {
  for (const { word, months } of own)
    colours.set(word, (colours.get(word) ?? new Map()).set(sight, months))
}

/** When it is to be seen there; always, where nobody tells. */
export const seasonAt = ({ months, seasons }: Pick<Longing, 'months' | 'seasons'>, sight: Sight): Months => seasons?.get(sight) ?? months ?? [1, 12]
export const isTimeFor = (longing: Pick<Longing, 'months' | 'seasons'>, sight: Sight, month: number) => isWithin(seasonAt(longing, sight), month)

/** What is said of a museum or a fair doesn't make it one: a zoo above the sea is no day at the beach. */
const isShut = /^(?:博物馆|乐园)$/

/** Places known for it answer it best, then those that are called so, and at last those of which it's told. */
function placesOf({ words, places, finds }: typeof wants[number]): Map<Sight, number> {
  const names = places.split(' ')
  const pattern = new RegExp(finds || '^$')
  const kinds = new Set(sights.flatMap(({ name, label }) => names.includes(name) ? [label] : []))
  const isTold = ({ label, name, note }: Sight) => !stationLabels.includes(label) && (!places || kinds.has(label) || !isShut.test(label)) && pattern.test(`${label} ${name} ${note}`)
  return new Map(sights.flatMap((sight) => {
    const suits = names.includes(sight.name) || coloursOf.get(sight)?.some(({ word }) => words.split(' ').includes(word)) ? 3 : pattern.test(`${sight.label} ${sight.name}`) ? 2 : isTold(sight) ? 1 : 0
    return suits ? [[sight, suits]] : []
  }))
}

/** Those of the places that answer it best. */
export function bestFor({ places }: Pick<Longing, 'places'>, among: readonly Sight[]): Sight[] {
  const most = Math.max(1, ...among.map(sight => places.get(sight) ?? 0))
  return among.filter(sight => places.get(sight) === most)
}

const table = wants.map((want) => {
  const { words, cities, places, months, like, everywhere } = want
  const names = places.split(' ')
  const [first, last] = months.split('-').map(Number)
  return { words: words.split(' '), like: like.split(' '), months: first && last ? [first, last] as Months : undefined, isEverywhere: everywhere === 'x', cities: cities.split(' '), places: placesOf(want), seasons: new Map(words.split(' ').flatMap(word => [...colours.get(word) ?? []])), names }
})

/** 不想看海了，天天住海边: beside a refusal, only what is wished for in so many words counts. */
const wished = /(?:[想要去找]|喜欢)[^，。]{0,3}$/

/** 乌镇去不了，去个差不多的: what that one is known for. */
const likeOthers = /差不多|类似|平替|替代|相似|[那这][样种]的/

/** Of 没见过雪 and 能看到海 the table has the end alone, which is no word to repeat. */
const isFragment = /^[过场到要有]/

export const segmenter = new Intl.Segmenter('zh', { granularity: 'word' })

/** 看海河夜景 doesn't speak of the sea: the word ends within another one. Of one letter, it is a word of its own: 没见过海. */
function standingIn(text: string): (start: number, end: number) => boolean {
  const starts = new Set([...segmenter.segment(text)].map(({ index }) => index).concat(text.length))
  // 25日出成绩 tells a date.
  return (start, end) => starts.has(end) && (end - start > 1 || starts.has(start)) && !(text[start] === '日' && /\d/.test(text[start - 1] ?? ''))
}

/** The text without the names in it; `others` are those where he doesn't go. */
export function readLongings(text: string, others: readonly string[] = []): { longings: Longing[], refused: Longing[] } {
  const longings: Longing[] = []
  const not: Longing[] = []
  const stands = standingIn(text)
  const models = likeOthers.test(text) ? others : []
  const said = table.map(({ words }) => words.flatMap((word) => {
    for (let start = text.indexOf(word); start >= 0; start = text.indexOf(word, start + 1)) {
      if (stands(start, start + word.length))
        return [{ word, start, end: start + word.length }]
    }
    return []
  }))
  // 云海 is no sea.
  const isPart = ({ start, end }: { start: number, end: number }) => said.flat().some(other => other.start <= start && other.end >= end && other.end - other.start > end - start)
  const against = new Set([...refusedIn(text, said.flat())].map(({ word }) => word))
  const isRefused = (word: string) => against.has(word)
  for (const [i, { words, like, names, ...answers }] of table.entries()) {
    const isAlike = like.some(name => models.includes(name)) || names.some(name => models.includes(name))
    const found = said[i]!.filter(word => !isPart(word)).map(({ word }) => word)
    const isWished = (word: string) => !isRefused(word) && (!found.some(isRefused) || wished.test(text.slice(0, text.indexOf(word))))
    const [word = isAlike ? words[0] : undefined] = found.filter(isWished).sort((a, b) => b.length - a.length)
    // Who wants to see 银杏 isn't sent to maples as long as there is any.
    const own = colours.get(word ?? '')
    if (word)
      longings.push({ word: isFragment.test(word) ? words[0]! : word, ...answers, places: own ? new Map([...answers.places, ...[...own.keys()].map(sight => [sight, 4] as const)]) : answers.places, seasons: own ?? answers.seasons })
    else if (found[0])
      // Whoever wants no show may like a temple where there is one, too.
      not.push({ word: found.find(isRefused) ?? found[0], ...answers, places: new Map([...answers.places].filter(([, suits]) => suits > 1)) })
  }
  return { longings, refused: not }
}
