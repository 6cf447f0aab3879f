import type { Mention } from '../names'
import { refusedInWish } from '../sense'
import { knownBefore } from './known'
import { sharesDays } from './stayDays'
import { refusedIn } from './verdicts'

const isCity = ({ named }: Mention) => named.every(({ kind }) => kind === 'city' || kind === 'town')

/** The places that are named, and not wished for. */
export function refusedPlaces(text: string, mentions: readonly Mention[]): Set<Mention> {
  const cities = mentions.filter(isCity)
  // 妈：丽江。爸：大理。别吵了，各两天: they see them all.
  const shared = sharesDays(text, cities) ? cities : []
  const refused = new Set([...refusedInWish(text, mentions), ...refusedIn(text, mentions)])
  const known = knownBefore(text, mentions)
  const isRefused = (mention: Mention) => known.get(mention) ?? (refused.has(mention) && !shared.includes(mention))
  // 前任在重庆，所以重庆除外: of a place that is named twice, the last word counts.
  return new Set(mentions.filter(({ word }) => isRefused(mentions.findLast(other => other.word === word)!)))
}
