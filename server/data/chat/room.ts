import type { SQL } from 'drizzle-orm'
import { and, eq } from 'drizzle-orm'
import { chats } from '../schema/chat'

/** Who talk with each other: the members of a plan, or two users. */
export type Room = { planId: number } | { firstId: number, secondId: number }

export const roomOfTwo = (one: number, other: number): Room => ({ firstId: Math.min(one, other), secondId: Math.max(one, other) })

/** The same room has the same name everywhere. */
export const nameOf = (room: Room) => 'planId' in room ? `plan-${room.planId}` : `${room.firstId}-${room.secondId}`

/** For queries of chats. */
export function isChatOf(room: Room): SQL | undefined {
  return 'planId' in room ? eq(chats.planId, room.planId) : and(eq(chats.firstId, room.firstId), eq(chats.secondId, room.secondId))
}
