import { watch } from 'vue'
import { doubtLine, lineReturns } from '@/kit'

/** Whether the page has to tell that it is not connected. */
interface Status { isShow: boolean }

const HEARTBEAT = 5000
/** After each failure, until the next attempt. */
const PAUSE = 5000
/** The server answers each heartbeat: when nothing came for so long, the line is dead, whatever the browser says. */
const SILENCE = 15_000

/** The chat server's place on the server that the app itself came from. */
export const chatAddress = () => `${location.protocol === 'https:' ? 'wss' : 'ws'}://${location.host}/wss`

/** One page's line to the chat server. It is made anew after every failure, until `stop`. */
export function websocetObj() {
  let socket: WebSocket | undefined
  let beating: ReturnType<typeof setInterval> | undefined
  let waiting: ReturnType<typeof setTimeout> | undefined
  let heardAt = 0
  let reconnect = () => {}
  /** The line is gone: what was on its way may not have arrived. */
  let lose = () => {}
  let stopWatching = () => {}

  function drop() {
    clearInterval(beating)
    clearTimeout(waiting)
    const old = socket
    socket = undefined
    old?.close()
  }

  /** For phones that slept or were without a line: nobody waits longer than he must. */
  function wake() {
    if (document.hidden || (socket?.readyState === WebSocket.OPEN && Date.now() - heardAt <= 2 * HEARTBEAT))
      return
    lose()
    reconnect()
  }

  function failed() {
    lose()
    doubtLine()
    waiting = setTimeout(reconnect, PAUSE)
  }

  function sokcet(address: string, onData: (text: string) => void, onError: (status: Status) => void, onOpen: (status: Status) => void) {
    stop()
    lose = () => {
      drop()
      onError({ isShow: true })
    }
    reconnect = () => {
      drop()
      const line = socket = new WebSocket(address)
      // What an abandoned line still has to say is nobody's affair.
      const current = <Event>(react: (event: Event) => void) => (event: Event) => line === socket && react(event)
      heardAt = Date.now()
      beating = setInterval(() => {
        const silence = Date.now() - heardAt
        if (silence > SILENCE)
          return failed()
        if (silence > 1.5 * HEARTBEAT)
          doubtLine()
        if (line.readyState === WebSocket.OPEN)
          sendMsg('heartbeat')
      }, HEARTBEAT)
      line.onopen = current(() => onOpen({ isShow: false }))
      line.onclose = current(() => failed())
      line.onmessage = current(({ data }: MessageEvent<string>) => {
        heardAt = Date.now()
        if (data)
          onData(data)
      })
    }
    document.addEventListener('visibilitychange', wake)
    stopWatching = watch(lineReturns, wake)
    reconnect()
  }

  /** Writes the value as JSON: frames, which are JSON text already, travel as JSON in JSON. */
  function sendMsg(value: unknown) {
    if (socket?.readyState === WebSocket.OPEN)
      socket.send(JSON.stringify(value))
    else
      failed()
  }

  function stop() {
    drop()
    reconnect = lose = () => {}
    document.removeEventListener('visibilitychange', wake)
    stopWatching()
  }

  return { sokcet, sendMsg, stop }
}
