/// <reference lib="webworker" />

// Answers for the server with the app's own files, so that the app opens at once and without a network.
// Every build brings its own list of files, and takes over when it has them all. A window goes on with the build
// that it was opened by: the names of its files hold a checksum, and the store of the build before is kept.

/** Filled in by the build: each file's path, with its checksum where its name holds none. */
declare const files: Record<string, string>
declare const build: string

const worker = globalThis as unknown as ServiceWorkerGlobalScope
const page = '/index.html'

/** The same content has the same name in the stores of all builds. */
const nameOf = (path: string) => files[path] ? `${path}?${files[path]}` : path

async function fetchFile(path: string, cache?: RequestCache): Promise<Response> {
  const answer = await fetch(nameOf(path), { integrity: files[path], cache, priority: 'low' })
  if (!answer.ok)
    throw new Error(`${answer.status} for ${path}`)
  return answer
}

/** A few at a time, since somebody is using the app meanwhile. An interrupted install goes on where it was. */
async function install() {
  const store = await caches.open(build)
  const paths = Object.keys(files).values()
  const fetchNext = async () => {
    for (const path of paths)
      await store.put(nameOf(path), await caches.match(nameOf(path)) ?? await fetchFile(path))
  }
  await Promise.all([fetchNext(), fetchNext(), fetchNext()])
  await worker.skipWaiting()
}

async function forgetOldBuilds() {
  const others = (await caches.keys()).filter(store => store !== build)
  await Promise.all(others.slice(0, -1).map(store => caches.delete(store)))
}

async function answer(path: string, request: Request): Promise<Response> {
  return await caches.match(nameOf(path)) ?? fetch(request)
}

/** The server's settings decide what the page may reach, and tell it beside its content: the next start knows the latest. */
async function refreshPage() {
  const store = await caches.open(build)
  await store.put(nameOf(page), await fetchFile(page, 'reload'))
}

worker.addEventListener('install', event => event.waitUntil(install()))
// The window that brought the worker needs its files too, when the line is lost before it is opened again.
worker.addEventListener('activate', event => event.waitUntil(Promise.all([forgetOldBuilds(), worker.clients.claim()])))
worker.addEventListener('fetch', (event) => {
  const { request } = event
  const { origin, pathname } = new URL(request.url)
  if (request.method !== 'GET' || origin !== location.origin)
    return
  if (request.mode === 'navigate' && /^\/(?:$|pages\/)/.test(pathname)) {
    event.respondWith(answer(page, request))
    event.waitUntil(refreshPage().catch(() => {}))
  }
  else if (pathname in files || pathname.startsWith('/assets/')) {
    event.respondWith(answer(pathname, request))
  }
})
