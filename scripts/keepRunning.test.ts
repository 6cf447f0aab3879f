/*
 * Tries keepRunning from outside: each case writes a small server into a fresh folder, has a
 * second Node process keep it running, and compares the exit code, the number of starts and what
 * came on stderr. Each start appends one x to a file, whose length is both the count that is
 * checked and the `time` by which a program chooses what to do.
 */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtemp, readFile, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import process from 'node:process'
import { expect, it } from 'vitest'

/** Runs a program that counts its starts, as the server is run; answers how it ended, how often it began and what was said. */
async function run(program: string, act?: (starter: ReturnType<typeof spawn>) => void) {
  const folder = await mkdtemp(join(tmpdir(), 'lumatra-'))
  const [starts, server] = [join(folder, 'starts'), join(folder, 'server.cjs')]
  // The x is written before the program's own part, so a server that exits at once is counted too,
  // and `time` is 1 in the first run.
  await writeFile(server, `const { appendFileSync, readFileSync } = require('node:fs')\nappendFileSync('${starts}', 'x')\nconst time = readFileSync('${starts}', 'utf8').length\n${program}`)
  const begin = `import { keepRunning } from '${join(import.meta.dirname, 'keepRunning.mjs')}'; keepRunning(['${server}'], 0.1)`
  const starter = spawn(process.execPath, ['--input-type=module', '-e', begin], { stdio: ['ignore', 'pipe', 'pipe'] })
  let said = ''
  starter.stderr.on('data', piece => said += piece)
  starter.stdout.on('data', () => act?.(starter))
  // Unlike 'exit', 'close' waits until the output streams have ended, so `said` is complete.
  const [code] = await once(starter, 'close')
  return { code, starts: (await readFile(starts, 'utf8')).length, said }
}

it.each([
  ['ends by itself', 'process.send("up"); if (time < 3) setTimeout(() => process.abort(), 20); else process.disconnect()', { code: 0, starts: 3, said: expect.stringMatching(/again in 0\.1 s[\s\S]*again in 0\.2 s/) }],
  ['can\'t start again at once', 'if (time === 2) process.exit(1); process.send("up"); if (time < 2) setTimeout(() => process.abort(), 20); else process.disconnect()', { code: 0, starts: 3, said: expect.stringContaining('again in 0.2 s') }],
  ['never comes up', 'process.exit(3)', { code: 3, starts: 1, said: '' }],
])('a server that %s', async (_, program, result) => {
  expect(await run(program)).toEqual(result)
})

it('a server that was told to end stays ended', async () => {
  // "ready" comes last because it sets off the kill: by then the server handles SIGTERM. It exits
  // with 1, so the case shows that even a failing end isn't followed by a new start.
  const program = 'process.on("SIGTERM", () => process.exit(1)); process.send("up"); setInterval(() => {}, 1000); console.log("ready")'
  expect(await run(program, starter => starter.kill('SIGTERM'))).toEqual({ code: 1, starts: 1, said: '' })
})

it('a server whose log nobody reads any more is started again all the same', async () => {
  // Only the first run prints, which makes the test drop both pipes while that server still has
  // about 100 ms to live. What was said can't be compared after that.
  const program = 'process.send("up"); if (time === 1) console.log("ready"); if (time < 3) setTimeout(() => process.abort(), 100); else process.disconnect()'
  const leave = ({ stdout, stderr }: ReturnType<typeof spawn>) => [stdout, stderr].forEach(log => log?.destroy())
  expect(await run(program, leave)).toMatchObject({ code: 0, starts: 3 })
})
