import type { TravelNote } from './index'
import { withoutStrokes } from './strokes'

/** The note with what it says in the letters of its writer: it was read in those of the tables here, each in its place. */
export function asWritten(note: TravelNote, text: string, written: string): TravelNote {
  const original = (told: string) => withoutStrokes(told).split(/([，\n])/).map((part) => {
    const at = text.indexOf(part)
    return at < 0 ? part : written.slice(at, at + part.length)
  }).join('')
  const days = note.days.map(entries => entries.map((entry) => {
    if (entry.kind === 'place')
      return { ...entry, word: original(entry.word), note: original(entry.note) }
    return entry.kind === 'text' ? { ...entry, text: original(entry.text) } : entry
  }))
  return { ...note, title: original(note.title), days }
}
