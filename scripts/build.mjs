import { spawnSync } from 'node:child_process'
import { renameSync, rmSync } from 'node:fs'
import process from 'node:process'
import { clearBuilds, newBuild } from '../server/http/builds.mjs'

// npm run build: the app, in a folder of its own beside the builds that servers give out.

clearBuilds()
const build = newBuild()
const unfinished = `${build}.part`
const { status } = spawnSync(process.execPath, ['node_modules/vite/bin/vite.js', 'build', '--outDir', unfinished, ...process.argv.slice(2)], { stdio: 'inherit' })
if (status === 0)
  renameSync(unfinished, build)
else
  rmSync(unfinished, { recursive: true, force: true })
process.exitCode = status ?? 1
