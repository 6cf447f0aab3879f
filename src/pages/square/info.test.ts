// @vitest-environment happy-dom
import type { TestServer } from '../../../server/testing'
import { blankPost } from '@contract/records/post'
import { mountPage } from '@tests/mountPage'
import { beforeAll, expect, it } from 'vitest'
import { changeBlock } from '@/components/share-popup/changeBlock'
import { back, push } from '@/kit'
import { enterAccount } from '@/utils/core/fun'
import { endSession } from '@/utils/core/fun/session'
import { openSession } from '../../../server/data/access/tokens'
import { freshServer } from '../../../server/testing'

/**
 * Nearly all tests read the same post, and the last one puts a new id here before it removes its
 * post.
 */
let server: TestServer
let id: number

const publish = async (title: string) => (await server.as('lin').call('square/Publish addData', { model: { ...blankPost('image'), title, images: ['/pictures/place/1.svg'], tag_list: ['看湖', ''] } })).data!
/**
 * Asked without an account, so it gives what anybody can see.
 */
const read = async () => (await server.call('square/Publish getInfo', { id })).data!

beforeAll(async () => {
  server = await freshServer()
  id = await publish('雾里的湖')
})

async function open(as?: string) {
  const page = await mountPage(`/pages/square/info?id=${id}`, { as, server })
  // The second text stands there while a post has no comments. A test that leaves a comment behind
  // would keep the next open() waiting, which is why each of them deletes its own.
  await page.until(() => page.text.includes('雾里的湖') && page.text.includes('抢占沙发'), 'the post')
  return page
}

it('a reader without an account reads everything, and is asked to sign in only when he acts', async () => {
  const page = await open()
  // usePost goes back 500 ms after a refusal. Waiting 600 ms shows that a reader without an
  // account isn't sent away late.
  await new Promise(resolve => setTimeout(resolve, 600))
  expect(page.path).toContain('square/info')
  await page.tap('点赞')
  await page.until(() => page.path.includes('login'))
})

it('a reader likes, collects and follows, and all of it is counted', async () => {
  const page = await open('mei')
  expect(page.text).not.toContain('删除')
  await page.tap('点赞')
  await page.until(() => page.find('.deed.liked')?.textContent === '1')
  await page.tap('收藏')
  await page.until(() => page.text.includes('已添加到“我收藏的笔记”'))
  await page.tap('追踪')
  await page.until(() => page.text.includes('已追踪'))
  expect(await read()).toMatchObject({ like_number: 1, collect_number: 1 })
})

it('whoever comes back to a post finds what was said meanwhile', async () => {
  const page = await open('mei')
  await push('/pages/public/userPage?id=1')
  // Written while another page lies on top, so the post's page can only learn of it on coming
  // back.
  const { data: comment } = await server.as('an').call('square/Comment addData', { model: { square_id: id, pid: id, group: 'square', content: '雾散了', images: [], link_user: [] } })
  await back()
  await page.until(() => page.text.includes('雾散了'))
  await server.as('an').call('square/Comment deleteData', { id: comment! })
})

it('whoever signs in above a post finds his own words there as his own', async () => {
  const { data: comment } = await server.as('an').call('square/Comment addData', { model: { square_id: id, pid: id, group: 'square', content: '雾散了', images: [], link_user: [] } })
  const page = await mountPage('/pages/public/404', { server })
  const an = (await server.as('an').call('user/Info getUserIndexInfoSelf', {})).data!.id
  enterAccount(await openSession(server.db, an), an)
  // Signed in and out again before the post opens: the comment is first read without a session.
  endSession()
  await push(`/pages/square/info?id=${id}`)
  await page.until(() => page.text.includes('雾散了'))
  page.find('.deed')!.click()
  await page.until(() => page.path.includes('login'))
  enterAccount(await openSession(server.db, an), an)
  await back()
  // The post is lin's, so the word for deleting can only belong to the comment, now recognised as
  // the reader's own.
  await page.until(() => page.text.includes('删除'))
  await server.as('an').call('square/Comment deleteData', { id: comment! })
})

it('whom a reader blocks is gone from what he reads', async () => {
  const an = server.as('an')
  const { data: comment } = await an.call('square/Comment addData', { model: { square_id: id, pid: id, group: 'square', content: '难听的话', images: [], link_user: [] } })
  // Mounted directly, because open() waits for a post without comments.
  const page = await mountPage(`/pages/square/info?id=${id}`, { as: 'mei', server })
  await page.until(() => page.text.includes('难听的话'))
  // Not awaited: the call asks for a confirmation, which is given two lines further on.
  void changeBlock((await an.call('user/Info getUserIndexInfoSelf', {})).data!.id, false)
  await page.until(() => page.dialogs.includes('确认拉黑该用户？'))
  await page.tap('确认')
  // The comment still exists on the server; it is missing only for the one who has blocked its
  // writer.
  await page.until(() => page.text.includes('抢占沙发'))
  await an.call('square/Comment deleteData', { id: comment! })
})

it('whoever has blocked the author can take back what he said below his post', async () => {
  const mei = server.as('mei')
  // The comment has to come before the block, so that there is something of his own below a post
  // he can't open any more.
  await mei.call('square/Comment addData', { model: { square_id: id, pid: id, group: 'square', content: '我家就在旁边', images: [], link_user: [] } })
  const lin = (await server.as('lin').call('user/Info getUserIndexInfoSelf', {})).data!.id
  await mei.call('friend/Black addData', { to_user_id: lin })
  const page = await mountPage(`/pages/square/info?id=${id}`, { as: 'mei', server })
  await page.until(() => page.text.includes('我家就在旁边'))
  // This is the `closed` state of usePost: the post itself is refused, while the reader's comment
  // stays and can be deleted.
  expect(page.text).not.toContain('雾里的湖')
  await page.tap('删除')
  await page.tap('确定')
  await page.until(() => !page.text.includes('我家就在旁边'))
  await mei.call('friend/Black removeData', { to_user_id: lin })
  // Read without an account after the block is lifted, so an empty list means deleted, not hidden.
  expect((await server.call('square/Comment getSquareComment', { square_id: id })).data).toEqual([])
})

it('its author removes a post, and open lists lose it', async () => {
  // The new title contains the old one, so open() recognises this post as well.
  id = await publish('雾里的湖，第二次')
  const page = await open('lin')
  expect(page.text).not.toContain('追踪')
  await page.tap('删除')
  expect(page.dialogs).toContain('删除该帖子？')
  await page.tap('确定')
  // No page lies below this one, so leaving it ends at the start page.
  await page.until(() => page.path.includes('index/index'))
  expect(await server.call('square/Publish getInfo', { id })).toMatchObject({ code: 0 })
})
