import type { Mention } from '../names'
import type { Span } from '../sense/wording'
import type { Time } from '../times'
import type { Length } from './lengths'
import { inWish, kindOf } from '../sense'
import { readTimes } from '../times'
import { weekday } from '../words'
import { lengthsIn } from './lengths'

const firstDay = /第[一1][天日]|头一?[天日]|首日/
const lastDay = /(?:最后|末)(?:那?一)?[天日]|最后那天|尾日/
const days = new RegExp(`${firstDay.source}|${lastDay.source}|第[二三四五六七八九十\\d]+[天日]|次日|${weekday}|大?[明后]天`, 'g')

/** Whatever is named in the text: the places, and what else tells of a day, an hour or a length. Each takes its time, and nobody names hundreds. */
export function thingsIn<Place extends Span>(text: string, places: readonly Place[]): (Place | Span & Partial<Length & Time>)[] {
  const found: ReturnType<typeof thingsIn<Place>> = [...places]
  const add = (kind: Span['kind'], all: readonly { start: number, end: number }[]) => found.push(...all.filter(({ start, end }) => !found.some(other => other.start < end && start < other.end)).map(one => ({ ...one, kind })))
  const named = [...text.matchAll(days)].map(({ 0: word, index }) => ({ word, start: index, end: index + word.length }))
  add('first', named.filter(({ word }) => firstDay.test(word)))
  add('last', named.filter(({ word }) => lastDay.test(word)))
  add('day', named)
  add('time', readTimes(text))
  add('length', lengthsIn(text))
  return found.sort((a, b) => a.start - b.start).slice(0, 200)
}

/** A place as the text names it, a day, an hour or a length, with how likely each of its meanings is: see `meanings`. */
export type Heard = Span & Partial<Length & Time> & { is: Record<string, number>, mention?: Mention }

export const hear = (text: string, mentions: readonly Mention[]): Heard[] => [...inWish.things(text, thingsIn(text, mentions.map(mention => ({ start: mention.start, end: mention.end, kind: kindOf(mention.named), mention }))))].map(([one, is]) => ({ ...one, is }))

export const meaningOf = ({ is }: Pick<Heard, 'is'>) => Object.keys(is).reduce((best, one) => is[one]! > is[best]! ? one : best)
