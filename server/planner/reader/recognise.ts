import type { Buffer } from 'node:buffer'
import type { Worker } from 'tesseract.js'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import { createWorker, OEM } from 'tesseract.js'
import { workBeside } from '../../beside'

/** In ms. */
const LONGEST = 30_000

function startReader(): Promise<Worker> {
  const data = dirname(createRequire(import.meta.url).resolve('@tesseract.js-data/chi_sim'))
  return createWorker('chi_sim', OEM.LSTM_ONLY, {
    langPath: join(data, '4.0.0_best_int'),
    cacheMethod: 'none',
    gzip: true,
    // Without it, one file that can't be read ends the process. Whoever waits hears of it all the same.
    errorHandler: () => {},
  })
}

/** It takes its time to start: it does so before the first picture comes. */
let resting: Promise<Worker> | undefined = startReader()

workBeside(async (picture: Buffer) => {
  const coming = resting ?? startReader()
  resting = undefined
  const reader = await coming
  try {
    const tooLong = new Promise<never>((_, reject) => setTimeout(reject, LONGEST, new Error('The picture takes too long')).unref())
    const { data } = await Promise.race([reader.recognize(picture), tooLong])
    resting = Promise.resolve(reader)
    return data.text
  }
  catch (error) {
    void reader.terminate()
    throw error
  }
})
