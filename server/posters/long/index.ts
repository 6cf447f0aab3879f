import type { Asker } from '../../fairLine'
import type { Settings } from '../../settings'
import type { Job } from './artist'
import { Buffer } from 'node:buffer'
import { createHash, randomUUID } from 'node:crypto'
import { mkdir, readdir, readFile, rm, stat } from 'node:fs/promises'
import { join, resolve } from 'node:path'
import QRCode from 'qrcode'
import sharp from 'sharp'
import { beside } from '../../beside'
import { fairLine } from '../../fairLine'
import { keptFiles } from '../../pictures/keptFiles'
import { roomForCode, WIDTH } from './pages'

/** Rises when plans are drawn in another way: what was kept until then is drawn anew. */
const STYLE = 6

const draw = beside<Job, void>(join(import.meta.dirname, 'artist.ts'))

/** Puts a code that opens the link where the drawing has room for it. */
async function withCode(drawing: Buffer, link: string): Promise<Buffer> {
  const { width, height } = await sharp(drawing).metadata()
  const scale = width / WIDTH
  const { left, bottom, size } = roomForCode()
  const code = await QRCode.toString(link, { type: 'svg', margin: 0, width: Math.round(size * scale), color: { dark: '#1d2b4f' } })
  return sharp(drawing)
    .composite([{ input: Buffer.from(code), left: Math.round(left * scale), top: Math.round(height - bottom * scale) }])
    // A little larger, but made in a quarter of the time.
    .jpeg({ quality: 84, optimiseCoding: false })
    .toBuffer()
}

const folderIn = ({ dataFolder }: Pick<Settings, 'dataFolder'>) => join(dataFolder, 'long')

const DAY = 86_400_000

/** Plans and their photos may have gone since: after a day they are drawn anew, for whoever may see them then. */
export async function dropLongPictures(settings: Pick<Settings, 'dataFolder'>): Promise<void> {
  const folder = folderIn(settings)
  for (const path of (await readdir(folder).catch(() => [])).map(name => join(folder, name))) {
    const facts = await stat(path).catch(() => undefined)
    if (facts && facts.mtimeMs < Date.now() - DAY)
      await rm(path, { force: true })
  }
}

/** Whole plans as one tall picture each, for chats: drawn once, and kept until the plan changes, or for a day. */
export function longPictures(settings: Pick<Settings, 'dataFolder'>) {
  const folder = folderIn(settings)
  const inTurn = fairLine({ places: 2 })
  const keep = keptFiles(folder, inTurn)

  /** The link is each reader's own: it holds the name by which he knows this server. */
  return async (plan: Job['plan'], content: Buffer, link: string, asker: Asker): Promise<Buffer> => {
    const name = `${plan.id}-${createHash('sha256').update(JSON.stringify([STYLE, plan])).update(content).digest('hex').slice(0, 24)}.jpg`
    const drawing = await keep(name, asker, async () => {
      const outdated = (await readdir(folder).catch(() => [])).filter(file => file.startsWith(`${plan.id}-`))
      await Promise.all(outdated.map(file => rm(join(folder, file), { force: true })))
      const path = resolve(folder, `.${randomUUID()}`)
      await mkdir(folder, { recursive: true })
      try {
        await draw({ dataFolder: settings.dataFolder, plan, content, path }, asker.who)
        return await readFile(path)
      }
      finally {
        await rm(path, { force: true })
      }
    })
    return inTurn(asker, () => withCode(drawing, link))
  }
}
