// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest'
import { h } from 'vue'
import { confirm } from '../dialogs/questions'
import { memoryHistory } from './history'
import { renew } from './renew'
import { startPages, topPage } from './stack'

// The question is answered with no, so a reload that is counted came without asking.
vi.mock('../dialogs/questions', () => ({ confirm: vi.fn(async () => false) }))

it.each([
  ['a lost line is no newer app', { answers: false, isWanted: true, isWriting: false }, { newer: false, asked: 0, reloads: 0 }],
  ['who asks for a reload gets it', { answers: true, isWanted: true, isWriting: false }, { newer: true, asked: 0, reloads: 1 }],
  ['but is asked where something would be lost', { answers: true, isWanted: true, isWriting: true }, { newer: true, asked: 1, reloads: 0 }],
  ['nobody is surprised by one', { answers: true, isWanted: false, isWriting: false }, { newer: true, asked: 1, reloads: 0 }],
])('%s', async (_, { answers, isWanted, isWriting }, expected) => {
  const reload = vi.spyOn(location, 'reload').mockImplementation(() => {})
  // A bare Response has status 200 and counts as an answer; the rejection is turned into false by
  // `serverAnswers`.
  vi.stubGlobal('fetch', async () => answers ? new Response() : Promise.reject(new Error('offline')))
  onTestFinished(() => {
    vi.unstubAllGlobals()
    vi.restoreAllMocks()
  })
  // The mock is one for all cases, so its calls are forgotten before each.
  vi.mocked(confirm).mockClear()
  await startPages({ home: 'home', notFound: 'home', tabs: [], pages: [{ path: 'home', title: '' }], load: async () => () => h('p'), mayLeave: async () => true } as never, memoryHistory('/home'))
  // `renew` looks only at whether an open page has a `mayGo`, and doesn't call it: holding back is
  // what marks the page as one with something to lose.
  if (isWriting)
    topPage.value!.holdBack(() => false)
  const newer = await renew(isWanted)
  expect({ newer, asked: vi.mocked(confirm).mock.calls.length, reloads: reload.mock.calls.length }).toEqual(expected)
})
