import type { Medal, MedalDetail } from '@contract/calls/medal'
import type { Database } from '../database'
import type { Deeds } from './deeds'
import { and, eq } from 'drizzle-orm'
import { userMedals } from '../schema/medal'
import { dateText } from '../timeText'
import { countDeeds } from './deeds'
import { gainExp } from './experience'

interface Rule { id: number, name: string, note: string, drawing: string, deed: keyof Deeds, needed: number, exp: number }

/** What can be earned, and how often a thing must have been done for it. Ids are stored: new medals come with new ones. */
const rules: Rule[] = [
  { id: 1, name: '计划达人', note: '写过3份旅行计划', drawing: 'planner', deed: 'plans', needed: 3, exp: 30 },
  { id: 2, name: '行路人', note: '打卡10个地方', drawing: 'traveller', deed: 'visits', needed: 10, exp: 50 },
  { id: 3, name: '探索者', note: '打卡5座城市', drawing: 'explorer', deed: 'cities', needed: 5, exp: 50 },
  { id: 4, name: '生活家', note: '发布3篇分享', drawing: 'writer', deed: 'posts', needed: 3, exp: 30 },
  { id: 5, name: '取景框', note: '分享过9张照片', drawing: 'photographer', deed: 'pictures', needed: 9, exp: 20 },
  { id: 6, name: '同路人', note: '有3位互相追踪的朋友', drawing: 'friend', deed: 'friends', needed: 3, exp: 20 },
  { id: 7, name: '人气之星', note: '收到50个赞', drawing: 'star', deed: 'likes', needed: 50, exp: 50 },
  { id: 8, name: '收藏家', note: '收藏10个想去的地方', drawing: 'saver', deed: 'wishes', needed: 10, exp: 20 },
  { id: 9, name: '美食家', note: '素材库里存下3份美食', drawing: 'foodie', deed: 'dishes', needed: 3, exp: 20 },
]

function toMedal({ id, name, note, drawing }: Rule, is_get: boolean): Medal {
  return {
    id,
    name,
    note,
    is_get,
    true_image: `/static/images/medal/${drawing}.svg`,
    false_image: `/static/images/medal/${drawing}-off.svg`,
  }
}

const earnedBy = (db: Database, userId: number) => db.select().from(userMedals).where(eq(userMedals.userId, userId))

/** Every medal, and whether the user has it. */
export async function listMedals(db: Database, userId: number | undefined): Promise<Medal[]> {
  const earned = userId === undefined ? [] : await earnedBy(db, userId)
  return rules.map(rule => toMedal(rule, earned.some(({ medalId }) => medalId === rule.id)))
}

export async function listEarnedMedals(db: Database, userId: number): Promise<Medal[]> {
  return (await listMedals(db, userId)).filter(medal => medal.is_get)
}

export const countEarnedMedals = (db: Database, userId: number) => db.$count(userMedals, eq(userMedals.userId, userId))

export async function readMedal(db: Database, userId: number | undefined, id: number): Promise<MedalDetail | undefined> {
  const rule = rules.find(rule => rule.id === id)
  const earned = userId === undefined ? undefined : (await earnedBy(db, userId)).find(({ medalId }) => medalId === id)
  return rule && {
    ...toMedal(rule, Boolean(earned)),
    get_time: earned ? dateText(earned.at) : '',
    add_exp: rule.exp,
    add_user_info: { avatar: '/static/images/logo.svg', nickname: 'Lumatra' },
  }
}

/** Gives what the user's deeds have earned by now, each medal once and with its experience. */
export async function awardMedals(db: Database, userId: number): Promise<void> {
  const earned = await earnedBy(db, userId)
  const missing = rules.filter(rule => !earned.some(({ medalId }) => medalId === rule.id))
  if (!missing.length)
    return
  const deeds = await countDeeds(db, userId)
  const due = missing.filter(({ deed, needed }) => deeds[deed] >= needed)
  if (!due.length)
    return
  await db.transaction(async (tx) => {
    const added = await tx.insert(userMedals).values(due.map(({ id }) => ({ userId, medalId: id }))).onConflictDoNothing().returning({ id: userMedals.medalId })
    for (const { id, exp, name } of due.filter(rule => added.some(({ id }) => id === rule.id)))
      await gainExp(tx, userId, { deed: `medal ${id}`, exp, memo: `获得勋章“${name}”` })
  })
}

const unseen = (userId: number) => and(eq(userMedals.userId, userId), eq(userMedals.isSeen, false))

export const countNewMedals = (db: Database, userId: number) => db.$count(userMedals, unseen(userId))

export async function listNewMedals(db: Database, userId: number): Promise<Medal[]> {
  const rows = await db.select({ id: userMedals.medalId }).from(userMedals).where(unseen(userId))
  return rules.filter(rule => rows.some(({ id }) => id === rule.id)).map(rule => toMedal(rule, true))
}

export async function markMedalsSeen(db: Database, userId: number): Promise<void> {
  await db.update(userMedals).set({ isSeen: true }).where(unseen(userId))
}
