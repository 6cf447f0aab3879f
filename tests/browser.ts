import type { Browser, Page } from 'playwright-core'
import { spawn } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import process from 'node:process'
import { fileURLToPath } from 'node:url'
import { chromium } from 'playwright-core'

/** A browser whose every window is a phone's. */
export async function openBrowser(address: string) {
  const browser: Browser = await chromium.launch({ executablePath: (process.env.CHROMIUM ?? '/usr/bin/chromium') || undefined })
  return {
    /** With the worker, what was opened once is answered by the phone itself. */
    async phone(path = '/', serviceWorkers: 'allow' | 'block' = 'block'): Promise<Page> {
      const context = await browser.newContext({ viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true, locale: 'zh-CN', serviceWorkers })
      const page = await context.newPage()
      page.setDefaultTimeout(30_000)
      await page.goto(address + path)
      return page
    },
    close: () => browser.close(),
  }
}

/** A button that can be tapped: covered pages keep theirs. */
export const button = (phone: Page, name: string) => phone.getByRole('button', { name, exact: true }).filter({ visible: true })

const photo = fileURLToPath(new URL('../public/icons/icon-192.png', import.meta.url))

/** Answers the question where pictures come from. */
export async function pickPhoto(phone: Page) {
  const [chooser] = await Promise.all([
    phone.waitForEvent('filechooser'),
    phone.getByText('相册', { exact: true }).filter({ visible: true }).tap(),
  ])
  await chooser.setFiles(photo)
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

  /** A call of the server, by the user who is signed in on a phone. */
  async function call(on: Page | undefined, name: string, fields: object) {
    const token = await on?.evaluate(() => JSON.parse(localStorage.getItem('token')!) as string) ?? ''
    const reply = await fetch(`${address}/api/${name}`, { method: 'POST', headers: { 'content-type': 'application/json', token }, body: JSON.stringify(fields) })
    return (await reply.json() as { data: any }).data
  }

  /** A phone on which one of the ready accounts is signed in, and which has seen the tips for new users. */
  async function phoneOf(account: string, path = '/', serviceWorkers?: 'allow'): Promise<Page> {
    const { token } = await call(undefined, 'user/Login/accountLogin', { account, password: '246810' })
    const own = await phone('/pages/login/login', serviceWorkers)
    await own.evaluate((token) => {
      localStorage.setItem('token', JSON.stringify(token))
      localStorage.setItem('openPlanTips', 'true')
    }, token)
    await own.goto(address + path)
    return own
  }

  return {
    address,
    phone,
    phoneOf,
    call,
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
  for (const end = Date.now() + 180_000; Date.now() < end; await new Promise(resolve => setTimeout(resolve, 100))) {
    if (await fetch(address).then(reply => reply.ok, () => false))
      return
  }
  throw new Error('The server did not start within three minutes')
}
