/*
 * Stores answers in a table under a digest of their question, so a question of any length has a
 * key of 43 characters. Recalling passes over what has run out, since such rows stay until the
 * next answer is kept.
 */
import type { AnswerStore } from '../services/online/answers'
import type { Database } from './database'
import { createHash } from 'node:crypto'
import { and, eq, gt, lt, sql } from 'drizzle-orm'
import { answers } from './schema/answer'

const keyOf = (question: string) => createHash('sha256').update(question).digest('base64url')

/** Answers of services outside outlive the process, and all processes share them. */
export function lastingAnswers(db: Database): AnswerStore {
  return {
    async recall(question) {
      const [row] = await db.select({ answer: answers.answer }).from(answers).where(and(eq(answers.question, keyOf(question)), gt(answers.until, sql`now()`)))
      return row?.answer
    },
    async keep(question, answer, until) {
      // Goes first, so an answer that is kept already lapsed still lies there until another comes.
      await db.delete(answers).where(lt(answers.until, sql`now()`))
      await db.insert(answers).values({ question: keyOf(question), answer, until }).onConflictDoUpdate({ target: answers.question, set: { answer, until } })
    },
  }
}
