// @vitest-environment happy-dom
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { bigStorage, createStorage } from '.'

/**
 * Thrown by the call that should hand over the store, not by a later read or write.
 * `createStorage` makes that call inside its `try`, so the error counts as a refusal and values
 * stay in memory.
 */
function forbidden(): never {
  throw new DOMException('denied', 'SecurityError')
}
/**
 * Only `setItem` fails; reads, removals and the listing of keys reach the real `localStorage`.
 * Methods are bound to the real store, as they would otherwise run with the proxy as their `this`.
 */
function full() {
  return new Proxy(localStorage, {
    get: (store, name) => name === 'setItem'
      ? () => { throw new DOMException('full', 'QuotaExceededError') }
      : Reflect.get(store, name).bind(store),
  })
}

beforeEach(() => localStorage.clear())

// The last column is what `set` must answer: whether the value outlasts a reload. Reading back
// must work the same in all four cases.
describe.each([
  ['on the phone', () => localStorage, true],
  ['in memory', undefined, false],
  ['in a full store', full, false],
  ['in a forbidden store', forbidden, false],
])('storage %s', (_, backing, lasts) => {
  it.each([['a text'], [''], [0], [false], [null], [{ list: [1, { name: '一' }] }]])('keeps %j with its type', (value) => {
    const storage = createStorage(backing)
    expect(storage.set('activity_a', value)).toBe(lasts)
    expect(storage.get('activity_a')).toEqual(value)
    expect(storage.keys()).toEqual(['activity_a'])
  })

  it('reads a missing, removed or undefined value as an empty text', () => {
    const storage = createStorage(backing)
    expect(storage.get('token')).toBe('')
    storage.set('token', 'a')
    storage.remove('token')
    expect(storage.get('token')).toBe('')
    storage.set('activity_a', 1)
    // JSON has no text for undefined, so this `set` ends up as a removal and the key must vanish
    // too.
    storage.set('activity_a', undefined)
    expect(storage.get('activity_a')).toBe('')
    expect(storage.keys()).toEqual([])
  })

  it('hands out copies', () => {
    const storage = createStorage(backing)
    const value = { list: [1] }
    storage.set('activity_a', value)
    value.list.push(2)
    expect(storage.get('activity_a')).toEqual({ list: [1] })
  })
})

// Each `createStorage` has its own memory, so the third one sees just what a reload would: neither
// "new", which was only held, nor "old", which the failed `set` removed.
it('drops the older value that a full store would bring back after a reload', () => {
  createStorage(() => localStorage).set('token', 'old')
  createStorage(full).set('token', 'new')
  expect(createStorage(() => localStorage).get('token')).toBe('')
})

it('reads a value that is no JSON as missing', () => {
  localStorage.setItem('token', '{broken')
  expect(createStorage(() => localStorage).get('token')).toBe('')
})

it('keeps large values for this visit where the browser has no room for them', async () => {
  const draft = { days: [1] }
  const setting = bigStorage.set('draft_a', draft)
  // `set` has already turned the draft into text and holds it before its first wait. So this
  // change doesn't get in, and the `get` below needn't wait for `setting`.
  draft.days.push(2)
  expect(await bigStorage.get('draft_a')).toEqual({ days: [1] })
  expect(await setting).toBe(false)
  expect(await bigStorage.get('draft_a')).toEqual({ days: [1] })
  expect(await bigStorage.keys()).toEqual(['draft_a'])
  await bigStorage.remove('draft_a')
  expect(await bigStorage.get('draft_a')).toBe('')
})

it.each([
  ['has no time to write', () => ({})],
  ['finds no room for', () => { throw new DOMException('full', 'QuotaExceededError') }],
])('what a closing page %s is there at the next opening, until it is written or removed', async (_, open) => {
  const visit = async () => {
    vi.resetModules()
    return (await import('.')).bigStorage
  }
  Object.defineProperty(document, 'hidden', { value: true, configurable: true })
  vi.stubGlobal('indexedDB', { open })
  const writing = (await visit()).set('draft_a', { days: [1] })
  window.dispatchEvent(new Event('visibilitychange'))
  // With the empty request the write may never settle, so the timeout lets the test go on.
  await Promise.race([writing, new Promise(resolve => setTimeout(resolve, 20))])
  vi.unstubAllGlobals()

  const next = await visit()
  expect(await next.get('draft_a')).toEqual({ days: [1] })
  await expect.poll(() => localStorage).toHaveLength(0)

  window.dispatchEvent(new Event('visibilitychange'))
  await next.remove('draft_a')
  expect(await (await visit()).keys()).toEqual([])
})

it('what is removed while the phone has lost its database is gone at once, and goes from there at the next opening', async () => {
  const steps: unknown[] = []
  // A fresh module on a fake database: each store call is noted in `steps` as its name and
  // arguments, and answered with the same `request`. Timers delay the events until the handlers
  // are set.
  const visit = async (request: object) => {
    const transaction = { objectStore: () => new Proxy({}, { get: (_, step) => (...given: unknown[]) => steps.push([step, ...given]) && request }), commit: () => setTimeout(() => transaction.oncomplete()), oncomplete: () => {} }
    const opening = { result: { transaction: () => transaction }, onsuccess: () => {} }
    vi.stubGlobal('indexedDB', { open: () => setTimeout(() => opening.onsuccess()) && opening })
    vi.resetModules()
    return (await import('.')).bigStorage
  }
  const database: { error: Error | null, result?: unknown } = { error: new Error('lost') }
  const phone = await visit(database)
  expect(await phone.remove('draft_a')).toBe(false)
  // The old value can be read again, yet the empty text held since the failed removal hides it.
  Object.assign(database, { error: null, result: '{"days":[1]}' })
  expect(await phone.get('draft_a')).toBe('')
  database.result = ['draft_a', 'draft_b']
  expect(await phone.keys()).toEqual(['draft_b'])
  // Another window stores it anew: what it has stored stays.
  const mark = localStorage.getItem('late_draft_a')!
  localStorage.clear()
  window.dispatchEvent(new Event('pagehide'))
  // Modules loaded by earlier tests still listen on this window and may put their own draft aside,
  // so only the mark's absence is checked.
  expect(localStorage.getItem('late_draft_a')).not.toBe(mark)
  localStorage.setItem('late_draft_a', mark)
  steps.length = 0
  await visit({ error: null })
  await expect.poll(() => localStorage).toHaveLength(0)
  // An empty mark leads to a single delete and no put.
  await expect.poll(() => steps).toEqual([['delete', 'draft_a']])
  vi.unstubAllGlobals()
})
