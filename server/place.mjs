import process from 'node:process'

const { env } = process

/** Where the server is found, and where it keeps its things. Plain JavaScript: `npm start` looks there before any package is installed. */
export const place = {
  host: env.HOST || 'localhost',
  port: Number(env.PORT || 3000),
  /** Where the embedded database and uploaded files live. */
  dataFolder: env.DATA_DIR || 'data',
  /** A PostgreSQL server to use in place of the embedded database. */
  databaseUrl: env.DATABASE_URL ?? '',
}
