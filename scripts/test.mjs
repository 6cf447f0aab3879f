import { spawnSync } from 'node:child_process'
import process from 'node:process'
import { installForTests, installPackages } from './prepare.mjs'

installPackages()
const CHROMIUM = installForTests()

const checks = {
  types: 'npm run --silent types',
  lint: 'npm run --silent lint',
  units: 'npm run --silent unit',
  postgres: 'npm run --silent unit:postgres',
  build: 'npm run --silent build -- --logLevel warn',
  journeys: 'npx vitest run --config tests/vitest.config.ts',
}

const failed = Object.entries(checks).filter(([name, command]) => {
  console.log(`\n── ${name}`)
  return spawnSync(command, { shell: true, stdio: 'inherit', env: { ...process.env, CHROMIUM } }).status !== 0
})
console.log(`\n${failed.map(([name]) => `${name} failed\n`).join('')}checks: ${Object.keys(checks).length - failed.length} passed, ${failed.length} failed`)
process.exit(failed.length ? 1 : 0)
