import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import type { Reader } from './rights'
import { and, eq, inArray, like, ne, or, sql } from 'drizzle-orm'
import { notBlocked } from '../people/friends'
import { tell, toNoticeRow } from '../people/notices'
import { notices } from '../schema/notice'
import { planMembers, plans } from '../schema/plan'
import { coverFor } from './cards'

// What the members of a plan are told of each other: one notice for each topic, until it is done. Whoever has seen it hears of what is new.
const chat = 'chat'
const debts = 'debts'
export const memberOf = (userId: number | '%') => `member ${userId}`
const transferOf = (id: number) => `transfer ${id}`

interface News { topic: string, title: string, path: string }

const isAbout = (planId: number, topic: string) => and(eq(notices.planId, planId), eq(notices.topic, topic))

async function tellMembers(tx: Database, planId: number, from: number, { topic, title, path }: News, to?: SQL): Promise<void> {
  const knows = sql`exists (select 1 from ${notices} as known where known.plan_id = ${planId} and known.user_id = ${planMembers.userId} and known.topic = ${topic} and not known.seen)`
  const members = await tx.select({ to: planMembers.userId, note: plans.name, image: plans.image })
    .from(planMembers)
    .innerJoin(plans, eq(plans.id, planMembers.planId))
    .where(and(eq(planMembers.planId, planId), ne(planMembers.userId, from), to, sql`not ${knows}`))
  if (!members.length)
    return
  await tx.delete(notices).where(and(isAbout(planId, topic), inArray(notices.userId, members.map(member => member.to))))
  await tx.insert(notices).values(members.map(member => toNoticeRow({ ...member, from, group: 'other', title, path, plan: planId, topic }))).onConflictDoNothing()
}

const pathOf = (planId: number) => `/pages/travels/info?id=${planId}`
const bookOf = (planId: number) => `/pages/tools/bill/aalog?planId=${planId}`

export function tellOfChat(tx: Database, planId: number, from: number) {
  return tellMembers(tx, planId, from, { topic: chat, title: '在计划里发了消息', path: `${pathOf(planId)}&chat=1` }, notBlocked(from, planMembers.userId))
}

/** Whoever was brought along by a member hears that from him, and no longer that he isn't there. */
export async function tellOfMember(tx: Database, planId: number, userId: number, by: number): Promise<void> {
  await tx.delete(notices).where(and(isAbout(planId, debts), eq(notices.userId, userId)))
  const news = { topic: memberOf(userId), path: pathOf(planId) }
  if (by !== userId)
    await tellMembers(tx, planId, by, { ...news, title: '邀请你加入了计划' }, eq(planMembers.userId, userId))
  await tellMembers(tx, planId, userId, { ...news, title: '加入了计划' }, ne(planMembers.userId, by))
}

/** What is open between people is theirs, members or not. */
async function tellOfMoney(tx: Database, planId: number, to: number, news: News & { from?: number }): Promise<void> {
  await tx.delete(notices).where(and(isAbout(planId, news.topic), eq(notices.userId, to)))
  const [plan] = await tx.select({ note: plans.name, image: coverFor(to) }).from(plans).where(eq(plans.id, planId))
  await tell(tx, { ...plan, ...news, to, group: 'other', plan: planId })
}

export function tellOfTransfer(tx: Database, planId: number, from: number, id: number, receiverId: number) {
  return tellOfMoney(tx, planId, receiverId, { from, topic: transferOf(id), title: '向你付了款，等你确认收到', path: `${bookOf(planId)}&type=1` })
}

export function tellOfRefusal(tx: Database, planId: number, from: number, id: number, payerId: number) {
  return tellOfMoney(tx, planId, payerId, { from, topic: transferOf(id), title: '没有收到你的付款', path: bookOf(planId) })
}

export function tellOfDebts(tx: Database, planId: number, to: number) {
  return tellOfMoney(tx, planId, to, { topic: debts, title: '你已不在这个计划里，还有账目没有结清', path: bookOf(planId) })
}

export function tellOfClosing(tx: Database, planId: number, from: number, to: number) {
  return tellOfMoney(tx, planId, to, { from, topic: `closed ${from}`, title: '注销了账号，你们还有账目没有结清', path: bookOf(planId) })
}

/** For queries of plans. */
export function hasNewMessages(me: Reader): SQL<boolean> {
  return sql<boolean>`exists (select 1 from ${notices} where ${notices.planId} = ${plans.id} and ${notices.userId} = ${me} and ${notices.topic} = ${chat})`
}

/** A member has read the plan's chat; true when that was news. */
export async function seeChat(db: Database, planId: number, me: number): Promise<boolean> {
  const seen = await db.delete(notices).where(and(isAbout(planId, chat), eq(notices.userId, me))).returning({ id: notices.id })
  return seen.length > 0
}

/** It has been answered, or taken back. */
export async function forgetTransfer(db: Database, planId: number, id: number): Promise<void> {
  await db.delete(notices).where(isAbout(planId, transferOf(id)))
}

/** Whoever has left hears no more of the plan but what concerns his money, and nobody else that he has joined. */
export async function forgetMember(db: Database, planId: number, userId: number): Promise<void> {
  const heard = and(eq(notices.planId, planId), eq(notices.userId, userId), or(eq(notices.topic, chat), like(notices.topic, memberOf('%'))))
  await db.delete(notices).where(or(heard, isAbout(planId, memberOf(userId))))
}
