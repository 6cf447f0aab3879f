// @vitest-environment happy-dom
import type { PostCard } from '@contract/records/post'
import { blankPost } from '@contract/records/post'
import { mountPage } from '@tests/mountPage'
import { expect, it, onTestFinished } from 'vitest'
import { h } from 'vue'
import PellanWaterfallFlow1 from '@/components/pellan-waterfall-flow-1/pellan-waterfall-flow-1.vue'
import { freshServer } from '../../server/testing'
import { postRead, postRemoved, postSent } from './postNews'

// Mounts a feed over a test server and checks that its cards follow the calls of `postNews`
// without the feed being loaded anew by the test. Each step changes something, then waits until
// the headings on the page show it. Titles are sorted on both sides, so the order of the cards
// isn't checked.
it('open feeds follow what is sent, changed and removed', async () => {
  const server = await freshServer()
  const publish = async (title: string) => (await server.as('lin').call('square/Publish addData', { model: { ...blankPost('image'), title, images: ['/pictures/place/1.svg'] } })).data!
  // `change` is laid over the server's answer: the new title below exists only in what `postRead`
  // is given.
  const read = async (id: number, change: Partial<PostCard> = {}) => postRead({ ...(await server.call('square/Publish getInfo', { id })).data!, ...change })
  const ids = [await publish('断桥'), await publish('白堤')]

  const page = await mountPage('/pages/index/test', { server, view: () => h(PellanWaterfallFlow1, { routeName: 'square/Topic', methodName: 'getRecommend' }) })
  onTestFinished(page.unmount)
  const titles = () => [...page.element.querySelectorAll('h2')].map(title => title.textContent!.trim()).sort()
  await page.until(() => titles().length === 2)

  await read(ids[0]!, { title: '断桥，改了' })
  await page.until(() => titles().includes('断桥，改了'))
  const sent = await publish('苏堤')
  // Must come before `read(sent)`: `postRead` hands a post to `newPost` only if its id was noted
  // here.
  postSent(sent)
  await read(sent)
  await page.until(() => titles().length === 3)
  await server.as('lin').call('square/Publish deleteData', { id: ids[1]! })
  postRemoved(ids[1]!)
  await page.until(() => titles().length === 2)
  expect(titles()).toEqual(['断桥，改了', '苏堤'].sort())
})
