import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

const folder = join(import.meta.dirname, 'books')

/** The parts of the help, each with the number before its first article. Pages link to articles by their numbers, so none changes: new ones come at the end, or bring a number of their own. */
const helpFrom: Record<string, number> = { system: 0, plan: 20, plan_edit: 30 }

/** A file is a book: its title, a line about it, and chapters. It is named by its city or part of the help. */
export const books = readdirSync(folder).filter(file => file.endsWith('.md')).map((file) => {
  const code = file.slice(0, -3)
  const [head, ...chapters] = readFileSync(join(folder, file), 'utf8').split(/^## /m)
  const [title, ...note] = head!.split('\n')
  const before = helpFrom[code] ?? Number(code) * 10
  return {
    code,
    name: title!.replace(/^# /, ''),
    note: note.join('\n').trim(),
    chapters: chapters.map((chapter, i) => {
      const end = chapter.indexOf('\n')
      const [name, number] = chapter.slice(0, end).replace(/\}$/, '').split(' {#')
      return { id: Number(number ?? before + i + 1), book: code, name: name!, content: chapter.slice(end).trim() }
    }),
  }
})
