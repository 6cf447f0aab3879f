import type { Plugin } from 'vite'
import { statSync } from 'node:fs'
import { join } from 'node:path'
import { pageDocuments } from '../server/http/documents.ts'

/** So many KB of code and styles may come before these pages show anything: on a slow line, each 20 cost a tenth of a second. */
const limits = { '/pages/index/index': 100, '/pages/travels/info': 130, '/pages/travels/third': 150 }

/** Tells when a build has made one of the first screens too heavy. It weighs what `compressed` has laid down. */
export function firstWeights(): Plugin {
  let folder = ''
  return {
    name: 'first-weights',
    apply: 'build',
    configResolved: ({ build }) => void (folder = build.outDir),
    writeBundle: {
      order: 'post',
      sequential: true,
      handler() {
        const documentOf = pageDocuments(folder)
        for (const [page, limit] of Object.entries(limits)) {
          const files = new Set(documentOf(page).match(/assets\/[^"]+\.(?:js|css)/g))
          const weigh = (file: string) => statSync(join(folder, `${file}.br`), { throwIfNoEntry: false })?.size ?? statSync(join(folder, file)).size
          const weight = [...files].reduce((sum, file) => sum + weigh(file), 0) / 1000
          if (weight > limit)
            this.warn(`${page} needs ${Math.round(weight)} KB before it shows anything, and ${limit} are its limit: look at what it has come to import.`)
        }
      },
    },
  }
}
