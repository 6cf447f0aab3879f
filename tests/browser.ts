import type { Browser, Page } from 'playwright-core'
import { spawn } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import process from 'node:process'
import { chromium } from 'playwright-core'

/** A browser whose every window is a phone's. */
export async function openBrowser(address: string) {
  const browser: Browser = await chromium.launch({ executablePath: (process.env.CHROMIUM ?? '/usr/bin/chromium') || undefined })
  return {
    /** With the worker, what was opened once is answered by the phone itself. */
    async phone(path = '/', serviceWorkers: 'allow' | 'block' = 'block'): Promise<Page> {
      const context = await browser.newContext({ viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true, locale: 'zh-CN', serviceWorkers })
      const page = await context.newPage()
      page.setDefaultTimeout(15_000)
      await page.goto(address + path)
      return page
    },
    close: () => browser.close(),
  }
}

/** A finger that comes down, perhaps rests for some ms, moves in a straight line and leaves. */
export async function drag(phone: Page, from: [x: number, y: number], to: [x: number, y: number], rest = 0) {
  const finger = await phone.context().newCDPSession(phone)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number, y: number }[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', { x: from[0], y: from[1] })
  await phone.waitForTimeout(rest)
  for (let step = 1; step <= 10; step++)
    await touch('touchMove', { x: from[0] + (to[0] - from[0]) * step / 10, y: from[1] + (to[1] - from[1]) * step / 10 })
  await touch('touchEnd')
  await finger.detach()
}

/** The whole system as `npm start` brings it up, on an empty folder, with a phone-sized browser before it. */
export async function startLumatra(settings: Record<string, string> = {}) {
  const port = await freePort()
  const folder = await mkdtemp(join(tmpdir(), 'lumatra-'))
  const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
    env: { ...process.env, ...settings, PORT: String(port), DATA_DIR: folder, HOST: 'localhost' },
    stdio: ['ignore', 'ignore', 'inherit'],
  })
  const address = `http://localhost:${port}`
  await answers(address)
  const { phone, close } = await openBrowser(address)

  return {
    address,
    phone,
    async stop() {
      await close()
      server.kill()
      await new Promise(resolve => server.exitCode === null ? server.once('exit', resolve) : resolve(0))
      await rm(folder, { recursive: true, force: true })
    },
  }
}

async function freePort(): Promise<number> {
  const probe = createServer()
  await new Promise<void>(resolve => probe.listen(0, 'localhost', resolve))
  const { port } = probe.address() as { port: number }
  await new Promise(resolve => probe.close(resolve))
  return port
}

async function answers(address: string) {
  for (const end = Date.now() + 60_000; Date.now() < end; await new Promise(resolve => setTimeout(resolve, 100))) {
    if (await fetch(address).then(reply => reply.ok, () => false))
      return
  }
  throw new Error('The server did not start within a minute')
}
