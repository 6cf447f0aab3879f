import type { Asker } from '../fairLine'
import type { Settings } from '../settings'
import type { PictureForm } from './form'
import { Buffer } from 'node:buffer'
import { createHash } from 'node:crypto'
import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import sharp from 'sharp'
import { fairLine } from '../fairLine'
import { storePrefix } from '../services/bucket'
import { keyBelow, uploadAt } from '../uploads/folder'
import { drawnFile } from './drawings'
import { writeForm } from './form'
import { keptFiles } from './keptFiles'
import { openPicture } from './open'

/** For faces, tiles, cards, screens of one to three pixels a point, and the viewer in which people zoom. */
const widths = [120, 240, 400, 600, 750, 1200, 2000]

/** A drawing, or a photo's path. */
type Source = Buffer | string

async function widthFor(source: Source, { width, height }: PictureForm): Promise<number> {
  // A photo is looked at in any case: its sizes go with it.
  const shape = height || typeof source === 'string' ? (await sharp(source).metadata()).autoOrient : undefined
  const needed = shape ? Math.max(width, height * shape.width / shape.height) : width
  return widths.find(width => width >= needed) ?? widths.at(-1)!
}

/** Clean lines show what grain hides. */
const quality = { drawing: 80, photo: 72 }

async function draw(source: Source, width: number, format: PictureForm['format']): Promise<Buffer> {
  const isPhoto = typeof source === 'string'
  const picture = isPhoto ? (await openPicture(source, format === 'webp')).resize({ width, withoutEnlargement: true }) : sharp(source).resize(width)
  // A JPEG can't be transparent, and what is would turn black.
  const whole = format === 'jpeg' ? picture.flatten({ background: 'white' }) : picture
  return whole.toFormat(format, { quality: isPhoto ? quality.photo : quality.drawing }).toBuffer()
}

const nameOf = (source: Source, width: number, format: PictureForm['format']) => `${createHash('sha256').update(source).digest('hex').slice(0, 32)}-${width}.${format}`

const sizesIn = ({ dataFolder }: Settings) => join(dataFolder, 'sizes')

/** What was made of a photo goes with it. */
export async function dropSizes(settings: Settings, photo: string): Promise<void> {
  const names = widths.flatMap(width => (['webp', 'jpeg'] as const).map(format => nameOf(photo, width, format)))
  await Promise.all(names.map(name => rm(join(sizesIn(settings), name), { force: true })))
}

/** The pictures that this system shows, by their addresses, in any size: each is made once in a few widths, and kept. */
export function openGallery(settings: Settings) {
  // More at a time would hold up the files and answers that wait for the same processors, which server processes share.
  const places = settings.processes > 1 ? 2 : 3
  const keep = keptFiles(sizesIn(settings), fairLine({ places }))

  async function kept(source: Source, form: PictureForm, asker: Asker) {
    const width = await widthFor(source, form)
    return keep(nameOf(source, width, form.format), asker, () => draw(source, width, form.format))
  }

  async function fromBucket(key: string, form: PictureForm) {
    const reply = await fetch(`${storePrefix(settings) + key}?${writeForm(form)}`, { redirect: 'error', signal: AbortSignal.timeout(10_000) })
    return reply.ok ? Buffer.from(await reply.arrayBuffer()) : undefined
  }

  async function find(address: string, form: PictureForm, asker: Asker) {
    const key = settings.bucket && keyBelow(storePrefix(settings), address)
    if (key)
      return fromBucket(key, form)
    const source = uploadAt(settings, address) ?? drawnFile(address)
    return source ? kept(source, form, asker) : undefined
  }

  /** The bytes of a picture that this system drew or stored; undefined for any other address, and for what is no picture. */
  function read(address: string, form: PictureForm, asker: Asker): Promise<Buffer | undefined> {
    return find(address, form, asker).catch(() => undefined)
  }

  /** The same for a drawing that is at hand. */
  function resize(drawing: string, form: PictureForm, asker: Asker): Promise<Buffer | undefined> {
    return kept(Buffer.from(drawing), form, asker).catch(() => undefined)
  }

  /** The same as `read` for a drawing that has to be one file: a data URL, empty for what has no picture. */
  async function embed(address: string, width: number, height: number, asker: Asker): Promise<string> {
    const picture = await read(address, { width, height, format: 'jpeg' }, asker)
    return picture ? `data:image/jpeg;base64,${picture.toString('base64')}` : ''
  }

  return { read, resize, embed }
}

export type Gallery = ReturnType<typeof openGallery>
