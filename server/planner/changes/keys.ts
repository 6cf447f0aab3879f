import type { Draft } from './draft'
import { rolesIn, sayings } from '../roles'
import { isCity } from './draft'
import { verdictOf } from './headings'
import { linesOf } from './lines'

/** What can stand for a word of its own: 🖤, ☆, ○, *. */
const symbol = /[\p{So}\p{Extended_Pictographic}]|(?<![*/])\*(?![*/])/gu
/** More of them only adorn a text. */
const MOST = 12

/** 🟡没去, ☆=没去, 带*的没去成: what a sign means is told where no place stands, and the sign comes again beside one. */
function isExplained(draft: Draft, sign: string): boolean {
  const lines = linesOf(draft).filter(({ text }) => text.includes(sign))
  const keys = lines.filter(({ places }) => !places.some(place => !isCity(place)))
  return keys.length < lines.length && keys.some(({ text }) => text.split(sign).slice(1).some((told) => {
    const [label = ''] = told.match(/^[\s=＝:：是为的]*\p{L}+/u) ?? []
    return verdictOf(label) === 'no'
  }))
}

/** ❤️塔尔寺 ❤️莫家街 🖤商业巷 劝退 🖤动物园: of places with the same sign, what is said of some goes for all. */
function refusedBySign(draft: Draft): string[] {
  const bySign = new Map<string, boolean[]>()
  for (const { text, start, places } of linesOf(draft)) {
    const [sign] = text.trimStart().match(symbol) ?? []
    if (!places.length || !sign || !text.trimStart().startsWith(sign))
      continue
    const own = places.map(place => ({ start: place.start - start, end: place.end - start }))
    bySign.set(sign, [...bySign.get(sign) ?? [], rolesIn(text, own, sayings).size === own.length])
  }
  const refused = [...bySign].filter(([, all]) => all.length > 1 && all.filter(Boolean).length >= all.length / 2)
  const others = [...bySign].filter(([sign]) => !refused.some(([other]) => other === sign))
  return others.length && others.every(([, all]) => !all.some(Boolean)) ? refused.map(([sign]) => sign) : []
}

/** The signs that say no in this text alone. */
export function ownSigns(draft: Draft): string[] {
  const found = [...new Set(draft.text.match(symbol))]
  return found.length > MOST ? [] : [...new Set([...found.filter(sign => isExplained(draft, sign)), ...refusedBySign(draft)])]
}
