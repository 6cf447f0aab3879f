/*
 * Posts signed multipart forms to `/store/` of a server started for testing and reads back what it
 * then serves. `newKey` asks for a key and temporary credentials as the user lin and signs the
 * form fields with them, `post` packs the fields with a file, and a GET below `/store/` with
 * `fields.key` shows what was kept. A successful upload uses up its key, so tests fetch their own.
 * They share one server and its database, which is why spies are restored and filler rows deleted
 * before a test ends.
 */
import type { StatsFs } from 'node:fs'
import { createHash, createHmac } from 'node:crypto'
import fs, { readFile } from 'node:fs/promises'
import { Agent, request } from 'node:http'
import { join } from 'node:path'
import { like } from 'drizzle-orm'
import sharp from 'sharp'
import { beforeAll, expect, it, vi } from 'vitest'
import { uploads } from '../data/schema/upload'
import { users } from '../data/schema/user'
import { settings } from '../settings'
import { freshServer } from '../testing'
import { photo } from '../testing/photo'
import { dropFile } from './keepFile'

let server: Awaited<ReturnType<typeof freshServer>>
beforeAll(async () => void (server = await freshServer()))

/**
 * The result is hex text and not bytes, and `signature` hands it on in that form as the key of its
 * second HMAC.
 */
const keyed = (key: string, text: string) => createHmac('sha1', key).update(text).digest('hex')

/**
 * `from` is in seconds and lies five minutes back by default, so that the span has surely begun
 * when the form arrives.
 */
function signature({ tmpSecretId, tmpSecretKey }: { tmpSecretId: string, tmpSecretKey: string }, from = Date.now() / 1000 - 300) {
  // The span lasts an hour: a `from` of 1000.7 gives `1000;4600`. The same text has to stand in
  // both time fields and in what is signed.
  const span = `${Math.floor(from)};${Math.floor(from) + 3600}`
  // No parameters or headers are signed, hence the blank lines here and the two empty lists below.
  // The signed path is `/`, although `post` sends to `/store/`.
  const request = createHash('sha1').update('post\n/\n\n\n').digest('hex')
  // Signs in two steps: the secret key signs the span, and the result signs the digest of the
  // request. Another secret or another span therefore gives another signature.
  return `q-sign-algorithm=sha1&q-ak=${tmpSecretId}&q-sign-time=${span}&q-key-time=${span}&q-header-list=&q-url-param-list=&q-signature=${keyed(keyed(tmpSecretKey, span), `sha1\n${span}\n${request}\n`)}`
}

async function newKey(suffix = '.jpg') {
  const { data } = await server.as('lin').call('cos getKey', { suffix })
  const credentials = data!.key.credentials!
  // The span is counted from the server's `now` in the reply, not from a clock of the test.
  return { credentials, fields: { 'key': data!.fileName, 'success_action_status': '200', 'Signature': signature(credentials, data!.now - 300), 'x-cos-security-token': credentials.sessionToken, 'Content-Type': '' } }
}

/**
 * Without `content` it sends the PNG that `photo()` makes.
 */
async function post(fields: Record<string, string>, content?: Uint8Array<ArrayBuffer>) {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields))
    form.append(name, value)
  // The file goes last, after the fields that speak for it. Its name and type claim HTML, so a
  // test that gets `image/png` back shows that neither was believed.
  form.append('file', new File([content ?? new Uint8Array(await photo())], 'any.html', { type: 'text/html' }))
  // Nothing is sent to this address. The request only encodes the form, and its headers and body
  // must be taken from the same one, as the header names the boundary that divides the body.
  const request = new Request('http://x/', { method: 'POST', body: form })
  return server.app.inject({ method: 'POST', url: '/store/', headers: Object.fromEntries(request.headers), payload: Buffer.from(await request.arrayBuffer()) })
}

it('a signed upload is served below its key, and can\'t be repeated', async () => {
  const { fields } = await newKey('.PNG')
  expect((await post(fields)).statusCode).toBe(200)
  const file = await server.app.inject(`/store/${fields.key}`)
  expect([file.rawPayload, file.headers['content-type'], file.headers['x-content-type-options']]).toEqual([await photo(), 'image/png', 'nosniff'])
  // Both ends of a range count, and a PNG file has the letters PNG after its first byte, so bytes
  // 1 to 3 are those letters.
  const part = await server.app.inject({ url: `/store/${fields.key}`, headers: { range: 'bytes=1-3' } })
  expect([part.statusCode, part.body]).toEqual([206, 'PNG'])
  expect((await post(fields)).statusCode).toBe(403)
})

it('an upload stands on the disk when its phone hears that it has come', async () => {
  const { fields } = await newKey('.png')
  const file = await fs.open(import.meta.filename)
  // The class of file handles isn't exported by Node, so a handle on any file at hand serves to
  // reach its prototype. The spy still calls the real `sync` and counts it for handles that the
  // server opens in this process.
  const sync = vi.spyOn(Object.getPrototypeOf(file), 'sync')
  await file.close()
  expect((await post(fields)).statusCode).toBe(200)
  expect(sync).toHaveBeenCalledOnce()
  sync.mockRestore()
})

/** With the place where it was taken; a portrait is held upright only in words. */
async function fromCamera(format: 'jpeg' | 'webp' | 'avif', orientation?: number) {
  // Orientation 6 asks the viewer for a quarter turn while the pixels stay 1600 wide and 1200
  // high. Upright, such a photo measures 1200 by 1600.
  return sharp(await photo({ width: 1600, height: 1200, format: 'jpeg' }))
    .withExif({ IFD0: { Make: 'Phone' }, IFD3: { GPSLatitudeRef: 'N', GPSLatitude: '30/1 15/1 0/1' } })
    .withMetadata({ orientation })
    .toFormat(format)
    .toBuffer()
}

it.each([
  ['a portrait', '.jpg', () => fromCamera('jpeg', 6), 'jpeg', [1200, 1600]],
  ['a HEIC photo', '.heic', () => readFile(join(import.meta.dirname, 'phone.heic')), 'jpeg', [64, 48]],
  ['an AVIF photo', '.avif', () => fromCamera('avif'), 'jpeg', [1600, 1200]],
  ['a WebP photo', '.webp', () => fromCamera('webp'), 'webp', [1600, 1200]],
  ['a WebP portrait', '.webp', () => fromCamera('webp', 6), 'webp', [1200, 1600]],
])('%s is stored upright, as every browser shows it, without its place', async (_, suffix, taken, kind, size) => {
  const { fields } = await newKey(suffix)
  expect((await post(fields, new Uint8Array(await taken()))).statusCode).toBe(200)
  const { rawPayload } = await server.app.inject(`/store/${fields.key}`)
  const { format, exif, orientation, width, height } = await sharp(rawPayload).metadata()
  // A portrait must come back with its sides swapped and no orientation left: with both, a browser
  // would turn it twice.
  expect({ format, exif, orientation, size: [width, height] }).toEqual({ format: kind, exif: undefined, orientation: undefined, size })
  // Looks through the raw bytes for the camera's make, which would also turn up where sharp reads
  // no metadata.
  expect(rawPayload.includes('Phone')).toBe(false)
})

it('a moving GIF goes on moving, without what a program noted in it', async () => {
  // One column of two grey pixels, cut by `pageHeight: 1` into two frames of one pixel. Loop count
  // and delays are set so that the comparison at the end covers them too.
  const frames = await sharp(Buffer.from([9, 200]), { raw: { width: 1, height: 2, channels: 1, pageHeight: 1 } }).gif({ loop: 3, delay: [70, 90] }).toBuffer()
  // A GIF holds such data in pieces, each after a byte with its length, and a zero byte ends them:
  // `Hangzhou` becomes 8, the word, 0.
  const parts = (...texts: string[]) => Buffer.concat([...texts.map(text => Buffer.from(`${String.fromCharCode(text.length)}${text}`, 'latin1')), Buffer.alloc(1)])
  // 0x21 0xFF opens an application's block, 0x21 0xFE a comment.
  const notes = Buffer.concat([Buffer.from([0x21, 0xFF]), parts('XMP DataXMP', '<GPSLatitude>30,15N'), Buffer.from([0x21, 0xFE]), parts('Hangzhou')])
  const { fields } = await newKey('.gif')
  // The last byte ends the file.
  expect((await post(fields, new Uint8Array(Buffer.concat([frames.subarray(0, -1), notes, frames.subarray(-1)])))).statusCode).toBe(200)
  expect((await server.app.inject(`/store/${fields.key}`)).rawPayload).toEqual(frames)
})

it.each([
  ['.gif', () => sharp(Buffer.from([9, 200]), { raw: { width: 1, height: 2, channels: 1 } }).gif().toBuffer(), (file: Buffer, parts: Buffer) => [file.subarray(0, -1), parts, file.subarray(-1)], '\x21\x01\0'],
  ['.webp', () => fromCamera('webp'), (file: Buffer, parts: Buffer) => [file, parts], 'ICCP\0\0\0\0'],
])('refuses a %s of countless parts, which would hold up everybody', async (suffix, made, join, part) => {
  // The GIF grows by a million empty extensions of 3 bytes, the WebP by as many empty parts of 8.
  // Both stay small enough to send; their count is what must be refused, as `webpWithoutNotes`
  // does at part 10,001.
  const file = Buffer.concat(join(await made(), Buffer.from(part.repeat(1_000_000), 'latin1')))
  const { fields } = await newKey(suffix)
  expect((await post(fields, new Uint8Array(file))).statusCode).toBe(400)
})

/**
 * A box of a film: four bytes of length, four of name, then the content. The length counts its own
 * head, so `box('mvhd', 'a')` says 9. Latin1 keeps one byte per character, which `\xA9` in a name
 * needs.
 */
function box(name: string, ...inside: (string | Buffer)[]): Buffer {
  const content = Buffer.concat(inside.map(part => Buffer.from(part as string, 'latin1')))
  const head = Buffer.from(`0000${name}`, 'latin1')
  head.writeUInt32BE(content.length + 8)
  return Buffer.concat([head, content])
}
/**
 * A length of 1 means that the true one follows the name in 64 bits. The eight zeros hold its
 * place until it is known, and it counts all 16 bytes of the head: 20 for `film`.
 */
function longBox(name: string, ...inside: (string | Buffer)[]): Buffer {
  const short = box(name, '00000000', ...inside)
  short.writeUInt32BE(1)
  short.writeBigUInt64BE(BigInt(short.length), 8)
  return short
}

const place = '+30.2500+120.1500/'
/**
 * The names of boxes stand here inside the picture's data, where they must not be taken for boxes.
 */
const picture = box('mdat', 'udta and meta, as it happens')
/**
 * `size` is the content alone. What is taken out of a film is replaced at equal length, as tables
 * such as `stco` count from the start of the file: `free(26)` fills the 34 bytes of a `udta`,
 * whose inner box has 8 bytes of head and 18 of place.
 */
const free = (size: number) => box('free', Buffer.alloc(size))
function table(name: string, ...numbers: number[]): Buffer {
  const content = Buffer.alloc(4 * numbers.length)
  numbers.forEach((number, i) => content.writeUInt32BE(number, 4 * i))
  return box(name, content)
}
/** A track with three notes in two parts of the film. */
const track = (kind: string) => box('trak', box('mdia', box('hdlr', Buffer.alloc(8), kind), box('minf', box('stbl', table('stsc', 0, 2, 1, 2, 1, 2, 1, 1), table('stsz', 0, 0, 3, 2, 3, 4), table('stco', 0, 2, 12, 21)))))
// Each row gives what came and what is stored; without the latter the film must stay untouched. In
// the drone's film the `meta` track has notes of 2, 3 and 4 bytes, two in the part at 12 and one
// in that at 21. The content of `mdat` begins at 8, so bytes 12 to 16 are `+30+1` and 21 to 24 are
// `+120`, and just these become zeros.
it.each([
  ['that begins with its table', [box('moov', box('mvhd', 'a'), box('udta', box('\xA9xyz', place)), box('trak', 'b')), picture], [box('moov', box('mvhd', 'a'), free(26), box('trak', 'b')), picture]],
  ['of great length', [longBox('mdat', 'film'), longBox('moov', box('trak', box('udta', box('loci', place)), box('mdia', 'b')))], [longBox('mdat', 'film'), longBox('moov', box('trak', free(26), box('mdia', 'b')))]],
  ['with keys', [picture, box('moov', box('meta', box('keys', 'location'), box('ilst', place)), box('trak', 'b'))], [picture, box('moov', free(42), box('trak', 'b'))]],
  ['of a drone', [box('mdat', 'seen+30+1seen+120seen'), box('uuid', place), box('moov', track('vide'), track('meta'))], [box('mdat', 'seen\0\0\0\0\0seen\0\0\0\0seen'), free(place.length), box('moov', track('vide'), free(track('meta').length - 8))]],
  ['in fragments', [box('moov', box('mvex', 'a')), box('moof', 'b'), picture], undefined],
  ['that breaks off', [picture, box('moov', box('trak', box('mdia', 'c'))).subarray(0, -6)], undefined],
  ['with a box of no size', [box('moov', Buffer.alloc(8), box('trak', 'b')), Buffer.from([0, 0, 0, 3]), picture], undefined],
])('a film %s is stored as it came, without its place', async (_, came, stored = came) => {
  const { fields } = await newKey('.mov')
  expect((await post(fields, new Uint8Array(Buffer.concat(came)))).statusCode).toBe(200)
  expect((await server.app.inject(`/store/${fields.key}`)).rawPayload.toString('latin1')).toBe(Buffer.concat(stored).toString('latin1'))
})

it.each([
  ['a text', async () => Buffer.from('<script>')],
  ['a drawing that could hold anything', async () => Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>')],
  ['half a photo', async () => (await photo({ width: 900, height: 900, format: 'jpeg' })).subarray(0, 2000)],
])('refuses %s that calls itself a photo', async (_, content) => {
  const { fields } = await newKey()
  // A refusal for the content leaves nothing below the key and doesn't use it up: the same fields
  // pass right afterwards with a real picture.
  expect((await post(fields, new Uint8Array(await content()))).statusCode).toBe(400)
  expect((await server.app.inject(`/store/${fields.key}`)).statusCode).toBe(404)
  expect((await post(fields)).statusCode).toBe(200)
})

// To cover 300 by 200, this photo would need 300 by 225, yet 400 is expected: the answer may be
// larger than asked. A height of 1200 takes the full size, 9999 doesn't enlarge, and a size that
// can't be read leaves the JPEG as it is.
it.each([
  ['thumbnail/!300x200r/format/webp', 'webp', 400],
  ['format/jpg/thumbnail/750x/interlace/0', 'jpeg', 750],
  ['thumbnail/!100x1200r', 'webp', 1600],
  ['thumbnail/9999x', 'webp', 1600],
  ['thumbnail/<script>', 'jpeg', 1600],
])('a photo asked for with %s', async (processing, format, width) => {
  const { fields } = await newKey()
  await post(fields, new Uint8Array(await photo({ width: 1600, height: 1200, format: 'jpeg' })))
  // Asks twice for the same, so that an answer kept from the first time is held to the same format
  // and width.
  for (const _ of ['made', 'kept']) {
    const { rawPayload, headers } = await server.app.inject(`/store/${fields.key}?imageMogr2/${processing}`)
    expect(headers['content-type']).toBe(`image/${format}`)
    expect(await sharp(rawPayload).metadata()).toMatchObject({ format, width })
  }
})

it('what is transparent in a picture is white in a JPEG', async () => {
  const { fields } = await newKey('.png')
  // The colour is black with no opacity. Were the transparency merely dropped, the JPEG would be
  // black and the lowest values 0 instead of 255.
  await post(fields, new Uint8Array(await sharp({ create: { width: 40, height: 30, channels: 4, background: '#0000' } }).png().toBuffer()))
  const { rawPayload } = await server.app.inject(`/store/${fields.key}?imageMogr2/thumbnail/120x/format/jpg`)
  expect((await sharp(rawPayload).stats()).channels.map(({ min }) => min)).toEqual([255, 255, 255])
})

it('a photo that was taken away is gone in every size', async () => {
  const { fields } = await newKey()
  await post(fields)
  const small = `/store/${fields.key}?imageMogr2/thumbnail/300x`
  // The small size is fetched before the photo goes, so that a kept copy of it would show up in
  // the last line.
  expect((await server.app.inject(small)).statusCode).toBe(200)
  await dropFile({ ...settings, dataFolder: '.cache/test-data' }, fields.key!)
  expect((await server.app.inject(small)).statusCode).toBe(404)
})

it('refuses every other upload', async () => {
  const { credentials, fields } = await newKey()
  const other = await newKey()
  // Each attempt spoils one field of a good form. The span that starts 7200 seconds back lasted
  // 3600, so it ended an hour ago. The good form passes at the end, so the refusals haven't used
  // up its key.
  const refused = [
    { ...fields, key: other.fields.key },
    { ...fields, key: '../../evil.jpg' },
    { ...fields, 'x-cos-security-token': other.credentials.sessionToken },
    { ...fields, 'x-cos-security-token': '' },
    { ...fields, Signature: signature({ ...credentials, tmpSecretKey: 'guessed' }) },
    { ...fields, Signature: signature(credentials, Date.now() / 1000 - 7200) },
    { ...fields, Signature: '' },
  ]
  for (const attempt of refused)
    expect((await post(attempt)).statusCode).toBe(403)
  expect((await post(fields)).statusCode).toBe(200)
})

it('rights that were collected end when their owner has used up his room', async () => {
  const { fields } = await newKey()
  const [lin] = await server.db.select().from(users)
  // Ten rows of 2 GB make 20 GB on paper. They come after the key was given, so the room has to be
  // checked again when the file arrives.
  await server.db.insert(uploads).values(Array.from({ length: 10 }, (_, i) => ({ objectKey: `film ${i}`, userId: lin!.id, size: 2_000_000_000 })))
  expect((await post(fields)).statusCode).toBe(507)
  await server.db.delete(uploads).where(like(uploads.objectKey, 'film %'))
  expect((await post(fields)).statusCode).toBe(200)
})

it('nobody takes more of the disk than he leaves to all others, and many files at once no more than one after the other', async () => {
  const free = vi.spyOn(fs, 'statfs')
  // Blocks of one byte make `bavail` the number of free bytes.
  const leave = (bytes: number) => void free.mockResolvedValue({ bavail: bytes, bsize: 1 } as StatsFs)
  const film = new Uint8Array(60_000_000)
  const send = async (content: typeof film) => (await post((await newKey('.mp4')).fields, content)).statusCode
  leave(250_000_000)
  // Two films of 60 MB on their way leave 130 MB of the 250, and the third is refused just as a
  // single one is at 130 below. Which of the three loses is open, hence the sorting.
  expect((await Promise.all([1, 2, 3].map(() => send(film)))).sort()).toEqual([200, 200, 507])
  leave(130_000_000)
  expect(await send(film)).toBe(507)
  // With the old room back a film passes again, which it wouldn't if the earlier ones were still
  // counted as on their way.
  leave(250_000_000)
  expect(await send(film)).toBe(200)
  leave(99_000_000)
  expect(await server.as('lin').call('cos getKey', { suffix: '.mp4' })).toMatchObject({ code: 0, isPassing: true })
  free.mockRestore()
})

it('gives keys to users alone, for files that no browser runs', async () => {
  expect(await server.call('cos getKey', { suffix: '.jpg' })).toMatchObject({ code: 401 })
  // `.constructor` is there because a plain object such as `fileTypes` inherits a property of that
  // name, and `/../x.jpg` because it merely ends in a good suffix.
  for (const suffix of ['.html', '.svg', 'blob', '/../x.jpg', '.constructor'])
    expect(await server.as('lin').call('cos getKey', { suffix })).toMatchObject({ code: 0 })
})

it('the connection of a refused upload takes the next call', async () => {
  // `inject` uses no connection, so this test needs a real port; 0 lets the system pick a free
  // one.
  const address = await server.app.listen({ port: 0, host: '127.0.0.1' })
  // With a single socket the second call has to wait for the first one's connection. Were the rest
  // of the refused 5 MB left unread there, it would stand in the way.
  const agent = new Agent({ keepAlive: true, maxSockets: 1 })
  const { fields } = await newKey()
  const form = new FormData()
  form.append('key', fields.key)
  form.append('file', new File([new Uint8Array(5_000_000)], 'x.jpg'))
  const packed = new Response(form)
  const send = (path: string, type: string, body: Buffer) => new Promise<number | undefined>((resolve, reject) => {
    // The reply must be read to its end, or the agent wouldn't hand the socket to the next call.
    request(address + path, { agent, method: 'POST', headers: { 'content-type': type, 'content-length': body.length } }, reply => reply.resume().on('end', () => resolve(reply.statusCode))).on('error', reject).end(body)
  })
  expect(await send('/store/', packed.headers.get('content-type')!, Buffer.from(await packed.arrayBuffer()))).toBe(403)
  expect(await send('/api/web/Info/getVersion', 'application/json', Buffer.from('{}'))).toBe(200)
  agent.destroy()
})
