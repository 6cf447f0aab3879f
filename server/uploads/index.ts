import type { MultipartFile } from '@fastify/multipart'
import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { Buffer } from 'node:buffer'
import type { Database } from '../data/database'
import type { Gallery } from '../pictures/gallery'
import type { Settings } from '../settings'
import { randomUUID } from 'node:crypto'
import { createWriteStream, mkdirSync, readdirSync, rmSync, statSync } from 'node:fs'
import { mkdir, rename, rm, stat } from 'node:fs/promises'
import { dirname, extname, join } from 'node:path'
import { finished, pipeline } from 'node:stream/promises'
import multipart from '@fastify/multipart'
import files from '@fastify/static'
import { findUploadKey, useUploadKey } from '../data/access/uploadKeys'
import { toDisk } from '../data/toDisk'
import { roomForUpload } from '../data/uploads/diskRoom'
import { hasRoom } from '../data/uploads/files'
import { askerOf } from '../http/asker'
import { readForm } from '../pictures/form'
import { cleaned } from './cleaned'
import { wipeNotes } from './film'
import { uploadFolder } from './folder'
import { isSigned } from './signature'
import { fileTypes, MAX_FILE } from './types'

/** Why an upload is refused, in the store's published words. */
const faults = { AccessDenied: 403, EntityTooLarge: 400, InsufficientStorage: 507, InvalidImage: 400, MalformedPOSTRequest: 400 }
type Fault = keyof typeof faults
type Right = NonNullable<Awaited<ReturnType<typeof findUploadKey>>>

/** A connection takes its next call when this one has been read to its end, whatever became of it. */
const readRest = ({ raw }: FastifyRequest) => finished(raw.unpipe().resume(), { writable: false }).catch(() => {})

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

  /** In bytes, for each user: what he sends counts before it has come. */
  const coming = new Map<number, number>()

  /** Passes a file on while the disk has room: many may come at once. */
  async function* whileRoom(file: AsyncIterable<Buffer>) {
    for await (const part of file) {
      await roomForUpload(root)
      yield part
    }
  }

  /** Written beside its place first: a broken upload leaves nothing that looks like a file. The answer is why it was refused. */
  async function keep(part: MultipartFile, { objectKey, userId }: Right, session: string) {
    const unfinished = join(root, `.${randomUUID()}`)
    try {
      await pipeline(part.file, whileRoom, createWriteStream(unfinished))
      if (part.file.truncated)
        return 'EntityTooLarge'
      if (!typeOf(objectKey).startsWith('image/'))
        await wipeNotes(unfinished)
      else if (!await cleaned(unfinished, userId))
        return 'InvalidImage'
      if (!await useUploadKey(db, session, (await stat(unfinished)).size))
        return 'AccessDenied'
      const path = join(root, objectKey)
      await mkdir(dirname(path), { recursive: true })
      await rename(unfinished, path)
      // Phones let go of what they are told is here.
      await toDisk(path)
      return undefined
    }
    finally {
      await rm(unfinished, { force: true })
    }
  }

  /** Takes a form with a file. The answer is why it was refused. */
  async function take(request: FastifyRequest): Promise<Fault | undefined> {
    const fields: Record<string, string> = {}
    for await (const part of request.parts()) {
      if (part.type === 'field') {
        fields[part.fieldname] = String(part.value)
        continue
      }
      // The file comes last, as in the published form, so nobody writes a byte without a right to.
      const session = fields['x-cos-security-token'] ?? ''
      const right = await findUploadKey(db, session)
      if (!right || right.objectKey !== fields.key || !isSigned(fields.Signature ?? '', right))
        return 'AccessDenied'
      const { userId } = right
      const more = (bytes: number) => coming.set(userId, (coming.get(userId) ?? 0) + bytes).get(userId)
      const size = Number(request.headers['content-length'] ?? MAX_FILE)
      // Rights can be collected, and the room be used up meanwhile.
      const all = more(size)
      try {
        return await hasRoom(db, settings, userId, all) ? await keep(part, right, session) : 'InsufficientStorage'
      }
      finally {
        more(-size)
      }
    }
    return 'MalformedPOSTRequest'
  }

  app.post('/store/', async (request, reply) => {
    const fault = await take(request).finally(() => readRest(request))
    return fault ? reply.code(faults[fault]).type('application/xml').send(`<Error><Code>${fault}</Code></Error>`) : reply.code(200).send()
  })

  // A picture in a size is asked for at its own address; whatever has none is sent as it is.
  app.addHook('onRequest', async (request, reply) => {
    const form = request.method === 'GET' ? readForm(request.query) : undefined
    const picture = form && await gallery.read(request.url, form, askerOf(request, reply))
    if (picture)
      return reply.headers(headersFor(`image/${form.format}`)).send(picture)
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
