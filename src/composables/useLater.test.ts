// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it, onTestFinished, vi } from 'vitest'
import { h } from 'vue'
import { back, push } from '@/kit'
import { useLater } from './useLater'

const host = '/pages/index/test'

/** A page with a step that opens something, and one that saves, 300 ms after they were asked for. */
async function openHost() {
  const [opened, saved] = [vi.fn(), vi.fn()]
  let open = () => {}
  let save = () => {}
  const view = {
    setup() {
      open = useLater(opened, 300)
      save = useLater(saved, 300, { covered: true })
      return () => h('p')
    },
  }
  const page = await mountPage(host, { view })
  vi.useFakeTimers()
  onTestFinished(() => {
    vi.useRealTimers()
    page.unmount()
  })
  const begin = () => [open(), save()]
  const calls = async () => {
    await vi.advanceTimersByTimeAsync(1000)
    return [opened.mock.calls.length, saved.mock.calls.length]
  }
  return { begin, calls }
}

it('asked for again, a step comes once', async () => {
  const { begin, calls } = await openHost()
  begin()
  await vi.advanceTimersByTimeAsync(200)
  begin()
  await vi.advanceTimersByTimeAsync(200)
  expect(await calls()).toEqual([1, 1])
})

it('under a covering page nothing opens, also when it was asked for only there, while saves go on', async () => {
  const { begin, calls } = await openHost()
  begin()
  await push('/pages/public/richtext')
  expect(await calls()).toEqual([0, 1])
  begin()
  await back()
  expect(await calls()).toEqual([0, 2])
})
