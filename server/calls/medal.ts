import type { Medal, medalCalls } from '@contract/calls/medal'
import type { Deeds } from '../data/people/deeds'
import type { Handlers } from './handler'
import { countDeeds } from '../data/people/deeds'
import { ok } from './handler'

const medals: { name: string, note: string, drawing: string, deed: keyof Deeds, needed: number }[] = [
  { name: '计划达人', note: '写过3份旅行计划', drawing: 'planner', deed: 'plans', needed: 3 },
  { name: '行路人', note: '打卡10个地方', drawing: 'traveller', deed: 'visits', needed: 10 },
  { name: '探索者', note: '打卡5座城市', drawing: 'explorer', deed: 'cities', needed: 5 },
  { name: '生活家', note: '发布3篇分享', drawing: 'writer', deed: 'posts', needed: 3 },
  { name: '取景框', note: '分享过9张照片', drawing: 'photographer', deed: 'pictures', needed: 9 },
  { name: '同路人', note: '有3位互相追踪的朋友', drawing: 'friend', deed: 'friends', needed: 3 },
  { name: '人气之星', note: '收到50个赞', drawing: 'star', deed: 'likes', needed: 50 },
  { name: '收藏家', note: '收藏10个想去的地方', drawing: 'saver', deed: 'wishes', needed: 10 },
  { name: '美食家', note: '素材库里存下3份美食', drawing: 'foodie', deed: 'dishes', needed: 3 },
]

/** Every medal, with what these deeds have earned. */
export function judge(deeds?: Deeds): Medal[] {
  return medals.map(({ name, note, drawing, deed, needed }, i) => ({
    id: i + 1,
    name,
    note,
    is_get: deeds ? deeds[deed] >= needed : false,
    true_image: `/static/images/medal/${drawing}.svg`,
    false_image: `/static/images/medal/${drawing}-off.svg`,
  }))
}

export const earned = (deeds: Deeds) => judge(deeds).filter(medal => medal.is_get)

export const medalHandlers: Handlers<typeof medalCalls> = {
  'medal/User getMedalList': async ({ db, me }) => ok(judge(me && await countDeeds(db, me.id))),
}
