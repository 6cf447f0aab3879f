/*
 * Keeps answers through one store and recalls them through another on the same database, so only
 * what was stored there counts.
 */
import { expect, it } from 'vitest'
import { freshDatabase } from '../testing/freshDatabase'
import { lastingAnswers } from './answers'

it('answers of services outlive the process, as long as they hold', async () => {
  const { db } = await freshDatabase()
  const soon = new Date(Date.now() + 60_000)
  // 6,000 characters make 18,000 bytes in UTF-8, too long for a Postgres index entry; the digest
  // isn't.
  const question = `https://places.example/api?q=${'西湖'.repeat(3000)}`
  await lastingAnswers(db).keep(question, { features: [] }, soon)
  await lastingAnswers(db).keep(question, { features: [1] }, soon)
  await lastingAnswers(db).keep('old', { code: 'NoRoute' }, new Date(Date.now() - 1000))
  const later = lastingAnswers(db)
  expect([await later.recall(question), await later.recall('old'), await later.recall('new')]).toEqual([{ features: [1] }, undefined, undefined])
})
