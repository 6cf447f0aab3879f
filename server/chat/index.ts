import type { ChatFrame } from '@contract/calls/chat'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import type { RawData, WebSocket } from 'ws'
import type { Database } from '../data/database'
import type { Listen } from '../data/database/calling'
import type { Settings } from '../settings'
import { setTimeout as pause } from 'node:timers/promises'
import { chatFrame } from '@contract/calls/chat'
import websockets from '@fastify/websocket'
import { isTooFast, writesTooMuch } from '../calls/pace'
import { whoHolds } from '../data/access/tokens'
import { failureOf } from '../data/database/failure'
import { isFromOwnPage } from '../http/origin'
import { openRooms, send } from './rooms'
import { refusal, roomOf, say } from './talk'

interface Context { db: Database, settings: Settings, listen: Listen }

/** 990 letters, or a place, written as JSON twice. */
const LARGEST = 16 * 1024
const HEARTBEAT = '"heartbeat"'
const CHECK_EVERY = 30_000
/** So many frames are taken at once; from then on, one each time span. */
const BURST = 20
const PACE = 100

/** A frame is JSON text that was written as JSON once more. Its key is known even where the rest is wrong. */
function readFrame(raw: string): { key?: string, frame?: ChatFrame } {
  try {
    const written = JSON.parse(JSON.parse(raw))
    return { key: written?.key, frame: chatFrame.safeParse(written).data }
  }
  catch {
    return {}
  }
}

/** Has each frame wait for the one before, and for its time when too many come. */
function frameByFrame(socket: WebSocket, take: (raw: string) => Promise<void>) {
  let last = Promise.resolve()
  let nextAt = 0
  return (raw: RawData) => {
    const frame = String(raw)
    if (frame === HEARTBEAT)
      return send(socket, { code: 3 })
    socket.pause()
    last = last.then(async () => {
      nextAt = Math.max(nextAt, Date.now() - BURST * PACE) + PACE
      await pause(Math.max(0, nextAt - Date.now()))
      await take(frame)
      socket.resume()
    }).catch((error) => {
      // Without an answer, the phone sends it again.
      console.error('Chat:', failureOf(error).message)
      socket.close(1011)
    })
  }
}

/** Ends a socket whose phone is gone without a word; browsers answer a ping even while their page sleeps. */
function keepAlive(socket: WebSocket) {
  let isAlive = true
  const checking = setInterval(() => {
    if (!isAlive)
      return socket.terminate()
    isAlive = false
    socket.ping()
  }, CHECK_EVERY).unref()
  socket.on('pong', () => isAlive = true)
  socket.on('close', () => clearInterval(checking))
}

/** The chat server: pages enter a conversation, write into it, and hear what others write. */
export function chatRoutes(app: FastifyInstance, context: Context) {
  const { db, listen } = context
  const rooms = openRooms(db, listen)
  app.addHook('onClose', rooms.close)
  app.register(websockets, { options: { maxPayload: LARGEST } })

  const preValidation = async (request: FastifyRequest, reply: FastifyReply) => isFromOwnPage(request) ? undefined : reply.code(403).send()

  app.register(async routes => routes.get('/wss', { websocket: true, preValidation }, (socket) => {
    keepAlive(socket)
    let leave = () => {}
    socket.on('close', () => leave())
    socket.on('error', () => socket.terminate())

    socket.on('message', frameByFrame(socket, async (raw) => {
      const { key, frame } = readFrame(raw)
      const refuse = (msg: string) => send(socket, { code: 0, data: { key, msg } })
      if (!frame)
        return refuse('消息格式有误')
      const me = await whoHolds(db, frame.token)
      // No single message is at fault: the phone keeps them all for the next session.
      if (!me)
        return send(socket, { code: 0, data: { msg: '请先登录' } })

      if (frame.type === 'msg') {
        // The phone keeps what it said, and comes back with it.
        if (writesTooMuch(me, raw.length) || await isTooFast({ db, me: { id: me } }, 'message'))
          return socket.close(1013)
        const said = await say(context, me, frame, frame.msg_json, key)
        return 'refused' in said ? refuse(said.refused) : undefined
      }
      const refused = await refusal(db, me, frame)
      if (refused)
        return refuse(refused)
      leave()
      if (socket.readyState !== socket.OPEN)
        return
      leave = rooms.enter(roomOf(me, frame), { socket, token: frame.token })
      send(socket, { code: 2 })
    }))
  }))
}
