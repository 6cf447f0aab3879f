/*
 * Runs the fill steps one after another inside a single transaction, so a step that throws rolls
 * back what the steps before it wrote. The people and plans returned by two early steps are handed
 * on to later ones, which fixes their order. One `now` goes to the steps that take a time, so that
 * they count from the same moment.
 */
import type { Database } from '../data/database'
import { bringPlaces } from './bringPlaces'
import { fillBookings } from './fillBookings'
import { fillChats } from './fillChats'
import { fillDiary } from './fillDiary'
import { fillFeedback } from './fillFeedback'
import { fillJournals } from './fillJournals'
import { fillNotices } from './fillNotices'
import { fillOwnThings } from './fillOwnThings'
import { fillPeople } from './fillPeople'
import { fillPicks } from './fillPicks'
import { fillPlans } from './fillPlans'
import { fillPosts } from './fillPosts'
import { fillBoughtPlans } from './fillShop'
import { countCommentLikes, fillPlanTalks } from './fillTalk'
import { fillTasks } from './fillTasks'
import { fillVisits } from './fillVisits'

/** Fills an empty database with places, people and what they planned, saw and said. */
export async function seedWorld(db: Database, now = new Date()): Promise<void> {
  await db.transaction(async (tx) => {
    await bringPlaces(tx)
    const people = await fillPeople(tx, now)
    // Needs `people`, and its own result goes to picks, posts, journals, plan talks and chats, so
    // it has to stay above them.
    const plans = await fillPlans(tx, people, now)
    await fillPicks(tx, plans, now)
    await fillVisits(tx, people, now)
    await fillPosts(tx, people, plans, now)
    await fillDiary(tx)
    await fillJournals(tx, people, plans, now)
    await fillPlanTalks(tx, people, plans, now)
    await fillFeedback(tx, people, now)
    await countCommentLikes(tx)
    await fillNotices(tx, people)
    await fillChats(tx, people, plans, now)
    await fillTasks(tx, people)
    await fillBoughtPlans(tx)
    await fillBookings(tx, people, now)
    await fillOwnThings(tx, people, now)
  })
}
