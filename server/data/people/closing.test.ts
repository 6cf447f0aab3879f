import process from 'node:process'
import { setTimeout as pause } from 'node:timers/promises'
import { eq } from 'drizzle-orm'
import { expect, it } from 'vitest'
import { freshDatabase } from '../../testing/freshDatabase'
import { userLabels, users } from '../schema/user'
import { closeAccount } from './closing'
import { gainExp } from './experience'

it.runIf(process.env.DATABASE_URL)('closes while the user is still storing something, and neither waits for the other', async () => {
  const { db } = await freshDatabase()
  const [user] = await db.insert(users).values({ mobile: '13900000000' }).returning()
  const { id } = user!
  let closing: ReturnType<typeof closeAccount> | undefined
  await db.transaction(async (tx) => {
    await tx.insert(userLabels).values({ userId: id, group: 'location', name: '海边' })
    closing = closeAccount(db, id)
    await pause(300)
    await gainExp(tx, id, { deed: 'plan', exp: 20, memo: '创建旅行计划' })
  })
  expect(await closing).toBeUndefined()
  expect(await db.select().from(users).where(eq(users.id, id))).toMatchObject([{ mobile: null, closedAt: expect.any(Date) }])
})
