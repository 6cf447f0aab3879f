import type { ServerFrame } from '@contract/records/chat'
import type { WebSocket } from 'ws'
import type { Room } from '../data/chat/room'
import type { Database } from '../data/database'
import type { Listen } from '../data/database/calling'
import { sql } from 'drizzle-orm'
import { whoHoldEach } from '../data/access/tokens'
import { findMessages, toMessages } from '../data/chat/read'
import { nameOf } from '../data/chat/room'
import { failureOf } from '../data/database/failure'
import { planMembers } from '../data/schema/plan'
import { users } from '../data/schema/user'

/** An open page of a conversation, here at this process. */
interface Seat { socket: WebSocket, token: string }

interface OpenRoom { room: Room, seats: Set<Seat>, called: number[], isBusy: boolean }

export const send = (socket: WebSocket, frame: ServerFrame) => socket.send(JSON.stringify(frame))

/** Two users stay who they are, but members of a plan leave. */
function isWelcome(room: Room) {
  return 'planId' in room ? sql`exists (select 1 from ${planMembers} where ${planMembers.planId} = ${room.planId} and ${planMembers.userId} = ${users.id})` : undefined
}

/** The conversations that are open at this process. New messages reach it from all processes by their ids. */
export function openRooms(db: Database, listen: Listen) {
  const rooms = new Map<string, OpenRoom>()
  let stopListening: (() => Promise<void>) | undefined

  const askForNewer = (seats: Iterable<Seat>) => [...seats].forEach(({ socket }) => send(socket, { code: 2 }))

  /** Whoever may still read here gets the messages as they stand for him. */
  async function show({ room, seats }: OpenRoom, ids: number[]) {
    const [messages, readers] = await Promise.all([findMessages(db, ids), whoHoldEach(db, [...seats].map(({ token }) => token), isWelcome(room))])
    for (const me of new Set(readers.values())) {
      const frames = (await toMessages(db, me, messages)).map(data => ({ code: 1, data }) as const)
      for (const { socket, token } of seats) {
        if (readers.get(token) === me)
          frames.forEach(frame => send(socket, frame))
      }
    }
    for (const { socket, token } of seats) {
      if (!readers.has(token))
        socket.close()
    }
  }

  /** What is called out while others are being shown comes together, so that all is seen in order. */
  async function hear(word: string) {
    const [name = '', id] = word.split(' ')
    const open = rooms.get(name)
    open?.called.push(Number(id))
    if (!open || open.isBusy)
      return
    open.isBusy = true
    while (open.called.length) {
      await show(open, open.called.splice(0)).catch((error) => {
        console.error('Messages wait to be asked for:', failureOf(error).message)
        askForNewer(open.seats)
      })
    }
    open.isBusy = false
  }

  return {
    /** Lets a page hear of all that is said from now on; answers how it leaves. */
    enter(room: Room, seat: Seat): () => void {
      stopListening ??= listen({ hear, ready: () => rooms.forEach(({ seats }) => askForNewer(seats)) })
      const name = nameOf(room)
      const open = rooms.get(name) ?? { room, seats: new Set(), called: [], isBusy: false }
      rooms.set(name, open)
      open.seats.add(seat)
      return () => {
        open.seats.delete(seat)
        if (!open.seats.size && rooms.get(name) === open)
          rooms.delete(name)
      }
    },
    close: async () => stopListening?.(),
  }
}
