import { PGlite } from '@electric-sql/pglite'

export async function createPglite(folder?: string, snapshot?: Blob): Promise<PGlite> {
  return PGlite.create({ dataDir: folder, loadDataDir: snapshot })
}
