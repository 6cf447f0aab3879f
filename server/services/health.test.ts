/*
 * Sends codes to a small HTTP server on this machine while its answer goes from 200 to 401 and
 * back, and then closes the server, so that the sender meets both a refusal and a dead connection.
 * The console is replaced before the first request, so every change of state can be counted at the
 * end.
 */
import type { AddressInfo } from 'node:net'
import { createServer } from 'node:http'
import { expect, it, onTestFinished, vi } from 'vitest'
import { settings } from '../settings'
import { sendCode } from './sms'

it('the log tells once when no codes can be sent, why, and once when they can again', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  const good = vi.spyOn(console, 'warn').mockImplementation(() => {})
  let status = 200
  // Reads `status` anew for each request, so setting the variable changes the next answer.
  const provider = createServer((_, answer) => answer.writeHead(status).end())
  await new Promise<void>(resolve => provider.listen(0, 'localhost', resolve))
  const { port } = provider.address() as AddressInfo
  const stop = () => {
    provider.closeAllConnections()
    provider.close()
  }
  onTestFinished(stop)
  onTestFinished(() => void vi.restoreAllMocks())
  const send = () => sendCode({ ...settings, smsUrl: `http://localhost:${port}/`, smsKey: 'secret' }, '13800138000', '1234')

  expect(await send()).toBe('验证码已发送')
  status = 401
  expect([await send(), await send()]).toEqual([undefined, undefined])
  status = 200
  expect([await send(), await send()]).toEqual(['验证码已发送', '验证码已发送'])
  stop()
  expect(await send()).toBeUndefined()
  // Two refusals in a row make one line; the recovery after them lets the closed server make a
  // second.
  expect(log.mock.calls.flat()).toEqual([expect.stringMatching(/SMS_URL.* answered 401/), expect.stringMatching(/SMS_URL.* fails/)])
  expect(good.mock.calls.flat()).toEqual([expect.stringMatching(/SMS_URL.* back/)])
})
