import process from 'node:process'
import { openDatabase } from './data/database'
import { buildServer } from './http/server'
import { fillWhenEmpty } from './seed/fillWhenEmpty'
import { settings } from './settings'

async function start() {
  const { db, close } = await openDatabase(settings)
  await fillWhenEmpty(db, settings)
  const server = buildServer({ db, settings })

  async function stop() {
    await server.close()
    await close()
    process.exit(0)
  }
  process.once('SIGINT', stop)
  process.once('SIGTERM', stop)

  await server.listen({ host: settings.host, port: settings.port })
  process.stdout.write(`Lumatra is ready: http://${settings.host === '0.0.0.0' ? 'localhost' : settings.host}:${settings.port}\n`)
}

start().catch((error) => {
  console.error(error.message)
  process.exit(1)
})
