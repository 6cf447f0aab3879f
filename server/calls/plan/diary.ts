import type { planDiaryCalls } from '@contract/calls/plan/diary'
import type { Handlers } from '../handler'
import { countDiaries, listDiary } from '../../data/plans/diary'
import { ok } from '../handler'

export const planDiaryHandlers: Handlers<typeof planDiaryCalls> = {
  'plan/Comment getList': async ({ db, me }, { plan_id, page }) => ok(await listDiary(db, plan_id, me?.id, page)),
  'plan/Comment getCommentCount': async ({ db, me }, { plan_id }) => ok((await countDiaries(db, [plan_id], me?.id)).get(plan_id) ?? 0),
}
