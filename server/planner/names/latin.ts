import { pinyin } from 'pinyin-pro'
import { english } from '../../services/gazetteer/tables'

export const sound = (word: string) => pinyin(word, { toneType: 'none', separator: '', nonZh: 'removed' }).replaceAll('ü', 'u')

/** Shorter ones are words of other languages. */
const LEAST = 5

/** How somebody writes the name who has no Chinese letters at hand, or whose friends read none: lingyinsi, Lingyin Temple, Lingyinsi Temple. */
export function inLatin(word: string): string[] {
  if (!/^[\u4E00-\u9FA5]{2,}$/.test(word))
    return []
  const whole = sound(word)
  const named = english.filter(({ kind }) => word.endsWith(kind)).flatMap(({ kind, words }) => {
    const stem = sound(word.slice(0, -kind.length))
    return stem ? words.split(' ').flatMap(kind => [`${stem}${kind}`, `${whole}${kind}`]) : []
  })
  return [whole, ...named].filter(word => word.length >= LEAST)
}
