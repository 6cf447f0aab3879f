import type { LastingFiles } from './lastingFiles'
import { Buffer } from 'node:buffer'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import process from 'node:process'
import { brotliDecompressSync } from 'node:zlib'
import { PGlite, protocol } from '@electric-sql/pglite'
import { PglitePgConnection } from '@electric-sql/pglite/node-postgres'

const { serialize } = protocol

/** PostgreSQL clears its page cache at every start: the usual 128 MB cost seconds, and one small process never needs them. */
const cache = (size: string) => ['-c', `shared_buffers=${size}`, '-c', 'wal_buffers=256kB', '-c', 'max_connections=5']

/** Setting up a database takes seconds, so new ones start from an empty one that scripts/emptyDatabase.ts has packed. */
function readEmptyDatabase() {
  return new Blob([brotliDecompressSync(readFileSync(join(import.meta.dirname, 'empty.tar.br')))])
}

/** Whatever was confirmed stands on the disk. Of the ways to wait for that, the embedded database knows this one alone. */
const lasting = [...PGlite.defaultStartParams.filter(param => param !== '-F'), '-c', 'wal_sync_method=fsync']

/** The embedded database: in a folder, or in memory alone, for tests. */
export async function createPglite(files?: LastingFiles): Promise<PGlite> {
  const client = await PGlite.create({
    fs: files,
    loadDataDir: files && !files.isNew ? undefined : readEmptyDatabase(),
    startParams: files ? [...lasting, ...cache('32MB')] : [...PGlite.defaultStartParams, ...cache('8MB')],
  })
  files?.begin()
  return client
}

/**
 * When a database can't write its log, as on a full disk, PostgreSQL ends and starts anew, with all that was confirmed.
 * The embedded one would go on, and at its next step keep this process busy for ever.
 */
function endOnPanic({ severity, message }: { severity?: string, message?: string }) {
  if (severity !== 'PANIC')
    return
  console.error('The database has to start anew:', message)
  process.exit(1)
}

/** Lets the driver of PostgreSQL servers speak to the embedded database, which gets all steps of a query at once: each visit costs time. */
export class PgliteConnection extends PglitePgConnection {
  private steps: Uint8Array[] = []

  constructor(private readonly client: PGlite) {
    super({ pglite: client })
  }

  /** The driver takes all listeners away with each client that it gives up. */
  override emit(event: string, ...[message, ...more]: any[]): boolean {
    if (event === 'errorMessage')
      endOnPanic(message)
    return super.emit(event, message, ...more)
  }

  /** The driver also hands over its readers of types, which are no affair of the database. */
  override parse({ name, text }: Parameters<typeof serialize.parse>[0]): void {
    this.steps.push(serialize.parse({ name, text }))
  }

  override bind(values: Parameters<typeof serialize.bind>[0]): void {
    this.steps.push(serialize.bind(values))
  }

  override describe(what: Parameters<typeof serialize.describe>[0]): void {
    this.steps.push(serialize.describe(what))
  }

  override execute(what: Parameters<typeof serialize.execute>[0]): void {
    this.steps.push(serialize.execute(what))
  }

  override sync(): void {
    const query = Buffer.concat([...this.steps, serialize.sync()])
    this.steps = []
    this.client.execProtocolStream(query, { throwOnError: false })
      .then(messages => messages.forEach(message => this.emit(message.name === 'error' ? 'errorMessage' : message.name, message)))
      .catch(error => this.emit('error', error))
  }
}
