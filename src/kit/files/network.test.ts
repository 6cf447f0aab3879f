// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { isSilentSince, lineReturns, unlessSilent } from './line'
import { carry } from './network'
import { fetchPart } from './part'

/** Calls by their address; nothing is answered unless a test says so. */
class Http {
  static open: Http[] = []
  upload = new EventTarget()
  status = 0
  responseText = '"there"'
  timeout = 0
  url = ''
  onload = () => {}
  onerror = () => {}
  onabort = () => {}
  ontimeout = () => {}
  onloadend = () => {}
  setRequestHeader() {}
  type = ''
  getResponseHeader = () => this.type
  open(_: string, url: string) {
    this.url = url
  }

  send() {
    Http.open.push(this)
    if (this.timeout)
      setTimeout(() => this.end(this.ontimeout), this.timeout)
  }

  end(how: () => void, status = 200, type = 'application/json') {
    if (!Http.open.includes(this))
      return
    Object.assign(this, { status, type })
    Http.open = Http.open.filter(other => other !== this)
    how()
    this.onloadend()
  }

  abort() {
    this.end(this.onabort)
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('XMLHttpRequest', Http)
  Http.open = []
})
afterEach(async () => {
  Http.open.forEach(http => http.end(http.onload))
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const ask = (url: string, isRepeatable: boolean) => carry({ method: 'POST', url, headers: {}, file: false, timeout: 60_000, isRepeatable })
function answer(url: string, status?: number, type?: string) {
  const http = Http.open.findLast(http => http.url === url)
  http?.end(http.onload, status, type)
}
const ping = '/manifest.webmanifest'

it('notices that a dead line is back, and gives up what hung on it and can be sent again', async () => {
  const ended: string[] = []
  void ask('/save', true).then(reply => ended.push(`save ${reply}`))
  void ask('/pay', false).then(reply => ended.push(`pay ${reply}`))
  const before = lineReturns.value
  await vi.advanceTimersByTimeAsync(20_000)
  expect([ended, lineReturns.value]).toEqual([[], before])
  answer(ping)
  await vi.advanceTimersByTimeAsync(0)
  expect([ended, lineReturns.value]).toEqual([['save undefined'], before + 1])
  answer('/pay')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(ended).toEqual(['save undefined', 'pay [object Object]'])
})

it('leaves a slow answer its time on a line that lives, and asks for none when nothing waits', async () => {
  const ended = vi.fn()
  void ask('/long', true).then(ended)
  for (let seconds = 0; seconds < 40; seconds++) {
    await vi.advanceTimersByTimeAsync(1000)
    answer(ping)
  }
  expect(ended).not.toHaveBeenCalled()
  answer('/long')
  await vi.advanceTimersByTimeAsync(10_000)
  expect(ended).toHaveBeenCalledWith({ status: 200, body: 'there' })
  expect(Http.open).toEqual([])
})

it('nobody waits longer than some seconds for a silent line, while what goes up slowly has its time', async () => {
  const ended = vi.fn()
  void unlessSilent(carry({ method: 'POST', url: '/photo', headers: {}, body: {}, file: false, timeout: 120_000 })).then(ended)
  for (let seconds = 0; seconds < 60; seconds += 5) {
    await vi.advanceTimersByTimeAsync(5000)
    Http.open.find(({ url }) => url === '/photo')!.upload.dispatchEvent(new Event('progress'))
  }
  await vi.advanceTimersByTimeAsync(6000)
  expect(ended).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(3000)
  expect(ended).toHaveBeenCalledWith(undefined)
  expect(Http.open.map(({ url }) => url)).toContain('/photo')
})

it('a large plan that the phone has handed over has its time on a slow line, and words alone aren\'t waited for much longer', async () => {
  const ended: string[] = []
  for (const [url, loaded] of [['/plan', 3_000_000], ['/words', 1000]] as const) {
    void carry({ method: 'POST', url, headers: {}, body: {}, file: false, timeout: 8000 }).then(answer => ended.push(`${url} ${answer?.status}`))
    Http.open.at(-1)!.upload.dispatchEvent(Object.assign(new Event('progress'), { loaded }))
  }
  await vi.advanceTimersByTimeAsync(30_000)
  answer('/plan')
  await vi.advanceTimersByTimeAsync(0)
  expect(ended).toEqual(['/words undefined', '/plan 200'])
})

it('what only the phone has taken in is no sign of its line', async () => {
  // Later than whatever was heard before.
  vi.setSystemTime(Date.now() + 3_600_000)
  const start = Date.now()
  void carry({ method: 'POST', url: '/words', headers: {}, body: {}, file: false, timeout: 60_000 })
  const silent = []
  for (const seconds of [0.1, 5]) {
    await vi.advanceTimersByTimeAsync(seconds * 1000)
    Http.open.find(({ url }) => url === '/words')!.upload.dispatchEvent(new Event('progress'))
    silent.push(isSilentSince(start))
  }
  expect(silent).toEqual([true, false])
})

it.each([[6, []], [12, ['undefined']]])('after %i s of silence an answer ends what was asked before: %j', async (seconds, expected) => {
  const ended: string[] = []
  void ask('/save', true).then(reply => ended.push(String(reply)))
  await vi.advanceTimersByTimeAsync(seconds * 1000)
  answer(ping)
  await vi.advanceTimersByTimeAsync(0)
  expect(ended).toEqual(expected)
})

it.each([502, 503, 200])('a page that comes with %i in place of the server\'s answer doesn\'t bring the line back', async (status) => {
  const ended = vi.fn()
  void ask('/save', true).then(ended)
  answer('/save', status, 'text/html; charset=utf-8')
  const before = lineReturns.value
  const returns = []
  for (const [now, type] of [[status, 'text/html'], [status, 'text/html'], [200, 'text/json']] as const) {
    await vi.advanceTimersByTimeAsync(3000)
    answer(ping, now, type)
    await vi.advanceTimersByTimeAsync(0)
    returns.push(lineReturns.value - before)
  }
  expect([ended.mock.calls, returns]).toEqual([[[undefined]], [0, 0, 1]])
})

it.each([
  ['comes when the line is back', 1, 'code'],
  ['is given up when the server has none', Infinity, undefined],
])('a part of the app %s', async (_, failures, expected) => {
  let tries = 0
  const shown = vi.fn()
  void fetchPart(async () => ++tries > failures ? 'code' : Promise.reject(new Error('no file'))).then(shown)
  await vi.advanceTimersByTimeAsync(2000)
  expect(shown).not.toHaveBeenCalled()
  for (let seconds = 0; seconds < 20; seconds++) {
    await vi.advanceTimersByTimeAsync(1000)
    answer(ping)
  }
  await vi.advanceTimersByTimeAsync(0)
  expect(shown).toHaveBeenCalledExactlyOnceWith(expected)
})
