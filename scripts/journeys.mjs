import { spawnSync } from 'node:child_process'
import { readFileSync, rmSync } from 'node:fs'
import process from 'node:process'

// A busy machine may miss a moment that a person would not. So a fault fails twice: files with one begin anew, with a server and a browser of their own.

const results = '.cache/journeys.json'

function run(files) {
  const options = ['vitest', 'run', '--config', 'tests/vitest.config.ts', '--reporter=dot', '--reporter=json', `--outputFile=${results}`, '--silent=passed-only']
  return spawnSync('npx', [...options, ...files], { stdio: 'inherit' }).status
}

function failedFiles() {
  const { testResults } = JSON.parse(readFileSync(results, 'utf8'))
  return testResults.filter(({ status }) => status === 'failed').map(({ name }) => name)
}

rmSync(results, { force: true })
let status = run(process.argv.slice(2))
if (status) {
  const again = failedFiles()
  console.log(`\nOnce more: ${again.join(', ')}`)
  if (again.length)
    status = run(again)
}
process.exit(status ?? 1)
