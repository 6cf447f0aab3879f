import type { planDiaryCalls } from '@contract/calls/plan/diary'
import type { Handlers } from '../handler'
import { countDiaries, listDiary, readPlayInfo, removeDiaryPost } from '../../data/plans/diary'
import { ok, refuse, signedIn } from '../handler'

export const planDiaryHandlers: Handlers<typeof planDiaryCalls> = {
  'plan/Comment getList': async ({ db, me }, { plan_id, page }) => ok(await listDiary(db, plan_id, me?.id, page)),
  'plan/Comment getCommentCount': async ({ db, me }, { plan_id }) => ok((await countDiaries(db, [plan_id], me?.id)).get(plan_id) ?? 0),
  'plan/Comment getPlayInfo': async ({ db, me }, { plan_id }) => {
    const info = await readPlayInfo(db, plan_id, me?.id)
    return info ? ok(info) : refuse('该计划的日志未公开')
  },
  'plan/Comment deleteData': signedIn(async ({ db, me }, { id }) =>
    await removeDiaryPost(db, me.id, id) ? ok(true, '删除成功') : refuse('只能删除自己的游记')),
}
