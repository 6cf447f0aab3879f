import { Buffer } from 'node:buffer'
import { writeFileSync } from 'node:fs'
import { brotliCompressSync, constants } from 'node:zlib'
import { PGlite } from '@electric-sql/pglite'

// Sets up an embedded database and writes the image from which new ones start. To be run again when a new
// PGlite brings another major version of PostgreSQL.

const database = await PGlite.create({ initDbStartParams: ['--wal-segsize=1'] })
await database.exec('update pg_database set datistemplate = false')
await database.exec('drop database template0')
await database.exec('drop database template1')
await database.exec('checkpoint')
const tar = Buffer.from(await (await database.dumpDataDir('none')).arrayBuffer())

// The file that tells a database from an empty folder comes last, so that a start that was broken off is made again.
const block = 512
let start = -1
do
  start = tar.indexOf('/PG_VERSION\0', start + 1)
while (start % block)
const end = start + 2 * block
const image = Buffer.concat([tar.subarray(0, start), tar.subarray(end, -2 * block), tar.subarray(start, end), tar.subarray(-2 * block)])

writeFileSync('server/data/database/empty.tar.br', brotliCompressSync(image, { params: {
  [constants.BROTLI_PARAM_LGWIN]: constants.BROTLI_MAX_WINDOW_BITS,
  [constants.BROTLI_PARAM_SIZE_HINT]: image.length,
} }))
await database.close()
