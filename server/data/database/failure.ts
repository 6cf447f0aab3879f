import { DrizzleQueryError } from 'drizzle-orm'

/** What the database itself said: the error around it repeats everything that the query was given, secrets included. */
export function failureOf(error: Error): Error & { code?: unknown } {
  return error instanceof DrizzleQueryError ? error.cause ?? error : error
}
