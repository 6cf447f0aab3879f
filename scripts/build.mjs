import { renameSync, rmSync } from 'node:fs'
import process from 'node:process'
import { build } from 'vite'
import { clearBuilds, newBuild, shareBuild } from '../server/http/builds.mjs'

// npm run build: the app, in a folder of its own beside the builds that servers give out.

clearBuilds()
const folder = newBuild()
const unfinished = `${folder}.part`
try {
  await build({ logLevel: process.argv.includes('--quiet') ? 'warn' : 'info', build: { outDir: unfinished } })
  shareBuild(unfinished)
  renameSync(unfinished, folder)
}
catch (error) {
  console.error(error.message)
  rmSync(unfinished, { recursive: true, force: true })
  process.exitCode = 1
}
