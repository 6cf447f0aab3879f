/*
 * Measures chat over WebSockets: two users open a conversation with each other, one writes, and
 * the clock runs until the other's socket hears it. The next message goes only after that, so each
 * is timed alone. Then a thousand more sockets open at once, and the memory before and after gives
 * what they cost.
 */
import type { Servers } from './servers'
import { WebSocket } from 'ws'
import { within } from './servers'

const MESSAGES = 200
const SOCKETS = 1000

/** A phone with a conversation open. */
async function openChat(port: number, token: string, to_user_id: number) {
  const socket = new WebSocket(`ws://127.0.0.1:${port}/wss`)
  // Encoded twice: the frame travels as a JSON string that itself holds JSON.
  const write = (frame: object) => socket.send(JSON.stringify(JSON.stringify({ token, to_user_id, ...frame })))
  const hears = (code: number) => new Promise<void>((resolve) => {
    socket.on('message', function hear(text) {
      if (JSON.parse(String(text)).code !== code)
        return
      socket.off('message', hear)
      resolve()
    })
  })
  await new Promise(resolve => socket.once('open', resolve))
  write({ type: 'msg_link', msg_json: { type: '', value: '' } })
  await hears(2)
  return { socket, hears, say: (value: string) => write({ type: 'msg', msg_json: { type: 'text', value } }) }
}

/** How long a message takes to the other phone, and what open conversations cost. */
export async function benchChat({ port, token, id, other, load }: Servers): Promise<void> {
  const [here, there] = [await openChat(port, token, other.id), await openChat(port, other.token, id)]
  const times: number[] = []
  // The ten rounds below zero warm up: 210 messages go out, 200 are timed, and the pauses alone
  // take 23 seconds.
  for (let i = -10; i < MESSAGES; i++) {
    // As people write: the server slows down whoever floods it.
    await new Promise(resolve => setTimeout(resolve, 110))
    const start = performance.now()
    const heard = there.hears(1)
    here.say(`第${i}句`)
    await heard
    if (i >= 0)
      times.push(performance.now() - start)
  }
  const { memory } = await load()
  const open = await Promise.all(Array.from({ length: SOCKETS }, () => openChat(port, token, other.id)))
  // Memory can also shrink meanwhile, so the difference stops at 0.
  const grown = Math.max(0, (await load()).memory - memory)
  console.log(`Chat: a message is there within ${within(times, 0.5)}, 95 % within ${within(times, 0.95)}; ${SOCKETS} open pages take ${Math.round(grown / 2 ** 20)} MB`)
  for (const { socket } of [here, there, ...open])
    socket.terminate()
}
