import { PGlite, types } from '@electric-sql/pglite'

export async function createPglite(folder?: string, snapshot?: Blob): Promise<PGlite> {
  return PGlite.create({
    dataDir: folder,
    loadDataDir: snapshot,
    // Long texts may come as bytes, as they may for a PostgreSQL server.
    serializers: { [types.TEXT]: text => text instanceof Uint8Array ? text as unknown as string : String(text) },
  })
}
