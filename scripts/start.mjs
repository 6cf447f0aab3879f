import { spawn } from 'node:child_process'
import process from 'node:process'
import { buildApp, installPackages } from './prepare.mjs'

installPackages()
buildApp()
const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], { stdio: 'inherit' })
for (const signal of ['SIGINT', 'SIGTERM'])
  process.on(signal, () => server.kill(signal))
server.on('exit', code => process.exit(code ?? 1))
