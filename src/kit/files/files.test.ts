// @vitest-environment happy-dom
import type { HttpCall } from '.'
import { afterEach, expect, it, onTestFinished, vi } from 'vitest'
import { computed } from 'vue'
import { download, files, request, setTransport, upload } from '.'
import { createStorage, storage } from '../storage'
import { extensionOf } from './extension'

afterEach(() => setTransport())

it.each([
  ['image/png', 'IMG_1.JPG', 'jpg'],
  ['image/jpeg', '', 'jpg'],
  ['audio/webm;codecs=opus', '', 'webm'],
  ['video/quicktime', 'clip', 'mov'],
  ['', 'http://a/b.c/picture', 'bin'],
])('a file of type "%s" named "%s" ends in %s', (type, name, extension) =>
  expect(extensionOf(type, name)).toBe(extension))

it('keeps a file under a path, as long as something speaks of it', async () => {
  const path = await files.keep(new Blob(['one']), 'jpg')
  expect(path).toMatch(/^local:\/\/\w+\.jpg$/)
  expect(await (await files.read(path))?.text()).toBe('one')
  const address = computed(() => files.url(path))
  expect(address.value).toMatch(/^blob:/)
  storage.set('activity_a', { pictures: [path] })
  await files.sweep()
  expect(address.value).toMatch(/^blob:/)
  const visit = createStorage(() => sessionStorage)
  visit.set('page-record:1', { begun: { image: path } })
  storage.clear()
  await files.sweep()
  expect(address.value).toMatch(/^blob:/)
  visit.clear()
  await files.sweep()
  expect(address.value).toBe('')
  expect(await files.read(path)).toBeUndefined()
})

it.each(['https://a/b.jpg', '/pictures/a.svg', ''])('shows "%s" as it is', path => expect(files.url(path)).toBe(path))

it('uploads the file after the fields, and nothing for a file that is gone', async () => {
  const calls: HttpCall[] = []
  setTransport(async (call) => {
    calls.push(call)
    return { status: 200, body: 'ok' }
  })
  const path = await files.keep(new Blob(['one']), 'png')
  expect(await upload({ url: '/store', path, fields: { key: 'a' } })).toEqual({ status: 200, body: 'ok' })
  const form = calls[0]?.body as FormData
  expect([...form.keys()]).toEqual(['key', 'file'])
  expect(path).toContain((form.get('file') as File).name)
  expect(await upload({ url: '/store', path: 'local://gone.jpg' })).toBeUndefined()
  expect(calls).toHaveLength(1)
})

it.each([
  ['a picture', { status: 200, body: new Blob(['x'], { type: 'image/png' }) }, { ok: true, value: expect.stringMatching(/^local:.*\.png$/) }],
  ['a refusal', { status: 404, body: new Blob() }, { ok: false, why: 'refused', message: 'HTTP 404' }],
  ['silence', undefined, { ok: false, why: 'failed', message: 'no answer' }],
])('a download answered with %s', async (_, answer, result) => {
  setTransport(async () => answer)
  expect(await download({ url: 'https://a/picture?size=1.x' })).toEqual(result)
})

it('a request waits while the server is busy, and a refusal is an answer', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const answers = [{ status: 503, body: '' }, { status: 503, body: '<html>' }, { status: 503, body: { code: 0, msg: '维护中' } }]
  const left = [...answers]
  setTransport(async () => left.shift())
  const asked = request({ url: '/api' })
  await vi.advanceTimersByTimeAsync(6000)
  expect(await asked).toBe(answers[2])

  setTransport(async () => answers[0])
  const given = request({ url: '/api', timeout: 10_000 })
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await given).toBeUndefined()
})

it('a request never throws', async () => {
  setTransport(async () => { throw new Error('offline') })
  expect(await request({ url: '/api' })).toBeUndefined()
})
