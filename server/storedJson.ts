import { randomUUID } from 'node:crypto'

const mark = randomUUID()
const marked = new RegExp(`"${mark}(\\d+)"`, 'g')
let texts: string[] | undefined

/** JSON text from the database that goes into a reply as it is, without being parsed and written again. */
export class StoredJson {
  constructor(readonly text: string) {}

  toJSON(): unknown {
    return texts ? `${mark}${texts.push(this.text) - 1}` : JSON.parse(this.text)
  }
}

/** JSON.stringify that puts stored texts in their places. */
export function stringify(value: unknown): string {
  const held: string[] = texts = []
  try {
    const text = JSON.stringify(value)
    return held.length ? text.replace(marked, (_, index) => held[index]!) : text
  }
  finally {
    texts = undefined
  }
}
