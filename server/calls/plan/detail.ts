import type { LockedPlan, PlanCardRecord, PlanContent, PlanDetail } from '@contract/records/plan'
import type { Database } from '../../data/database'
import type { StoredPlan } from '../../data/plans/plans'
import { readContent } from '../../data/plans/content'
import { showEmbedded } from '../../data/plans/embedded'
import { dateText, timeText } from '../../data/timeText'
import { StoredJson } from '../../storedJson'
import { copyCodeOf } from './copying'

/** The days of a plan for a reader who may see them. */
export async function readDays(db: Database, me: number | undefined, { plan, isMember }: StoredPlan): Promise<Buffer> {
  return showEmbedded(db, me, await readContent(db, plan.id, plan.version), isMember)
}

/** The whole plan for a reader who may see it; the password only for those who may edit. */
export function toDetail(stored: StoredPlan, me: number | undefined, content: Buffer): PlanDetail {
  const { plan, author, original, isMember, hasNewMessages, marks, said } = stored
  return {
    id: plan.id,
    user_id: plan.userId,
    userInfo: author,
    name: plan.name,
    image: plan.image,
    images: [plan.image, ...plan.pictures.filter(picture => picture !== plan.image)].filter(Boolean),
    note: plan.note,
    day: plan.day,
    plan_json: new StoredJson(content) as unknown as PlanContent, // becomes just that in the reply
    show_status: plan.showStatus,
    pass: isMember ? plan.pass : '',
    copy_group: plan.copyGroup,
    copy_price: plan.copyPrice,
    price: plan.price,
    plan_type: plan.planType,
    start_time: plan.startTime ?? '',
    start_time_text: plan.startTime ? dateText(plan.startTime * 1000) : '',
    comment_show_auth: plan.commentShowAuth,
    get_group: plan.getGroup,
    is_like: marks.includes('like'),
    like_number: plan.likeNumber,
    is_collect: marks.includes('collect'),
    collect_number: plan.collectNumber,
    discuss_count: said,
    is_ing: marks.includes('ing'),
    is_recommend: plan.isRecommend,
    is_add_item: copyCodeOf(stored, me) === 1,
    user_in_plan: isMember,
    has_new_msg: hasNewMessages,
    writer_plan_id: plan.writerPlanId ?? plan.id,
    writer_user_id: plan.writerUserId ?? plan.userId,
    copy_all_number: original?.copyNumber ?? plan.copyNumber,
    plan_count: plan.itemCount,
    map_count: plan.placeCount,
    version: plan.version,
    timeStr: timeText(plan.updatedAt),
    updatetime: Math.floor(plan.updatedAt.getTime() / 1000),
  }
}

/** A private plan says that it is one and nothing else, or whoever counts ids upwards would learn of them all. To whom a block parts from its author, every plan is one. */
export function toLocked({ author }: StoredPlan, card?: PlanCardRecord): LockedPlan {
  if (!card)
    return { name: '', image: '', show_status: 'self', userInfo: { id: 0, avatar: '', nickname: '', is_follow: false } }
  return { name: card.name, image: card.image, show_status: card.show_status as LockedPlan['show_status'], userInfo: author }
}
