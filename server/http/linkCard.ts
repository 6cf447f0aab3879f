import type { Database } from '../data/database'
import type { SharedKind } from '../data/shared'
import { readShared } from '../data/shared'
import { writeForm } from '../pictures/form'
import { pictures } from '../pictures/urls'
import { escaped } from '../posters/draw'

/** Chats don't draw vectors, and leave out what is large. */
const form = writeForm({ width: 600, height: 600, format: 'jpeg' })

/** What chats show of a link before anybody opens it; nothing for what is private or gone. */
export async function linkCard(db: Database, kind: SharedKind, id: number, site: string): Promise<string> {
  const thing = await readShared(db, kind, id)
  if (!thing)
    return ''
  const picture = thing.picture || pictures.scene(`${kind}${id}`)
  const image = picture.startsWith('/') ? `${site}${picture}${picture.includes('?') ? '&' : '?'}${form}` : picture
  const facts = { title: thing.title, description: thing.note || thing.facts.join(' · '), image }
  return Object.entries(facts).map(([name, text]) => `<meta property="og:${name}" content="${escaped(text)}">`).join('')
}
