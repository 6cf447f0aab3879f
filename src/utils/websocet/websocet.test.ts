// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { setTransport } from '@/kit'
import { websocetObj } from './websocet'

/**
 * Takes the browser's place in `new WebSocket` and keeps each instance in `made`. It is open from
 * the start, and `close` fires no `onclose`: a test calls the handlers itself. The client compares
 * with `WebSocket.OPEN`, so the static is needed too.
 */
class Line {
  static OPEN = 1
  static made: Line[] = []
  readyState = 1
  sent: string[] = []
  onopen = () => {}
  onclose = () => {}
  onmessage = (_: { data: string }) => {}
  close = vi.fn()
  send = (text: string) => this.sent.push(text)
  constructor() {
    Line.made.push(this)
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('WebSocket', Line)
  Line.made = []
  setTransport(async () => undefined)
})
afterEach(() => vi.useRealTimers())

function connect() {
  const client = websocetObj()
  const [onData, onError, onOpen] = [vi.fn(), vi.fn(), vi.fn()]
  client.sokcet('wss://lumatra.example/wss', onData, onError, onOpen)
  return { client, onData, onError, onOpen }
}

it('beats while the line stands, and makes a new one five seconds after each failure', () => {
  const { client, onData, onError, onOpen } = connect()
  const [line] = Line.made as [Line]
  line.onopen()
  line.onmessage({ data: '' })
  line.onmessage({ data: '{"code":3}' })
  expect([onOpen.mock.calls, onData.mock.calls]).toEqual([[[{ isShow: false }]], [['{"code":3}']]])
  // The first beat falls due at 5000 ms. The message after it is JSON text already and is encoded
  // once more, hence the escaped quotes.
  vi.advanceTimersByTime(5000)
  client.sendMsg(JSON.stringify({ token: '', type: 'msg' }))
  expect(line.sent).toEqual(['"heartbeat"', '"{\\"token\\":\\"\\",\\"type\\":\\"msg\\"}"'])

  line.onclose()
  // The first close has already let go of this socket, so the second is ignored and reports no
  // second error.
  line.onclose()
  expect(onError.mock.calls).toEqual([[{ isShow: true }]])
  vi.advanceTimersByTime(4999)
  expect(Line.made).toHaveLength(1)
  vi.advanceTimersByTime(1)
  expect(Line.made).toHaveLength(2)

  client.stop()
  vi.advanceTimersByTime(60_000)
  expect(Line.made).toHaveLength(2)
})

it('gives up a line on which nothing was heard for 15 seconds', () => {
  const { client, onError } = connect()
  Line.made[0]!.onopen()
  // At 15,000 ms the silence equals the limit and doesn't exceed it. The beat at 20,000 gives the
  // line up, and the new one follows at 25,000.
  vi.advanceTimersByTime(15_000)
  expect(onError).not.toHaveBeenCalled()
  vi.advanceTimersByTime(10_000)
  expect(onError).toHaveBeenCalledOnce()
  expect(Line.made).toHaveLength(2)
  client.stop()
})

it('tells of the line that a sleeping phone has lost before it makes a new one', () => {
  const { client, onError, onOpen } = connect()
  Line.made[0]!.onopen()
  // Moves the clock without running timers, as sleep does. Sixty seconds exceed the ten that
  // waking tolerates, so the new line comes at once, without the pause.
  vi.setSystemTime(Date.now() + 60_000)
  document.dispatchEvent(new Event('visibilitychange'))
  expect(onError).toHaveBeenCalledOnce()
  Line.made[1]!.onopen()
  expect(onOpen).toHaveBeenCalledTimes(2)
  client.stop()
})
