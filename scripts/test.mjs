import { Buffer } from 'node:buffer'
import { spawn } from 'node:child_process'
import process from 'node:process'
import { installForTests, installPackages } from './prepare.mjs'

await installPackages()
const CHROMIUM = installForTests()

/** Only what fails has something to say. */
const quiet = '--reporter=dot --silent=passed-only'

/** One round after another; what stands in the same one runs side by side. Tests have the machine to themselves, and journeys open the built app. */
const rounds = [
  {
    types: 'npm run --silent types',
    lint: 'npm run --silent lint',
    build: 'npm run --silent build -- --quiet',
  },
  { units: `npm run --silent unit -- ${quiet}` },
  { postgres: `npm run --silent unit:postgres -- ${quiet}` },
  { journeys: 'node scripts/journeys.mjs' },
]

/** What each check that failed has said: shown at the very end, where one looks for it. */
const failed = new Map()
let passed = 0

function run(name, command) {
  const began = Date.now()
  return new Promise((resolve) => {
    const check = spawn(command, { shell: true, stdio: ['ignore', 'pipe', 'pipe'], env: { ...process.env, CHROMIUM } })
    const said = []
    for (const stream of [check.stdout, check.stderr])
      stream.on('data', piece => said.push(piece))
    check.on('close', (code) => {
      console.log(`── ${name} ${code === 0 ? 'passed' : 'FAILED'} after ${Math.round((Date.now() - began) / 1000)} s`)
      if (code === 0) {
        passed++
        process.stdout.write(Buffer.concat(said))
      }
      else {
        failed.set(name, Buffer.concat(said))
      }
      resolve()
    })
  })
}

for (const round of rounds) {
  console.log(`\nRunning ${Object.keys(round).join(', ')}…`)
  await Promise.all(Object.entries(round).map(([name, command]) => run(name, command)))
}
for (const [name, said] of failed) {
  console.log(`\n── ${name} FAILED:`)
  process.stdout.write(said)
}
console.log(`\nchecks: ${passed} passed, ${failed.size} failed${failed.size ? ` (${[...failed.keys()].join(', ')})` : ''}`)
process.exit(failed.size ? 1 : 0)
