import { spawn } from 'node:child_process'
import process from 'node:process'
import { installPackages } from './prepare.mjs'

installPackages()
const running = [
  spawn('npx', ['tsx', 'watch', 'server/main.ts'], { stdio: 'inherit' }),
  spawn('npx', ['vite', '--clearScreen', 'false'], { stdio: 'inherit' }),
]
for (const child of running) {
  child.on('exit', (code) => {
    running.forEach(other => other.kill())
    process.exit(code ?? 0)
  })
}
