import type { Placeholder, SQL } from 'drizzle-orm'
import type { PgColumn } from 'drizzle-orm/pg-core'
import { eq, not, or, sql } from 'drizzle-orm'
import { alias } from 'drizzle-orm/pg-core'
import { partedFrom } from './people/friends'
import { comments } from './schema/comment'
import { feedback } from './schema/feedback'
import { planMembers, plans } from './schema/plan'
import { posts } from './schema/post'

const said = alias(comments, 'said')
const above = alias(comments, 'above')

/** What was said while its plan was private is for those who travel there, and for whoever said it. */
export function isForReader(me: number | Placeholder, comment: Record<'isInner' | 'planId' | 'userId', PgColumn>): SQL {
  return sql`(not ${comment.isInner} or ${comment.userId} = ${me} or exists (select 1 from ${planMembers} as traveller where traveller.plan_id = ${comment.planId} and traveller.user_id = ${me}))`
}

const things = {
  plan: { counter: plans.discussNumber, isAbout: eq(said.planId, plans.id), owner: plans.userId },
  post: { counter: posts.commentNumber, isAbout: eq(said.postId, posts.id), owner: posts.userId },
  feedback: { counter: feedback.commentNumber, isAbout: eq(said.feedbackId, feedback.id), owner: undefined },
}

/** How many comments a reader finds below a thing: without those of people from whom a block parts him or the thing's owner, and what stands below them. For queries that join another table. */
export function commentFigure(thing: keyof typeof things, me: number | Placeholder): SQL<number> {
  const { counter, isAbout, owner } = things[thing]
  const parted = partedFrom(me, owner)
  const isPlan = thing === 'plan'
  // Answers to feedback stand by themselves.
  const isHidden = or(sql`${said.userId} in ${parted}`, thing === 'feedback' ? undefined : sql`${above.userId} in ${parted} and ${said.userId} <> ${me}`, isPlan ? not(isForReader(me, said)) : undefined)
  const hidden = sql`select count(*)::int from ${comments} as ${said} left join ${comments} as ${above} on ${above.id} = ${said.parentId} where ${isAbout} and ${isHidden}`
  // Most people have blocked nobody: for them no comment is looked at. Of a plan this figure is asked for where something may be hidden.
  return isPlan ? sql<number>`${counter} - (${hidden})` : sql<number>`${counter} - case when exists ${parted} then (${hidden}) else 0 end`
}
