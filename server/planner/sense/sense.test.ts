/*
 * Checks what the learnt weights make of whole sentences: in wishes through `hear` and
 * `meaningOf`, in notes through `inNote` directly.
 */
import { expect, it } from 'vitest'
import { hear, meaningOf } from '../wish/things'
import { inNote } from './index'

/** The text with what each marked place means in it. */
function heard(marked: string): string {
  // Splitting at both brackets leaves the marked names at odd indexes; the parts before one add up
  // to its start.
  const parts = marked.split(/[〔〕]/)
  const text = parts.join('')
  const places = parts.flatMap((word, i) => i % 2 ? [{ word, start: parts.slice(0, i).join('').length, end: parts.slice(0, i + 1).join('').length, named: [] }] : [])
  return hear(text, places).flatMap(one => one.mention ? [meaningOf(one)] : []).join('')
}

it.each([
  ['〔乌镇〕商业味太重，给我换一个', '-'],
  ['〔西湖〕人再多也要去', '+'],
])('in a wish: %s', (marked, meaning) => expect(heard(marked)).toEqual(meaning))

it.each([
  ['晚上本想再去', '宽窄巷子', '，娃睡着了，改天吧', true],
  ['', '兵马俑', '人山人海，值', false],
  ['D2云冈，', '悬空寺', '没去', true],
])('in a note: %s%s%s', (before, name, after, isRefused) => {
  const place = { start: before.length, end: before.length + name.length, kind: 'sight' as const }
  // The map is keyed by the span object itself, so the same `place` must be passed and looked up.
  expect(inNote.things(before + name + after, [place]).get(place)!['-']! > 0.7).toBe(isRefused)
})
