/*
 * Sends four statements at once inside one transaction, with a failing one in the second of three
 * rounds, and checks the answers, the error and that the process gave no warning.
 */
import process from 'node:process'
import { setTimeout as pause } from 'node:timers/promises'
import { sql } from 'drizzle-orm'
import { expect, it } from 'vitest'
import { freshDatabase } from '../../testing/freshDatabase'

it('what a transaction asks side by side follows each other, also after a question that fails', async () => {
  const warnings: string[] = []
  process.on('warning', ({ message }) => warnings.push(message))
  const { db } = await freshDatabase()
  // Unquoted, `nothing` is read as a column that doesn't exist, so the third statement fails.
  const ask = (question: string) => db.transaction(tx => Promise.all(['1', '2', question, '4'].map(async n => (await tx.execute(sql.raw(`select ${n} as n`)) as unknown as { rows: { n: number }[] }).rows[0]!.n)))

  expect(await ask('3')).toEqual([1, 2, 3, 4])
  await expect(ask('nothing')).rejects.toThrow('nothing')
  expect(await ask('3')).toEqual([1, 2, 3, 4])
  // Node emits warnings on a later tick: without the pause the list could still be empty.
  await pause(10)
  expect(warnings).toEqual([])
})
