// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { actionSheet, alert, confirm, decide, hideLoading, loading, toast } from '.'
import { topCover } from '../pages/covers'

const text = (selector: string) => document.querySelector(`#dialogs ${selector}`)?.textContent?.trim()

async function tap(label: string) {
  await nextTick()
  const buttons = [...document.querySelectorAll<HTMLElement>('#dialogs dialog:not(.question-leave-active) button')]
  buttons.find(button => button.textContent?.trim() === label)?.click()
}

beforeEach(() => vi.useFakeTimers())
afterEach(() => {
  hideLoading()
  vi.runAllTimers()
  vi.useRealTimers()
  document.body.innerHTML = ''
})

it('shows a toast for 1500 ms, counted from the last one', async () => {
  toast('一')
  vi.advanceTimersByTime(1000)
  toast('二')
  vi.advanceTimersByTime(1499)
  await nextTick()
  expect(text('.notice')).toBe('二')
  vi.advanceTimersByTime(1)
  await nextTick()
  expect(text('.notice:not(.notice-leave-active)')).toBeUndefined()
})

it('ends each loading by its own, or all at once', async () => {
  const first = loading()
  const second = loading('上传中..', { mask: false })
  await nextTick()
  expect(text('.notice.masked')).toBe('上传中..')
  second()
  await nextTick()
  expect(text('.notice')).toBe('加载中...')
  loading()
  first()
  await nextTick()
  expect(text('.notice')).toBe('加载中...')
  hideLoading()
  await nextTick()
  expect(text('.notice:not(.notice-leave-active)')).toBeUndefined()
})

it.each([
  ['confirms', () => confirm('好吗？'), () => tap('确定'), true],
  ['declines', () => confirm('好吗？'), () => tap('取消'), false],
  ['takes its own words', () => confirm({ content: '删？', confirmText: '删除' }), () => tap('删除'), true],
  ['is cancelled by the phone\'s back', () => confirm('好吗？'), () => topCover()?.(), false],
  ['tells a no', () => decide('继续吗？'), () => tap('取消'), false],
  ['from no answer', () => decide('继续吗？'), () => topCover()?.(), undefined],
  ['closes a message', () => alert('好了'), () => tap('我知道了'), undefined],
  ['chooses an item', () => actionSheet(['一', '二']), () => tap('二'), 1],
  ['chooses none', () => actionSheet(['一', '二']), () => tap('取消'), -1],
])('%s', async (_, ask, act, result) => {
  const answer = ask()
  await act()
  expect(await answer).toBe(result)
  expect(topCover()).toBeUndefined()
})

it('a tap on the mask cancels an action sheet, not a confirm', async () => {
  const sure = confirm('好吗？')
  const item = actionSheet(['一'])
  await nextTick()
  for (const dialog of document.querySelectorAll<HTMLElement>('#dialogs dialog'))
    dialog.click()
  expect(await item).toBe(-1)
  await tap('确定')
  expect(await sure).toBe(true)
})
