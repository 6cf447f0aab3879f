/*
 * Stores a handful of feedback with its state, its likes and the talk below it, then sets the
 * numbers of likes and comments. Those numbers are counted from the stored rows, so the update has
 * to come after all likes and comments. Each name in the list must be found among the people.
 */
import type { Database } from '../data/database'
import { sql } from 'drizzle-orm'
import { chance } from '../chance'
import { comments } from '../data/schema/comment'
import { feedback, feedbackLikes } from '../data/schema/feedback'
import { fillTalk } from './fillTalk'

const DAY = 86_400_000

/**
 * `days` is the age in days. Where `state` is missing, the table's defaults hold; where `talk` is
 * missing, no comments are passed on.
 */
interface Said { who: string, days: number, group: string, content: string, state?: Partial<typeof feedback.$inferInsert>, talk?: Parameters<typeof fillTalk>[1] }

const said: Said[] = [
  { who: '苏一页', days: 41, group: '功能建议', content: '希望博物馆的闭馆日能直接写在计划里，每次周一出门都踩坑。', state: { isAccepted: true, status: 'over', isClosed: true }, talk: [['何老师带娃', '同感，带娃白跑一趟太惨了。'], ['陈野', '现在排计划时会提醒了，好评。']] },
  { who: '大熊的周末', days: 19, group: '功能建议', content: '周五晚上出发的人，第一天其实只有半天，能不能按到达时间排？', state: { isAccepted: true, status: 'ing' }, talk: [['林小满', '周末党 +1']] },
  { who: '阿橘爱吃辣', days: 12, group: '内容纠错', content: '长沙坡子街那家粉店搬到对面了，位置可以更新一下。', state: { isAccepted: true, status: 'pending' } },
  { who: '木木不赶路', days: 6, group: '使用问题', content: '账单里两个人一起付的一笔怎么记？现在只能选一位付款人。' },
  { who: '林小满', days: 3, group: '开通城市', content: '想要泉州以外的闽南小城，漳州和东山岛都很值得写。' },
]

/** Feedback in every state, so that the board shows how it goes on. */
export async function fillFeedback(db: Database, people: Map<string, number>, now: Date): Promise<void> {
  for (const { who, days, group, content, state, talk = [] } of said) {
    const at = now.getTime() - days * DAY
    const [row] = await db.insert(feedback).values({ userId: people.get(who)!, group, content, ...state, createdAt: new Date(at) }).returning({ id: feedback.id })
    const feedbackId = row!.id
    // Nobody likes his own feedback. The key joins name and content, so each person is decided on
    // anew for each piece.
    const fans = [...people].filter(([name]) => name !== who && chance(`${name} agrees ${content}`) < 0.5)
    // Drizzle throws on an empty list of values, and it may be that nobody agrees.
    if (fans.length)
      await db.insert(feedbackLikes).values(fans.map(([, userId]) => ({ userId, feedbackId })))
    await fillTalk(db, talk, { feedbackId }, people, at, now)
  }
  // Without a condition this reaches every row of feedback in the table, not only the ones stored
  // above.
  await db.update(feedback).set({
    likeNumber: sql`(select count(*) from ${feedbackLikes} where ${feedbackLikes.feedbackId} = ${feedback.id})`,
    commentNumber: sql`(select count(*) from ${comments} where ${comments.feedbackId} = ${feedback.id})`,
  })
}
