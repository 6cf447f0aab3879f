// @vitest-environment happy-dom
import { expect, it, onTestFinished } from 'vitest'
import { createApp } from 'vue'
import { setTransport, storage } from '@/kit'
import { createPage, pageKey } from '@/kit/pages/page'
import { usePlaceSearch } from './usePlaceSearch'

it('words count as searched in vain once their own search has answered with nothing', async () => {
  storage.set('token', 'a')
  onTestFinished(() => setTransport())
  const answers: ((places: object[] | undefined) => void)[] = []
  // Answering with undefined stands for a lost connection; an array, even an empty one, is a
  // successful reply.
  setTransport(() => new Promise(resolve => answers.push(places => resolve(places && { status: 200, body: { code: 1, msg: '', data: { data: places } } }))))
  // The search needs a page to be injected, and runWithContext provides it without mounting a
  // component.
  const app = createApp({}).provide(pageKey, createPage({ path: 'picker', title: '' }, '/picker', {}, 1))
  const { search, searchLocation, searching, unfound, lost } = app.runWithContext(usePlaceSearch)
  async function answer(places?: object[]) {
    const asked = searchLocation()
    await expect.poll(() => answers).not.toHaveLength(0)
    // Taken while the request is still open, to show what the reader sees in the meantime.
    const before = [searching.value, unfound.value]
    answers.shift()!(places)
    await asked
    return [before, [searching.value, unfound.value]]
  }

  search.value = '西湖'
  expect(await answer()).toEqual([[true, ''], [false, '']])
  expect(lost.value).toBe(true)
  // Only the state afterwards is compared: these words have already ended one search, so repeating
  // it doesn't turn searching on again.
  expect((await answer([]))[1]).toEqual([false, '西湖'])
  search.value = '西湖面馆'
  expect(await answer([{ title: '西湖面馆' }])).toEqual([[true, ''], [false, '']])
})
