import process from 'node:process'
import { openDatabase } from './data/database'
import { buildServer } from './http/server'
import { settings } from './settings'

const { db, close } = await openDatabase(settings)
const server = buildServer({ db, settings })

async function stop() {
  await server.close()
  await close()
  process.exit(0)
}
process.once('SIGINT', stop)
process.once('SIGTERM', stop)

await server.listen({ host: settings.host, port: settings.port })
console.log(`Lumatra is ready: http://${settings.host === '0.0.0.0' ? 'localhost' : settings.host}:${settings.port}`)
