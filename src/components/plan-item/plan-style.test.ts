// @vitest-environment happy-dom
import type { PlanCardRecord } from '@contract/records/plan'
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import PlanStyle from './plan-style.vue'

const plan = { name: '环湖', plan_type: '', day: 3, plan_count: 12, like_number: 0, collect_number: 4, timeStr: '昨天' }
const friends = [{ avatar: '' }, { avatar: '' }, { avatar: '' }]

it.each<[string, object, boolean, string]>([
  ['the least', {}, false, '环湖 3天 12个规划 0 4 昨天 *'],
  ['a trip under way, locked and shared', { is_ing: 1, show_status: 'pass', plan_type: '9', note: '慢慢走' }, false, '环湖 慢慢走 进行中 密码 3天 12个规划 分享 0 4 昨天 *'],
  ['an own plan for followers', { show_status: 'follow', plan_type: '5' }, false, '环湖 追踪 3天 12个规划 自用 0 4 昨天 *'],
  ['fellow travellers', { joinUserInfoListMini: friends, joinUserInfoListCount: 7 }, false, '环湖 3天 12个规划 0 4 7 昨天 *'],
  ['one traveller alone', { joinUserInfoListMini: friends.slice(2), joinUserInfoListCount: 1 }, false, '环湖 3天 12个规划 0 4 昨天 *'],
  ['the compact layout', { is_ing: 1, show_status: 'pass', plan_type: '1', joinUserInfoListMini: friends, joinUserInfoListCount: 7 }, true, '环湖 3天 12个规划 草稿 0 4 昨天'],
])('shows %s', (_, more, grid, text) => {
  const card = mount(PlanStyle, { props: { item: { ...plan, ...more } as PlanCardRecord, grid }, slots: { rightBotoom: '*' } })
  expect(card.text().replace(/\s/g, '')).toBe(text.replaceAll(' ', ''))
})
