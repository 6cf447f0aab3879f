import { openSession } from '../../server/data/access/tokens'
import { openDatabase } from '../../server/data/database'
import { users } from '../../server/data/schema/user'
import { buildServer } from '../../server/http/server'
import { settings } from '../../server/settings'

const { db, listen } = await openDatabase(settings)
const [user] = await db.insert(users).values({ nickname: '测速' }).returning()
const app = buildServer({ db, listen, settings })
const address = await app.listen({ port: 0, host: '127.0.0.1' })
process.send?.({ port: Number(new URL(address).port), token: await openSession(db, user!.id) })
process.on('message', () => {
  const { user, system } = process.cpuUsage()
  process.send?.({ memory: process.memoryUsage().rss, processor: (user + system) / 1000 })
})
