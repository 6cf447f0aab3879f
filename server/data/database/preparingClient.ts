import type { ClientConfig } from 'pg'
import { Client } from 'pg'

/** Long statements write many rows at once and don't come again. */
const LONGEST = 8000
const MOST = 1000

const names = new Map<string, string>()

function nameOf(text: string): string | undefined {
  const name = names.get(text)
  if (name || text.length > LONGEST || names.size === MOST)
    return name
  names.set(text, `s${names.size}`)
  return names.get(text)
}

/** Has a connection plan each statement once: for most of ours, planning takes longer than running. */
export class PreparingClient extends Client {
  constructor(config?: ClientConfig) {
    super(config)
    const query = this.query.bind(this) as (...given: unknown[]) => unknown
    const prepare = (statement: unknown, values?: unknown, ...more: unknown[]) => {
      const isOpen = statement && typeof statement === 'object' && 'text' in statement && !('name' in statement && statement.name) && Array.isArray(values) && values.length
      return query(isOpen ? { ...statement, name: nameOf(String(statement.text)) } : statement, values, ...more)
    }
    this.query = prepare as Client['query']
  }
}
