// @vitest-environment happy-dom
import type { PlanCardRecord } from '@contract/records/plan'
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import PlanStyleOne from './plan-style-one.vue'
import PlanStyle from './plan-style.vue'

/**
 * The rows below lay their fields over this record. Its empty `plan_type` matches no kind, so no
 * word for one is expected, while a count of 0 must still be printed.
 */
const plan = { name: '环湖', plan_type: '', day: 3, plan_count: 12, like_number: 0, collect_number: 4, timeStr: '昨天' }
const friends = [{ avatar: '' }, { avatar: '' }, { avatar: '' }]

// Each row has a title, the fields laid over `plan`, the `grid` flag and the expected text. The
// blanks in that text are there for the reader of the test and are removed before comparing.
it.each<[string, object, boolean, string]>([
  ['the least', {}, false, '环湖 3天 12个规划 0 4 昨天 *'],
  ['a trip under way, locked and shared', { is_ing: 1, show_status: 'pass', plan_type: '9', note: '慢慢走' }, false, '环湖 慢慢走 进行中 密码 3天 12个规划 分享 0 4 昨天 *'],
  ['an own plan for followers', { show_status: 'follow', plan_type: '5' }, false, '环湖 追踪 3天 12个规划 自用 0 4 昨天 *'],
  ['fellow travellers', { joinUserInfoListMini: friends, joinUserInfoListCount: 7 }, false, '环湖 3天 12个规划 0 4 7 昨天 *'],
  ['one traveller alone', { joinUserInfoListMini: friends.slice(2), joinUserInfoListCount: 1 }, false, '环湖 3天 12个规划 0 4 昨天 *'],
  ['the compact layout', { is_ing: 1, show_status: 'pass', plan_type: '1', joinUserInfoListMini: friends, joinUserInfoListCount: 7 }, true, '环湖 3天 12个规划 草稿 0 4 昨天'],
])('shows %s', (_, more, grid, text) => {
  // The slot's "*" shows in the card's text whether the slot is rendered: the compact row expects
  // none. The cast is needed because the record has just the fields that these tests use.
  const card = mount(PlanStyle, { props: { item: { ...plan, ...more } as PlanCardRecord, grid }, slots: { rightBotoom: '*' } })
  expect(card.text().replace(/\s/g, '')).toBe(text.replaceAll(' ', ''))
})

// After the props come the expected text, then whether the pin and the actions are there. The last
// plan has `is_top: 1` and still expects no pin, because the compact layout leaves it out.
it.each<[string, object, object, string, boolean, boolean]>([
  ['a pinned plan of the planner', { is_ing: 1, show_status: 'pass', get_group: 'ai', is_top: 1 }, {}, '环湖 进行中 密码 Ai 3天 12个规划 0 4 昨天', true, true],
  ['a copy without actions', { get_group: 'copy', is_top: 0 }, { isMoreShow: false }, '环湖 复制 3天 12个规划 0 4 昨天', false, false],
  ['the compact layout', { get_group: 'user', is_top: 1 }, { grid: true }, '环湖 3天 12个规划 0 4 昨天', false, false],
])('its owner sees %s', (_, more, props, text, isPinned, isActive) => {
  const card = mount(PlanStyleOne, { props: { item: { ...plan, ...more } as PlanCardRecord, ...props } })
  expect(card.text().replace(/\s/g, '')).toBe(text.replaceAll(' ', ''))
  // Neither of the two adds a word to the expected text, so they are looked up by their classes.
  expect([card.find('.pin').exists(), card.find('.more').exists()]).toEqual([isPinned, isActive])
})
