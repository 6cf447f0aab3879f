import type { LevelTask } from '@contract/calls/user/level'
import type { Database } from '../database'
import { dateText } from '../timeText'
import { gainExp } from './experience'

interface Task extends Pick<LevelTask, 'name' | 'image' | 'path' | 'bt_name'> {
  exp: number
  /** Others count once a day. */
  isLasting?: true
}

/** What earns experience, in the order in which the app lists it. */
export const tasks = {
  mobile: { name: '绑定手机号', exp: 30, isLasting: true, image: '/static/images/medal/friend.svg', path: '/pages/user/info', bt_name: '去绑定' },
  realName: { name: '实名认证', exp: 50, isLasting: true, image: '/static/images/art/verified.svg', path: '/pages/user/info', bt_name: '去认证' },
  plan: { name: '创建旅行计划', exp: 20, image: '/static/images/medal/planner.svg', path: '/pages/travels/createGuidance', bt_name: '去创建' },
  post: { name: '发布动态', exp: 15, image: '/static/images/medal/photographer.svg', path: '/pages/square/public/imageSend', bt_name: '去发布' },
  visit: { name: '打卡地点', exp: 10, image: '/static/images/medal/traveller.svg', path: '/pages/component/continuous?isClockIn=1', bt_name: '去打卡' },
  mood: { name: '记录心情', exp: 5, image: '/static/images/mood/happy.svg', path: '/pages/tools/signIn/index', bt_name: '去记录' },
} satisfies Record<string, Task>

/** Gives what a task earns, within the transaction that stores what was done. */
export function reward(tx: Database, userId: number, name: keyof typeof tasks): Promise<boolean> {
  const { name: memo, exp, isLasting }: Task = tasks[name]
  return gainExp(tx, userId, { deed: isLasting ? name : `${name} ${dateText(Date.now())}`, exp, memo })
}
