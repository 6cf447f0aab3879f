/*
 * Runs the server under tsx watch and Vite side by side, once `mayStart` has answered and the
 * packages are installed; when one ends, the other is ended too.
 */
import { spawn } from 'node:child_process'
import process from 'node:process'
import { mayStart } from './mayStart.mjs'
import { installPackages } from './prepare.mjs'

const makeWay = await mayStart()
await installPackages()
await makeWay()
const run = (...command) => spawn(process.execPath, command, { stdio: 'inherit' })
const running = [
  run('node_modules/tsx/dist/cli.mjs', 'watch', 'server/main.ts'),
  run('node_modules/vite/bin/vite.js', '--clearScreen', 'false'),
]
const stop = () => running.forEach(child => child.kill())
for (const signal of ['SIGINT', 'SIGTERM'])
  process.on(signal, stop)
for (const child of running) {
  // The first code other than 0 stays; a child ended by a signal has null, which counts as 0.
  child.on('exit', (code) => {
    stop()
    process.exitCode ||= code ?? 0
  })
}
