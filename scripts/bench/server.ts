/*
 * A server process for the benchmark: it opens the database, adds two users with sessions,
 * listens, and then tells its parent the port and both tokens. After that it answers any message
 * with its memory and processor time.
 */
import { openSession } from '../../server/data/access/tokens'
import { openDatabase } from '../../server/data/database'
import { users } from '../../server/data/schema/user'
import { buildServer } from '../../server/http/server'
import { settings } from '../../server/settings'

const { db, listen } = await openDatabase(settings)
const [user, other] = await db.insert(users).values([{ nickname: '测速' }, { nickname: '对方' }]).returning()
const app = buildServer({ db, listen, settings })
const address = await app.listen({ port: 0, host: '127.0.0.1' })
const phoneOf = async (id: number) => ({ id, token: await openSession(db, id) })
process.send?.({ port: Number(new URL(address).port), ...await phoneOf(user!.id), other: await phoneOf(other!.id) })
process.on('message', () => {
  // cpuUsage counts microseconds since the process began; divided by 1000 they are ms.
  const { user, system } = process.cpuUsage()
  process.send?.({ memory: process.memoryUsage().rss, processor: (user + system) / 1000 })
})
