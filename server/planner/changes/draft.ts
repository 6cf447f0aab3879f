import type { Mention, Named } from '../names'
import { day } from './words'

/** Between its letters, a word is struck out: whoever looks for a name finds none, and the letters stay for those who read them. */
const STROKE = '\u2060'

/** Behind a place, it says that whoever speaks has decided: no word around it counts against a visit. */
const SURE = '\u2061'

export const withoutStrokes = (text: string) => text.replaceAll(STROKE, '').replaceAll(SURE, '')
export const isSure = (text: string, { end }: { end: number }) => text[end] === SURE
export const isStruck = (text: string) => text.includes(STROKE)
/** The text without what was struck out. */
export const standing = (text: string) => text.replace(new RegExp(`(?:.${STROKE})+`, 'gsu'), ' ')

/** A place in a marked text, whichever it is. */
export const PLACE = '〔＿*〕'

/** Where a day begins: after a sign, or as a number that nothing else has. */
const nextDay = new RegExp(`(?<=[\\s，。；！]|然后)${day}`, 'i')

const placeOf = (named: Named) => named.kind === 'sight' ? named.sight : named.kind === 'city' ? named.city : named.kind === 'dish' ? named.dish : named.name

/** A text whose places can be taken back and changed. */
export class Draft {
  /** Every place looks like 〔＿〕 there, and stands where it stands in the text. */
  readonly marked: string
  readonly #struck: [start: number, end: number][] = []
  readonly #instead: { start: number, end: number, word: string }[] = []

  constructor(readonly text: string, readonly places: readonly Mention[]) {
    this.marked = places.reduceRight((marked, { start, end }) => `${marked.slice(0, start)}〔${'＿'.repeat(end - start - 2)}〕${marked.slice(end)}`, text.replace(/[〔〕＿]/g, ' '))
  }

  /** The places from one sign of the text to another that still stand. */
  within(start: number, end = this.text.length): Mention[] {
    return this.places.filter(place => place.start >= start && place.end <= end && this.stands(place))
  }

  stands = (part: { start: number, end: number }): boolean => !this.#struck.some(([start, end]) => start <= part.start && part.end <= end)

  /** The same place, named before. */
  before(place: Mention, start = place.start): Mention[] {
    return this.within(0, start).filter(other => isSame(place, other))
  }

  strike(start: number, end: number): void {
    this.#struck.push([start, end])
  }

  drop(places: readonly { start: number, end: number }[]): void {
    places.forEach(({ start, end }) => this.strike(start, end))
  }

  /** They are named again where they were taken back. */
  forget(places: readonly Mention[]): void {
    this.drop(places)
    places.forEach(place => this.put(place, ''))
  }

  /** A place that is taken back is named no more before that, nor in the rest of the line, 户部巷不去了，欣欣说户部巷坑, unless another day begins: D2补上户部巷. */
  takeBack(place: Mention, at = place.start): void {
    const from = Math.max(place.end, at)
    const [told = ''] = this.text.slice(from).split('\n')
    const day = told.search(nextDay)
    this.forget(this.before(place, at))
    this.drop(this.within(at, from + (day < 0 ? told.length : day)).filter(other => isSame(place, other)))
  }

  confirm({ end }: Mention): void {
    this.put({ start: end, end }, SURE)
  }

  /** Another word takes the place of what stands there. */
  put({ start, end }: { start: number, end: number }, word: string): void {
    this.#instead.push({ start, end, word })
  }

  /** Places that were named, and don't stand anywhere. */
  dropped(): Mention[] {
    return this.places.filter(place => !this.places.some(other => this.stands(other) && !this.#instead.some(({ start, end }) => start === other.start && end === other.end) && isSame(place, other)))
  }

  /** The place is told once more, of another day. */
  tell(day: string, place: Mention): void {
    this.put({ start: this.text.length, end: this.text.length }, `\n${day} ${place.word}${SURE}`)
  }

  toString(): string {
    const cuts = this.#instead.toSorted((a, b) => a.start - b.start)
    const parts = cuts.map(({ start, word }, i) => this.#copy(cuts[i - 1]?.end ?? 0, start) + word)
    return parts.join('') + this.#copy(cuts.at(-1)?.end ?? 0, this.text.length)
  }

  #copy(from: number, to: number): string {
    const struck = this.#struck.filter(([start, end]) => start < to && end > from)
    if (!struck.length)
      return this.text.slice(from, to)
    let at = from
    return [...this.text.slice(from, to)].map((letter) => {
      at += letter.length
      return struck.some(([start, end]) => start < at && at <= end) && letter !== '\n' ? letter + STROKE : letter
    }).join('')
  }
}

/** 云冈 is 云冈石窟. */
export function isSame(one: Mention, other: Mention): boolean {
  const places = other.named.map(placeOf)
  return one.named.some(named => places.includes(placeOf(named)))
}

export const isCity = ({ named }: Mention) => named.every(({ kind }) => kind !== 'sight')
