import type { ClientConfig } from 'pg'
import { Client } from 'pg'

/** Long statements write many rows at once and don't come again. */
const LONGEST = 8000
const MOST = 1000

const names = new Map<string, string>()
function done() {}

function nameOf(text: string): string | undefined {
  const name = names.get(text)
  if (name || text.length > LONGEST || names.size === MOST)
    return name
  names.set(text, `s${names.size}`)
  return names.get(text)
}

/** Has a connection plan each statement once: for most of ours, planning takes longer than running. */
export class PreparingClient extends Client {
  /** What a transaction asks side by side follows each other here: the driver takes one question at a time. */
  private answered: Promise<unknown> = Promise.resolve()

  constructor(config?: ClientConfig) {
    super(config)
    const query = this.query.bind(this) as (...given: unknown[]) => unknown
    const prepare = (statement: unknown, values?: unknown, ...more: unknown[]) => {
      const isOpen = statement && typeof statement === 'object' && 'text' in statement && !('name' in statement && statement.name) && Array.isArray(values) && values.length
      const ask = () => query(isOpen && this.plansOnce(String(statement.text)) ? { ...statement, name: nameOf(String(statement.text)) } : statement, values, ...more)
      // The pool wants to be called back, and lends a connection to one question alone.
      if (more.length)
        return ask()
      const answer = this.answered.then(ask)
      this.answered = answer.then(done, done)
      return answer
    }
    this.query = prepare as Client['query']
  }

  protected plansOnce(_text: string): boolean {
    return true
  }
}

/** In large tables, the best way through a list depends on what is looked for: lists are planned anew each time. */
export class ServerClient extends PreparingClient {
  protected override plansOnce(text: string): boolean {
    return !/ limit \$\d/.test(text)
  }
}
