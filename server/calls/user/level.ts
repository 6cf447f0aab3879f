/*
 * Lists the tasks that bring experience, cut down to the fields of the answer, and pages through
 * what a user has gained. The task about real names is changed in a copy, as the table of tasks is
 * shared by all requests.
 */
import type { userLevelCalls } from '@contract/calls/user/level'
import type { Handlers } from '../handler'
import { listGains } from '../../data/people/experience'
import { tasks } from '../../data/people/tasks'
import { ok, signedIn } from '../handler'

/** Where nobody confirms real names, the task says so and leads nowhere. */
const unproven = { name: '实名认证（暂未开放）', path: '', bt_name: '' }

/**
 * With a realNameUrl the inner spread gets false, which adds nothing.
 */
export const userLevelHandlers: Handlers<typeof userLevelCalls> = {
  'user/Level taskList': signedIn(({ settings }) =>
    ok(Object.values({ ...tasks, realName: { ...tasks.realName, ...!settings.realNameUrl && unproven } })
      .map(({ name, image, exp, path, bt_name }) => ({ name, image, add_number: exp, path, bt_name })))),

  'user/Level expLog': signedIn(async ({ db, me }, { page }) => ok(await listGains(db, me.id, page))),
}
