/*
 * Lists the choices offered for seeing a plan, copying it and reading its travel log, and the
 * prices to pick from. Every option joins the shown name and note to the value it stands for.
 */
import type { CopyGroup, ShowStatus } from '@contract/records/plan'

interface Option<Value> { name: string, note: string, value: Value }

export const seeList: Option<ShowStatus>[] = [
  { name: '所有人可见', note: '将允许所有人查看该计划。', value: 'all' },
  { name: '仅自己可见', note: '他人无法查看该计划。', value: 'self' },
  { name: '仅追踪者可见', note: '用户追踪您后可查看。', value: 'follow' },
  { name: '仅密码可见', note: '用户需要输入密码查看该计划。', value: 'pass' },
]

/** The same in a word. */
export const seeTexts: Record<ShowStatus, string> = { all: '所有人', self: '仅自己', follow: '仅追踪者', pass: '仅密码' }

/**
 * 'self' means that nobody else may copy; in seeList the same word limits who may see the plan.
 */
export const copyList: Option<CopyGroup>[] = [
  { name: '所有人可复制', note: '将允许所有人复制该计划。', value: 'all' },
  { name: '追踪者可复制', note: '用户追踪您后可复制。', value: 'follow' },
  { name: '付费复制', note: '将付费才可复制该计划。', value: 'pay' },
  { name: '不允许复制', note: '不允许复制该计划。', value: 'self' },
]

/**
 * These values are plain strings, so the compiler doesn't catch a misspelt one as it does in the
 * two lists above.
 */
export const logsList: Option<string>[] = [
  { name: '所有人可见', note: '将允许所有人查看该游记。', value: 'all' },
  { name: '仅计划人员可见', note: '仅计划成员查看该游记', value: 'in_user' },
  { name: '粉丝可见', note: '用户追踪您后可查看', value: 'follow' },
  { name: '朋友可见', note: '互关人员可查看', value: 'friend' },
]

/**
 * Both parts are strings: 15 becomes the text '15元' and the value '15'.
 */
export const payList = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 15, 20, 25, 30, 35, 40, 45, 50].map(yuan => ({ text: `${yuan}元`, value: String(yuan) }))

/** Who makes a plan without being asked who may see it reads this first. */
export const foundByAll = '它供您自用，不出现在首页，但别人能搜到；可在编辑时改为仅自己可见。'
