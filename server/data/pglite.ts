import { PGlite } from '@electric-sql/pglite'

/** PostgreSQL clears its page cache at every start: the usual 128 MB cost seconds, and one small process never needs them. */
const cache = (size: string) => ['-c', `shared_buffers=${size}`, '-c', 'wal_buffers=256kB', '-c', 'max_connections=5']

/** The embedded database: in a folder, or in memory alone, for tests. */
export async function createPglite(folder?: string, image?: Blob): Promise<PGlite> {
  return PGlite.create({
    dataDir: folder,
    loadDataDir: image,
    startParams: [...PGlite.defaultStartParams, ...cache(folder ? '32MB' : '8MB')],
    initDbStartParams: ['--set', 'shared_buffers=8MB', '--set', 'max_connections=5'],
  })
}
