import type { Buffer } from 'node:buffer'
import type { Worker } from 'tesseract.js'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import { createWorker, OEM } from 'tesseract.js'
import { workBeside } from '../../beside'

/** In ms. */
const LONGEST = 30_000

/** It takes its time to start. */
let resting: Worker | undefined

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

workBeside(async (picture: Buffer) => {
  const reader = resting ?? await startReader()
  resting = undefined
  try {
    const tooLong = new Promise<never>((_, reject) => setTimeout(reject, LONGEST, new Error('The picture takes too long')).unref())
    const { data } = await Promise.race([reader.recognize(picture), tooLong])
    resting = reader
    return data.text
  }
  catch (error) {
    void reader.terminate()
    throw error
  }
})
