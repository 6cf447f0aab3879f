import type { Buffer } from 'node:buffer'
import type { Worker } from 'tesseract.js'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import { pictureSize } from './pictureSize'

/** Unpacked, a larger picture would take more memory than a server can spare. */
const MOST_PIXELS = 50_000_000
/** A reader that nobody needs gives its memory back. */
const REST = 60_000
const LONGEST = 60_000

/** Between Chinese letters and signs they are the reader's own. */
const blanks = /(?<=[\u3000-\u9FFF\uFF00-\uFFEF]) +(?=[\u3000-\u9FFF\uFF00-\uFFEF])/g

let reader: Promise<Worker> | undefined
let resting: NodeJS.Timeout | undefined
let last: Promise<unknown> = Promise.resolve()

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

async function dismiss() {
  const gone = reader
  reader = undefined
  await (await gone?.catch(() => undefined))?.terminate()
}

async function recognise(file: Buffer): Promise<string> {
  clearTimeout(resting)
  const worker = await (reader ??= hire())
  const tooLong = new Promise<never>((_, reject) => setTimeout(reject, LONGEST, new Error('The picture takes too long')).unref())
  const { data } = await Promise.race([worker.recognize(file), tooLong])
  return data.text
}

/** The lines of text in a picture, one picture at a time; nothing for what isn't a picture of a kind and size that can be read. */
export async function readPicture(file: Buffer): Promise<string[] | undefined> {
  const size = pictureSize(file)
  if (!size?.width || !size.height || size.width * size.height > MOST_PIXELS)
    return undefined
  const turn = last.then(() => recognise(file))
  last = turn.catch(dismiss)
  try {
    return (await turn).split('\n').map(line => line.replace(blanks, '').trim()).filter(Boolean)
  }
  catch {
    return undefined
  }
  finally {
    clearTimeout(resting)
    resting = setTimeout(dismiss, REST).unref()
  }
}
