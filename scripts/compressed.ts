/*
 * A Vite plugin that, once the build is written, goes through its folder and writes a Brotli and a
 * gzip copy beside each text file of more than 1000 bytes. It learns the folder in
 * `configResolved`, which Vite calls before anything is written.
 */
import type { Plugin } from 'vite'
import { readdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'

/**
 * The keys become the endings: app.js gets app.js.br and app.js.gz. 11 and 9 are the highest
 * levels, slow but paid once per build.
 */
const packed = {
  br: (file: Buffer) => promisify(brotliCompress)(file, { params: { [constants.BROTLI_PARAM_QUALITY]: 11 } }),
  gz: (file: Buffer) => promisify(gzip)(file, { level: 9 }),
}

/** Lays a compressed copy beside every text file of the build, so that the server only hands it out. */
export function compressed(): Plugin {
  let folder = ''
  return {
    name: 'compressed',
    apply: 'build',
    configResolved: ({ build }) => void (folder = build.outDir),
    writeBundle: {
      order: 'post',
      sequential: true,
      async handler() {
        const names = await readdir(folder, { recursive: true })
        await Promise.all(names.filter(name => /\.(?:js|css|html|svg|json|webmanifest)$/.test(name)).map(async (name) => {
          const file = await readFile(join(folder, name))
          if (file.length > 1000)
            await Promise.all(Object.entries(packed).map(async ([ending, pack]) => writeFile(join(folder, `${name}.${ending}`), await pack(file))))
        }))
      },
    },
  }
}
