/*
 * Stores the editors' picks, each row tying a plan, found by its name, to a short remark and a
 * date counted back from `now`.
 */
import type { Database } from '../data/database'
import { planPicks } from '../data/schema/plan'

/** What the editors liked, and how many days ago they said so. */
const picks = [
  { of: '在南京读一部断代史', age: 1, note: '一条线索串起六朝到民国，每一站都告诉你先读哪一章。照着走，城墙会自己讲故事。' },
  { of: '西湖边的三个早晨', age: 8, note: '把湖留给早晨，把山留给下午：时间排得刚好，人少，光也最好。' },
  { of: '成都：四天吃十六顿', age: 15, note: '十六顿没有一顿重样，还替肠胃留了喘气的空。想吃的人可以直接拷贝。' },
  { of: '带两个男孩逛北京', age: 22, note: '带过孩子的人才写得出这样的攻略：哪里有厕所，哪里能坐下，都写明白了。' },
  { of: '桂林山水，走着看', age: 29, note: '不坐大船，用脚量一遍漓江。路线清楚，难度也交代得诚实。' },
  { of: '大理五日，什么都不做', age: 36, note: '一天最多两个地方，剩下的时间留给发呆。这是我们见过最会休息的计划。' },
  { of: '敦煌，在沙子上等天亮', age: 43, note: '日出、石窟、星空都卡准了时间，连风沙天的备选也想好了。' },
  { of: '香港澳门四日换乘手册', age: 50, note: '每一次换乘都写到了几号出口，第一次去的人也不会慌。' },
]

export async function fillPicks(db: Database, plans: Map<string, number>, now: Date): Promise<void> {
  // The list runs from youngest to oldest, so it is turned round to insert the oldest first. Each
  // `of` has to match a key of `plans` letter for letter.
  await db.insert(planPicks).values(picks.toReversed().map(({ of, age, note }) => ({
    planId: plans.get(of)!,
    note,
    at: new Date(now.getTime() - age * 86_400_000),
  })))
}
