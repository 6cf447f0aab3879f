/*
 * Turns the journals into budgets, diary posts, bills and transfers of plans that are already
 * stored. An entry may hold a diary post, an expense or both; the post is stored first so that the
 * bill can point to it and share its address. Plans and people are found by title and name, so
 * both must be in the maps.
 */
import type { Database } from '../data/database'
import { systemCategories } from '@contract/billCategories'
import { eq } from 'drizzle-orm'
import { bills, transfers } from '../data/schema/bill'
import { diaryPosts } from '../data/schema/diary'
import { plans } from '../data/schema/plan'
import { pictures } from '../pictures/urls'
import { resolveCity } from '../services/gazetteer/cities'
import { sights } from '../services/gazetteer/tables'
import { journals } from './journals'

const HOUR = 3_600_000

/** Expenses and diary posts of some trips, under way and past. */
export async function fillJournals(db: Database, people: Map<string, number>, ids: Map<string, number>, now: Date): Promise<void> {
  for (const { plan, city, budget, unit, entries, transfers: given = [] } of journals) {
    // A journal tells its times in its own unit: an `ago` of 3 means three hours ago with 'hours',
    // and 72 hours ago otherwise.
    const before = (ago: number) => new Date(now.getTime() - ago * (unit === 'hours' ? HOUR : 24 * HOUR))
    const planId = ids.get(plan)!
    await db.update(plans).set({ budget }).where(eq(plans.id, planId))
    for (const { by, ago, diary, spent } of entries) {
      const userId = people.get(by)!
      const at = before(ago)
      // The address comes from the diary's place, so an expense without a diary post is stored
      // without one.
      const where = diary ? addressOf(city, diary.place) : {}
      // With no diary, `post` is undefined and the bill below gets no `diaryPostId`.
      const [post] = diary
        ? await db.insert(diaryPosts).values({ planId, userId, title: diary.title, content: diary.words, images: [pictures.place(sightIn(city, diary.place).id)], happenedAt: at, ...where }).returning({ id: diaryPosts.id })
        : []
      if (spent) {
        const { on, yuan, note, shared = [] } = spent
        // Whoever writes the entry is also the payer. The bill counts as shared as soon as one
        // name is listed, and each of these must be among the people.
        await db.insert(bills).values({
          ...{ planId, userId, payerId: userId, diaryPostId: post?.id, icon: systemCategories[on], category: on, price: yuan, note, paidAt: at },
          ...{ isShared: shared.length > 0, sharers: shared.map(name => people.get(name)!) },
          ...where,
        })
      }
    }
    for (const { by, to, ago, yuan, note, received } of given) {
      const payerId = people.get(by)!
      await db.insert(transfers).values({ planId, userId: payerId, payerId, receiverId: people.get(to)!, price: yuan, note, status: received ? 1 : 0, at: before(ago) })
    }
  }
}

/**
 * Compares the city as well as the name, because places in different cities may be called the
 * same. Callers use the result at once, so a place that isn't on record throws.
 */
function sightIn(city: string, place: string) {
  return sights.find(({ city_code, name }) => name === place && city_code === resolveCity(city)!.code)!
}

function addressOf(city: string, place: string) {
  const { district, address, latitude, longitude } = sightIn(city, place)
  const { province, name } = resolveCity(city)!
  return { province, city: name, district, address, addressName: place, latitude, longitude }
}
