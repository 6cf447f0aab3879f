import type { Buffer } from 'node:buffer'
import type { Asker } from '../../fairLine'
import { join } from 'node:path'
import { beside } from '../../beside'
import { fairLine } from '../../fairLine'
import { openPicture, shrunkTo } from '../../pictures/open'

/** A page of small print can be read from so many pixels. More only take longer: a phone's photo has twelve times as many. */
const PIXELS = 4_000_000

/** Between Chinese letters and signs they are the reader's own. */
const blanks = /(?<=[\u3000-\u9FFF\uFF00-\uFFEF]) +(?=[\u3000-\u9FFF\uFF00-\uFFEF])/g

const inTurn = fairLine({ places: 2 })
const recognise = beside<Buffer, string>(join(import.meta.dirname, 'recognise.ts'))

async function madeSmall(file: Buffer, pixels: number): Promise<Buffer> {
  return (await shrunkTo(pixels, await openPicture(file, false))).greyscale().png({ compressionLevel: 1 }).toBuffer()
}

/** The lines of text in a picture, which is fetched when its turn has come; nothing for what isn't one that can be read. */
export async function readPicture(fetch: () => Promise<Buffer | undefined>, asker: Asker, pixels = PIXELS): Promise<string[] | undefined> {
  const text = await inTurn(asker, async () => {
    const file = await fetch()
    return file && recognise(await madeSmall(file, pixels), asker.who)
  }).catch(() => undefined)
  return text?.split('\n').map(line => line.replace(blanks, '').trim()).filter(Boolean)
}
