import { once } from 'node:events'
import { createServer } from 'node:net'
import process from 'node:process'
import { lockFolder, tryFolder } from '../server/data/database/lockFolder.mjs'
import { place } from '../server/place.mjs'

const { host, port, dataFolder, databaseUrl } = place

const reasons = {
  EADDRINUSE: `Port ${port} is taken, perhaps by a Lumatra that runs already. Stop it first, or set PORT to another one.`,
  EACCES: `This user may not listen at port ${port}. Set PORT to a higher one.`,
  ERR_SOCKET_BAD_PORT: `PORT is ${process.env.PORT}, which is no port.`,
}

async function tryPort() {
  const server = createServer()
  try {
    await once(server.listen({ host, port }), 'listening')
  }
  catch (error) {
    throw new Error(reasons[error.code] ?? `Nobody can listen at HOST ${host} (${error.message}).`)
  }
  server.close()
}

/**
 * Ends this program when no server could start anyway, before packages are taken away from one that runs.
 * Answers how to make way for the server: until then, the data folder is held, so that nobody else begins to prepare one.
 */
export async function mayStart() {
  try {
    await tryPort()
    if (!databaseUrl)
      return await lockFolder(dataFolder)
    tryFolder(dataFolder)
    return async () => {}
  }
  catch (error) {
    console.error(error.message)
    process.exit(1)
  }
}
