import type { FastifyInstance } from 'fastify'
import type { Desk } from './command'
import { randomBytes, timingSafeEqual } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { isFromBeside } from '../http/origin'
import { commands } from './commands'

/** Made once; whoever may read the data folder may sit at the desk. */
function keyIn(folder: string): string {
  const path = join(folder, 'desk.key')
  // A power cut may have emptied it: no word at all would open the desk then.
  if (!existsSync(path) || !readFileSync(path, 'utf8')) {
    mkdirSync(folder, { recursive: true })
    writeFileSync(path, randomBytes(24).toString('hex'), { mode: 0o600, flush: true })
  }
  return readFileSync(path, 'utf8')
}

function isSame(...words: [string, string]): boolean {
  const [given, key] = words.map(word => new TextEncoder().encode(word)) as [Uint8Array, Uint8Array]
  return given.length === key.length && timingSafeEqual(given, key)
}

function help(): string {
  const lines = Object.values(commands).flatMap(({ usage }) => Object.entries(usage))
  const width = Math.max(...lines.map(([words]) => words.length)) + 3
  return lines.map(([words, about]) => `${words.padEnd(width)}${about}`).join('\n')
}

/** Where the people behind the app see what users ask of them, by `npm run desk` on this machine alone. */
export function deskRoutes(app: FastifyInstance, desk: Desk) {
  app.addHook('onListen', async () => void keyIn(desk.settings.dataFolder))
  app.post<{ Body: { key?: unknown, words?: unknown } }>('/desk', async (request, reply) => {
    const { key, words } = request.body ?? {}
    if (!isFromBeside(request) || typeof key !== 'string' || !isSame(key, keyIn(desk.settings.dataFolder)) || !Array.isArray(words))
      return reply.code(404).send({ code: 0, msg: '内容不存在' })
    const [name = '', ...rest] = words.map(String)
    const command = Object.hasOwn(commands, name) ? commands[name as keyof typeof commands] : undefined
    return { text: await command?.run(desk, ...rest) ?? help() }
  })
}
