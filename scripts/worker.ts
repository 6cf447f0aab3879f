import type { Plugin } from 'vite'
import { createHash } from 'node:crypto'
import { readdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { transformWithOxc } from 'vite'

/** Films are the server's, and what `compressed` lays beside a file is the same file. */
const ofTheApp = /^(?!\.vite).*\.(?:js|css|html|svg|png|webp|webmanifest)$/
const hashed = /^assets\//

/** Builds the worker that keeps the app's files on the phone, from its source and the files of this build. */
export function worker(source: string): Plugin {
  let folder = ''
  return {
    name: 'worker',
    apply: 'build',
    configResolved: ({ build }) => void (folder = build.outDir),
    async writeBundle() {
      const names = (await readdir(folder, { recursive: true })).filter(name => ofTheApp.test(name)).sort()
      const files = Object.fromEntries(await Promise.all(names.map(async name =>
        [`/${name}`, hashed.test(name) ? '' : `sha256-${createHash('sha256').update(await readFile(join(folder, name))).digest('base64')}`])))
      const build = createHash('sha256').update(JSON.stringify(files)).digest('hex').slice(0, 16)
      const { code } = await transformWithOxc(await readFile(source, 'utf8'), source)
      await writeFile(join(folder, 'worker.js'), `const build = '${build}'\nconst files = ${JSON.stringify(files)}\n${code}`)
    },
  }
}
