/*
 * Checks what a service worker serves when the network is gone and when a newer build appears.
 * Both builds go into the same folder, which the preview server keeps giving out, so the second
 * replaces the first under open windows. Each has its name compiled in, and `window.build()` reads
 * it back through a file loaded on demand, which tells whose files a window gets.
 */
import type { PreviewServer } from 'vite'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build, preview } from 'vite'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { openBrowser } from './browser'

// The worker that keeps an app's files on the phone, with the smallest app there is, in tests/worker.

declare global {
  interface Window {
    /** Names the build that the window belongs to, by code that is loaded when it is asked for. */
    build: () => Promise<string>
  }
}

let server: PreviewServer
let browser: Awaited<ReturnType<typeof openBrowser>>
let outDir: string
/**
 * A function, because `outDir` is set only in `beforeAll`. Emptying the folder removes the old
 * build's files, so afterwards they can't come from the server.
 */
const app = () => ({ configFile: 'vite.config.ts', root: 'tests/worker', publicDir: false, logLevel: 'warn', build: { outDir, emptyOutDir: true, rolldownOptions: { input: 'tests/worker/index.html' } } } as const)
/**
 * `define` inserts source text, so the name needs its quotes.
 */
const buildApp = (name: string) => build({ ...app(), define: { 'import.meta.env.VITE_BUILD': JSON.stringify(name) } })

beforeAll(async () => {
  outDir = await mkdtemp(join(tmpdir(), 'worker-'))
  await buildApp('old')
  server = await preview({ ...app(), preview: { port: 0, host: 'localhost' } })
  browser = await openBrowser(server.resolvedUrls!.local[0]!.replace(/\/$/, ''))
})
afterAll(async () => {
  await browser.close()
  await server.close()
  await rm(outDir, { recursive: true, force: true })
})

it('an app opens without a network, and by one build\'s files alone', async () => {
  const first = await browser.phone('/pages/first', 'allow')
  const phone = first.context()
  await first.evaluate(async () => {
    // Listens before registering, as the change of controller could otherwise pass unnoticed;
    // `register` itself doesn't wait for it.
    const taken = new Promise(resolve => navigator.serviceWorker.addEventListener('controllerchange', resolve))
    await navigator.serviceWorker.register('/worker.js')
    await taken
  })
  await phone.setOffline(true)
  // Also the window that was there before the worker.
  expect(await first.evaluate(() => window.build())).toBe('old')
  await first.reload()
  expect(await first.evaluate(() => window.build())).toBe('old')
  await phone.setOffline(false)

  const second = await phone.newPage()
  await second.goto(first.url().replace('first', 'second'))
  await buildApp('new')
  await second.evaluate(async () => {
    const taken = new Promise(resolve => navigator.serviceWorker.addEventListener('controllerchange', resolve))
    const registration = await navigator.serviceWorker.ready
    await registration.update()
    await taken
  })
  await first.reload()
  expect(await first.evaluate(() => window.build())).toBe('new')
  // This window has not asked for its build before, so the file is fetched now, after it has gone
  // from the folder.
  expect(await second.evaluate(() => window.build())).toBe('old')
})
