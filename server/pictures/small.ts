import { readFileSync } from 'node:fs'
import { join } from 'node:path'

const folder = join(import.meta.dirname, '../../public/static/images')

/** One of the app's small drawings as an address that holds the drawing itself: it needs no request of its own. */
export function smallPicture(name: string): string {
  return `data:image/svg+xml,${encodeURIComponent(readFileSync(join(folder, `${name}.svg`), 'utf8'))}`
}
