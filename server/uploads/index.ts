import type { MultipartFile } from '@fastify/multipart'
import type { FastifyInstance, FastifyReply } from 'fastify'
import type { Database } from '../data/database'
import type { Settings } from '../settings'
import { randomUUID } from 'node:crypto'
import { createWriteStream, mkdirSync, readdirSync, rmSync, statSync } from 'node:fs'
import { mkdir, rename, rm } from 'node:fs/promises'
import { dirname, extname, join, resolve } from 'node:path'
import { pipeline } from 'node:stream/promises'
import multipart from '@fastify/multipart'
import files from '@fastify/static'
import { findUploadKey, useUploadKey } from '../data/access/uploadKeys'
import { isSigned } from './signature'
import { fileTypes, MAX_FILE } from './types'

function deny(reply: FastifyReply, status: number, code: string) {
  return reply.code(status).type('application/xml').send(`<Error><Code>${code}</Code></Error>`)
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
export async function storeRoutes(app: FastifyInstance, { db, settings }: { db: Database, settings: Settings }) {
  const root = resolve(settings.dataFolder, 'store')
  mkdirSync(root, { recursive: true })
  dropUnfinished(root)

  await app.register(multipart, { limits: { fileSize: MAX_FILE, files: 1, fields: 10, fieldSize: 4096 } })

  /** Written beside its place first: a broken upload leaves nothing that looks like a file. */
  async function keep(part: MultipartFile, key: string, session: string) {
    const unfinished = join(root, `.${randomUUID()}`)
    try {
      await pipeline(part.file, createWriteStream(unfinished))
      if (part.file.truncated || !await useUploadKey(db, session))
        return false
      const path = join(root, key)
      await mkdir(dirname(path), { recursive: true })
      await rename(unfinished, path)
      return true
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
      return await keep(part, right.objectKey, session) ? reply.code(200).send() : deny(reply, 400, 'EntityTooLarge')
    }
    return deny(reply, 400, 'MalformedPOSTRequest')
  })

  await app.register(files, {
    root,
    prefix: '/store/',
    decorateReply: false,
    index: false,
    cacheControl: false,
    setHeaders(reply, path) {
      reply.header('cache-control', 'public, max-age=31536000, immutable')
      reply.header('content-type', fileTypes[extname(path).toLowerCase()] ?? 'application/octet-stream')
      reply.header('x-content-type-options', 'nosniff')
      reply.header('content-security-policy', 'default-src \'none\'; media-src \'self\'; sandbox')
      reply.header('access-control-allow-origin', '*')
    },
  })
}
