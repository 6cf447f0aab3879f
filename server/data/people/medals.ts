/*
 * Decides which medals a user has earned, stores them, and lists them for display. Rules come from
 * a fixed list and from the medals table; allRules brings both into one shape, so the rest of the
 * code does not tell them apart. awardMedals compares the rules that a user still lacks with
 * counts of what he has done, and adds a row and experience for each one reached. The same rows
 * carry a flag that keeps a medal new until it is marked as seen.
 */
import type { Medal, MedalDetail } from '@contract/calls/medal'
import type { Database } from '../database'
import type { Deeds } from './deeds'
import { and, eq } from 'drizzle-orm'
import { pictures } from '../../pictures/urls'
import { medals, userMedals } from '../schema/medal'
import { users } from '../schema/user'
import { dateText } from '../timeText'
import { countDeeds, countVisits } from './deeds'
import { gainExp } from './experience'

/**
 * The names of the counts that countDeeds returns, so a rule can look up its number directly.
 */
export type Deed = keyof Deeds

/** What can be earned, and how often a thing must have been done for it. */
interface Rule {
  /**
   * Has to be unique across both sources, since an earned medal is stored by this id alone. A row
   * in the medals table with id 3 would count as earned by whoever has the app's own medal 3.
   */
  id: number
  name: string
  note: string
  /** Earned, and not yet. */
  images: [string, string]
  /**
   * Which count is compared with needed. It is passed over when place is set.
   */
  deed: Deed
  needed: number
  /** Where, when only visits to one place or city count. */
  place?: string
  exp: number
  creator: MedalDetail['add_user_info']
}

/** The app's own. Ids are stored: new medals come with new ones. */
const ownRules: Rule[] = [
  { id: 1, name: '计划达人', note: '写过3份旅行计划', drawing: 'planner', deed: 'plans', needed: 3, exp: 30 },
  { id: 2, name: '行路人', note: '打卡10个地方', drawing: 'traveller', deed: 'visits', needed: 10, exp: 50 },
  { id: 3, name: '探索者', note: '打卡5座城市', drawing: 'explorer', deed: 'cities', needed: 5, exp: 50 },
  { id: 4, name: '生活家', note: '发布3篇分享', drawing: 'writer', deed: 'posts', needed: 3, exp: 30 },
  { id: 5, name: '取景框', note: '分享过9张照片', drawing: 'photographer', deed: 'pictures', needed: 9, exp: 20 },
  { id: 6, name: '同路人', note: '有3位互相追踪的朋友', drawing: 'friend', deed: 'friends', needed: 3, exp: 20 },
  { id: 7, name: '人气之星', note: '收到50个赞', drawing: 'star', deed: 'likes', needed: 50, exp: 50 },
  { id: 8, name: '收藏家', note: '收藏10个想去的地方', drawing: 'saver', deed: 'wishes', needed: 10, exp: 20 },
  { id: 9, name: '美食家', note: '素材库里存下3份美食', drawing: 'foodie', deed: 'dishes', needed: 3, exp: 20 },
].map(({ drawing, ...rule }) => ({
  ...rule,
  deed: rule.deed as Deed,
  images: [`/static/images/medal/${drawing}.svg`, `/static/images/medal/${drawing}-off.svg`],
  creator: { avatar: '/static/images/logo.svg', nickname: 'Lumatra' },
}))

/** The app's own, then those that came from users. */
async function allRules(db: Database): Promise<Rule[]> {
  // The creator's face and name are read from his account each time. An account that is closed
  // keeps its emptied row, so its medals still pass this join.
  const suggested = await db.select({ medal: medals, creator: { avatar: users.avatar, nickname: users.nickname } })
    .from(medals)
    .innerJoin(users, eq(users.id, medals.userId))
    .orderBy(medals.id)
  return [...ownRules, ...suggested.map(({ medal, creator }): Rule => ({
    ...medal,
    deed: medal.deed as Deed,
    images: [pictures.medal(medal.keywords, true), pictures.medal(medal.keywords, false)],
    creator,
  }))]
}

function toMedal({ id, name, note, images: [true_image, false_image] }: Rule, is_get: boolean): Medal {
  return { id, name, note, is_get, true_image, false_image }
}

/**
 * Knows the words from the app's own rules, so a deed that none of them uses is turned down even
 * if it can be counted.
 */
export const isDeed = (word: string): word is Deed => ownRules.some(({ deed }) => deed === word)

const earnedBy = (db: Database, userId: number) => db.select().from(userMedals).where(eq(userMedals.userId, userId))

/** Every medal, and whether the user has it. */
export async function listMedals(db: Database, userId: number | undefined): Promise<Medal[]> {
  // Without a user all medals are listed as not yet earned.
  const earned = userId === undefined ? [] : await earnedBy(db, userId)
  return (await allRules(db)).map(rule => toMedal(rule, earned.some(({ medalId }) => medalId === rule.id)))
}

export async function listEarnedMedals(db: Database, userId: number): Promise<Medal[]> {
  return (await listMedals(db, userId)).filter(medal => medal.is_get)
}

export const countEarnedMedals = (db: Database, userId: number) => db.$count(userMedals, eq(userMedals.userId, userId))

export async function readMedal(db: Database, userId: number | undefined, id: number): Promise<MedalDetail | undefined> {
  // An unknown id gives no rule, and the result is then undefined.
  const rule = (await allRules(db)).find(rule => rule.id === id)
  const earned = userId === undefined ? undefined : (await earnedBy(db, userId)).find(({ medalId }) => medalId === id)
  return rule && {
    ...toMedal(rule, Boolean(earned)),
    get_time: earned ? dateText(earned.at) : '',
    add_exp: rule.exp,
    add_user_info: rule.creator,
  }
}

/** Gives what the user's deeds have earned by now, each medal once and with its experience. */
export async function awardMedals(db: Database, userId: number): Promise<void> {
  const earned = await earnedBy(db, userId)
  // Only what is missing is looked at further, so a user who has every medal costs no counting.
  const missing = (await allRules(db)).filter(rule => !earned.some(({ medalId }) => medalId === rule.id))
  if (!missing.length)
    return
  // Visits are counted just for the places that missing rules name; a rule without one adds an
  // empty array, which flatMap drops.
  const [deeds, visits] = await Promise.all([countDeeds(db, userId), countVisits(db, userId, missing.flatMap(({ place }) => place || []))])
  // Reaching the number is enough: with needed at 10, the tenth visit earns it.
  const due = missing.filter(({ deed, needed, place }) => (place ? visits(place) : deeds[deed]) >= needed)
  if (!due.length)
    return
  // In one transaction, so no medal is stored without its experience.
  await db.transaction(async (tx) => {
    // When two runs find the same medal due, the conflict leaves it to one of them. Only the ids
    // inserted here come back, and only those bring experience below.
    const added = await tx.insert(userMedals).values(due.map(({ id }) => ({ userId, medalId: id }))).onConflictDoNothing().returning({ id: userMedals.medalId })
    for (const { id, exp, name } of due.filter(rule => added.some(({ id }) => id === rule.id)))
      await gainExp(tx, userId, { deed: `medal ${id}`, exp, memo: `获得勋章“${name}”` })
  })
}

/**
 * Counting, listing and marking share this condition, so they agree on what is new.
 */
const unseen = (userId: number) => and(eq(userMedals.userId, userId), eq(userMedals.isSeen, false))

export const countNewMedals = (db: Database, userId: number) => db.$count(userMedals, unseen(userId))

export async function listNewMedals(db: Database, userId: number): Promise<Medal[]> {
  const rows = await db.select({ id: userMedals.medalId }).from(userMedals).where(unseen(userId))
  // Comes in the order of the rules, not in that of earning.
  return (await allRules(db)).filter(rule => rows.some(({ id }) => id === rule.id)).map(rule => toMedal(rule, true))
}

export async function markMedalsSeen(db: Database, userId: number): Promise<void> {
  await db.update(userMedals).set({ isSeen: true }).where(unseen(userId))
}
