import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import process from 'node:process'
import { ownAddress } from '../server/addresses'
import { settings } from '../server/settings'

// npm run desk            what can be done
// npm run desk reports    what users have reported
// It speaks to the running server, which alone holds the embedded database.

const { dataFolder } = settings
const address = ownAddress(settings)
try {
  const key = readFileSync(join(dataFolder, 'desk.key'), 'utf8')
  const reply = await fetch(`${address}/desk`, { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify({ key, words: process.argv.slice(2) }) })
  const { text, msg } = await reply.json() as { text?: string, msg?: string }
  // Terminals open whole addresses.
  console.log((text ?? msg)?.replace(/(?<!\S)\/(?=(?:pages|pictures|store)\/)/g, `${address}/`))
}
catch {
  console.error(`No Lumatra runs at ${address} with the data folder "${dataFolder}". Start it first, or name its HOST, PORT and DATA_DIR.`)
  process.exitCode = 1
}
