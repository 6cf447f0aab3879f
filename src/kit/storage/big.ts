import type { BigStored } from './keys'
import { openTable } from '../database'
import { storage } from './small'

export type { BigStored }

/** Values that are still being written, or that the browser won't take: those last for this visit. An empty text for what is to go. */
const held = new Map<string, string>()
const inStore = openTable('values')
/** A page that closes is gone before the database is done. What isn't written by then, the next opening writes. */
let isClosing = false

async function get<Key extends keyof BigStored>(key: Key): Promise<BigStored[Key] | ''> {
  const text = held.get(key) ?? (await inStore<string | undefined>(store => store.get(key)))?.result
  return text ? JSON.parse(text) : ''
}

/** Whether the value will still be there after a reload. */
async function set<Key extends keyof BigStored>(key: Key, value: BigStored[Key]): Promise<boolean> {
  const text = JSON.stringify(value)
  return text === undefined ? remove(key) : write(key, text)
}

async function write(key: string, text: string): Promise<boolean> {
  held.set(key, text)
  if (isClosing)
    storage.set(`late_${key}`, text)
  const kept = !!await inStore(store => store.put(text, key))
  if (held.get(key) !== text)
    return kept
  // A full phone often has room there.
  if (kept || !isClosing)
    storage.remove(`late_${key}`)
  if (kept)
    held.delete(key)
  else
    // The older value must not come back after a reload.
    await inStore(store => store.delete(key))
  return kept
}

async function remove(key: keyof BigStored): Promise<boolean> {
  held.delete(key)
  storage.remove(`late_${key}`)
  const isDone = !!await inStore(store => store.delete(key))
  // Phones lose their database while the app rests: the next opening takes it out.
  if (!isDone && globalThis.indexedDB && !held.has(key)) {
    held.set(key, '')
    storage.set(`late_${key}`, '')
  }
  return isDone
}

async function keys(): Promise<string[]> {
  const written = await inStore(store => store.getAllKeys())
  return [...new Set([...held.keys(), ...written?.result.map(String) ?? []])].filter(key => held.get(key) !== '')
}

/** All values as they are written; nothing when they can't be read now. */
async function texts(): Promise<string[] | undefined> {
  const written = globalThis.indexedDB ? (await inStore<string[]>(store => store.getAll()))?.result : []
  return written && [...written, ...held.values()]
}

function putAside(now: boolean) {
  isClosing = now
  // Another window may have stored anew what is to go here: that is noted once, by `remove`.
  for (const [key, text] of [...held].filter(([, text]) => text))
    isClosing ? storage.set(`late_${key}`, text) : storage.remove(`late_${key}`)
}
globalThis.addEventListener?.('visibilitychange', () => putAside(document.hidden))
globalThis.addEventListener?.('pagehide', () => putAside(true))
globalThis.addEventListener?.('pageshow', () => putAside(false))

for (const name of storage.keys()) {
  const [, key] = /^late_(.+)/.exec(name) ?? []
  const text = key && storage.get(`late_${key}`)
  if (key)
    void (text ? write(key, text) : remove(key as keyof BigStored))
}

/** Like `storage`, for values of megabytes: its answers take a moment. */
export const bigStorage = { get, set, remove, keys, texts }
