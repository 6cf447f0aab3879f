import { renameSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import process from 'node:process'
import { build } from 'vite'
import { clearBuilds, newBuild, shareBuild } from '../server/http/builds.mjs'
import { nameSource, SOURCE } from './prepare.mjs'

// npm run build: the app, in a folder of its own beside the builds that servers give out.

clearBuilds()
const folder = newBuild()
const unfinished = `${folder}.part`
try {
  const source = nameSource()
  await build({ logLevel: process.argv.includes('--quiet') ? 'warn' : 'info', build: { outDir: unfinished } })
  writeFileSync(join(unfinished, SOURCE), source)
  shareBuild(unfinished)
  renameSync(unfinished, folder)
}
catch (error) {
  console.error(error.message)
  rmSync(unfinished, { recursive: true, force: true })
  process.exitCode = 1
}
