import type { MultipartFile } from '@fastify/multipart'
import type { FastifyInstance, FastifyReply } from 'fastify'
import type { Database } from '../data/database'
import type { Gallery } from '../pictures/gallery'
import type { Settings } from '../settings'
import { randomUUID } from 'node:crypto'
import { createWriteStream, mkdirSync, readdirSync, rmSync, statSync } from 'node:fs'
import { mkdir, rename, rm, stat } from 'node:fs/promises'
import { dirname, extname, join } from 'node:path'
import { pipeline } from 'node:stream/promises'
import multipart from '@fastify/multipart'
import files from '@fastify/static'
import { findUploadKey, useUploadKey } from '../data/access/uploadKeys'
import { readWish } from '../pictures/wish'
import { cleaned } from './cleaned'
import { uploadFolder } from './folder'
import { isSigned } from './signature'
import { fileTypes, MAX_FILE } from './types'

function deny(reply: FastifyReply, status: number, code: string) {
  return reply.code(status).type('application/xml').send(`<Error><Code>${code}</Code></Error>`)
}

const typeOf = (path: string) => fileTypes[extname(path).toLowerCase()] ?? 'application/octet-stream'

function headersFor(type: string) {
  return {
    'cache-control': 'public, max-age=31536000, immutable',
    'content-type': type,
    'x-content-type-options': 'nosniff',
    'content-security-policy': 'default-src \'none\'; media-src \'self\'; sandbox',
    'access-control-allow-origin': '*',
  }
}

const DAY = 86_400_000

/** Uploads that ended with their process are in nobody's way, but they take room. */
function dropUnfinished(root: string) {
  for (const path of readdirSync(root).filter(name => name.startsWith('.')).map(name => join(root, name))) {
    const age = Date.now() - (statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? Date.now())
    if (age > DAY)
      rmSync(path, { force: true })
  }
}

/** The object store: takes signed form uploads at `/store/` and serves the files below it. */
export async function storeRoutes(app: FastifyInstance, { db, settings, gallery }: { db: Database, settings: Settings, gallery: Gallery }) {
  const root = uploadFolder(settings)
  mkdirSync(root, { recursive: true })
  dropUnfinished(root)

  await app.register(multipart, { limits: { fileSize: MAX_FILE, files: 1, fields: 10, fieldSize: 4096 } })

  /** Written beside its place first: a broken upload leaves nothing that looks like a file. The answer is why it was refused. */
  async function keep(part: MultipartFile, key: string, session: string) {
    const unfinished = join(root, `.${randomUUID()}`)
    try {
      await pipeline(part.file, createWriteStream(unfinished))
      if (part.file.truncated)
        return 'EntityTooLarge'
      if (typeOf(key).startsWith('image/') && !await cleaned(unfinished))
        return 'InvalidImage'
      if (!await useUploadKey(db, session, (await stat(unfinished)).size))
        return 'AccessDenied'
      const path = join(root, key)
      await mkdir(dirname(path), { recursive: true })
      await rename(unfinished, path)
      return undefined
    }
    finally {
      await rm(unfinished, { force: true })
    }
  }

  app.post('/store/', async (request, reply) => {
    const fields: Record<string, string> = {}
    for await (const part of request.parts()) {
      if (part.type === 'field') {
        fields[part.fieldname] = String(part.value)
        continue
      }
      // The file comes last, as in the published form, so nobody writes a byte without a right to.
      const session = fields['x-cos-security-token'] ?? ''
      const right = await findUploadKey(db, session)
      if (!right || right.objectKey !== fields.key || !isSigned(fields.Signature ?? '', right)) {
        part.file.resume()
        return deny(reply, 403, 'AccessDenied')
      }
      const fault = await keep(part, right.objectKey, session)
      return fault ? deny(reply, 400, fault) : reply.code(200).send()
    }
    return deny(reply, 400, 'MalformedPOSTRequest')
  })

  // A picture in a size is asked for at its own address; whatever has none is sent as it is.
  app.addHook('onRequest', async (request, reply) => {
    const wish = request.method === 'GET' ? readWish(request.query) : undefined
    const picture = wish && await gallery.read(request.url, wish)
    if (picture)
      return reply.headers(headersFor(`image/${wish.format}`)).send(picture)
  })

  await app.register(files, {
    root,
    prefix: '/store/',
    decorateReply: false,
    index: false,
    cacheControl: false,
    setHeaders: (reply, path) => {
      for (const [name, value] of Object.entries(headersFor(typeOf(path))))
        reply.header(name, value)
    },
  })
}
