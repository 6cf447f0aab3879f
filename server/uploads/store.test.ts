import { createHash, createHmac } from 'node:crypto'
import { beforeAll, expect, it } from 'vitest'
import { freshServer } from '../testing'

let server: Awaited<ReturnType<typeof freshServer>>
beforeAll(async () => void (server = await freshServer()))

const keyed = (key: string, text: string) => createHmac('sha1', key).update(text).digest('hex')

function signature({ tmpSecretId, tmpSecretKey }: { tmpSecretId: string, tmpSecretKey: string }, from = Date.now() / 1000 - 300) {
  const span = `${Math.floor(from)};${Math.floor(from) + 3600}`
  const request = createHash('sha1').update('post\n/\n\n\n').digest('hex')
  return `q-sign-algorithm=sha1&q-ak=${tmpSecretId}&q-sign-time=${span}&q-key-time=${span}&q-header-list=&q-url-param-list=&q-signature=${keyed(keyed(tmpSecretKey, span), `sha1\n${span}\n${request}\n`)}`
}

async function newKey(suffix = '.jpg') {
  const { data } = await server.as('lin').call('cos getKey', { suffix })
  const credentials = data!.key.credentials!
  return { credentials, fields: { 'key': data!.fileName, 'success_action_status': '200', 'Signature': signature(credentials), 'x-cos-security-token': credentials.sessionToken, 'Content-Type': '' } }
}

async function post(fields: Record<string, string>, content = 'picture') {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields))
    form.append(name, value)
  form.append('file', new File([content], 'any.html', { type: 'text/html' }))
  const request = new Request('http://x/', { method: 'POST', body: form })
  return server.app.inject({ method: 'POST', url: '/store/', headers: Object.fromEntries(request.headers), payload: Buffer.from(await request.arrayBuffer()) })
}

it('a signed upload is served below its key, and can\'t be repeated', async () => {
  const { fields } = await newKey('.HEIC')
  expect((await post(fields)).statusCode).toBe(200)
  const file = await server.app.inject(`/store/${fields.key}?imageMogr2/format/jpg/thumbnail/750x/interlace/0`)
  expect([file.body, file.headers['content-type'], file.headers['x-content-type-options']]).toEqual(['picture', 'image/heic', 'nosniff'])
  const part = await server.app.inject({ url: `/store/${fields.key}`, headers: { range: 'bytes=0-2' } })
  expect([part.statusCode, part.body]).toEqual([206, 'pic'])
  expect((await post(fields, 'other')).statusCode).toBe(403)
})

it('refuses every other upload', async () => {
  const { credentials, fields } = await newKey()
  const other = await newKey()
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

it('gives keys to users alone, for files that no browser runs', async () => {
  expect(await server.call('cos getKey', { suffix: '.jpg' })).toMatchObject({ code: 401 })
  for (const suffix of ['.html', '.svg', 'blob', '/../x.jpg', '.constructor'])
    expect(await server.as('lin').call('cos getKey', { suffix })).toMatchObject({ code: 0 })
})
