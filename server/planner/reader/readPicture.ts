import type { Buffer } from 'node:buffer'
import type { Worker } from 'tesseract.js'
import type { Asker } from '../../fairLine'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import { fairLine } from '../../fairLine'
import { openPicture } from '../../pictures/open'
import { staff } from '../../staff'

/** A page of small print can be read from so many pixels. More only take longer: a phone's photo has twelve times as many. */
const PIXELS = 4_000_000
const LONGEST = 30_000

/** Between Chinese letters and signs they are the reader's own. */
const blanks = /(?<=[\u3000-\u9FFF\uFF00-\uFFEF]) +(?=[\u3000-\u9FFF\uFF00-\uFFEF])/g

const inTurn = fairLine({ places: 2 })

async function hire(): Promise<Worker> {
  const { createWorker, OEM } = await import('tesseract.js')
  const data = dirname(createRequire(import.meta.url).resolve('@tesseract.js-data/chi_sim'))
  return createWorker('chi_sim', OEM.LSTM_ONLY, {
    langPath: join(data, '4.0.0_best_int'),
    cacheMethod: 'none',
    gzip: true,
    // Without it, one file that can't be read ends the process. Whoever waits hears of it all the same.
    errorHandler: () => {},
  })
}

const lend = staff(hire, reader => reader.terminate())

async function madeSmall(file: Buffer): Promise<Buffer> {
  const picture = await openPicture(file, false)
  const { width, height } = (await picture.metadata()).autoOrient
  const scale = Math.min(1, Math.sqrt(PIXELS / width / height))
  return picture.resize(Math.ceil(width * scale)).greyscale().png({ compressionLevel: 1 }).toBuffer()
}

async function recognise(file: Buffer | undefined): Promise<string | undefined> {
  const small = file && await madeSmall(file)
  if (!small)
    return undefined
  return lend(async (reader) => {
    const tooLong = new Promise<never>((_, reject) => setTimeout(reject, LONGEST, new Error('The picture takes too long')).unref())
    const { data } = await Promise.race([reader.recognize(small), tooLong])
    return data.text
  })
}

/** The lines of text in a picture, which is fetched when its turn has come; nothing for what isn't one that can be read. */
export async function readPicture(fetch: () => Promise<Buffer | undefined>, asker: Asker): Promise<string[] | undefined> {
  const text = await inTurn(asker, async () => recognise(await fetch())).catch(() => undefined)
  return text?.split('\n').map(line => line.replace(blanks, '').trim()).filter(Boolean)
}
