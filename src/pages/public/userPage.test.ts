// @vitest-environment happy-dom
import type { TestServer } from '../../../server/testing'
import { mountPage } from '@tests/mountPage'
import { beforeAll, expect, it } from 'vitest'
import { freshServer } from '../../../server/testing'

/**
 * Looks at user pages as a follower, a blocked user and a visitor without an account. One server
 * and its two users are made once and shared by the tests, so whatever a test changes there is
 * still in place for those after it.
 */
let server: TestServer
const ids: Record<string, number> = {}

beforeAll(async () => {
  server = await freshServer()
  for (const name of ['hao', 'mei']) {
    await server.tokenOf(name)
    ids[name] = (await server.as(name).call('user/Info getUserIndexInfoSelf', {})).data!.id
  }
})

/**
 * Left out, `as` means reading without an account.
 */
const open = (query: string, as?: string) => mountPage(`/pages/public/userPage?${query}`, { server, as })

it('an invitation is answered by following', async () => {
  const page = await open(`id=${ids.hao}&friend=open`, 'mei')
  await page.until(() => page.text.includes('想和你成为好友，是否追踪'))
  await page.tap('追踪')
  await page.until(() => page.text.includes('已追踪'))
  expect((await server.as('mei').call('friend/Follow myFollow', {})).data).toMatchObject([{ userInfo: { id: ids.hao } }])
})

it('a block by either side takes lists, follow and chat away', async () => {
  await server.as('hao').call('friend/Black addData', { to_user_id: ids.mei! })
  const page = await open(`id=${ids.hao}`, 'mei')
  await page.until(() => page.text.includes('你已被对方拉黑'))
  expect(page.find('[aria-label=聊天]')).toBeNull()
  expect(page.text).not.toContain('Ta的计划')
  // Taken back because the server is shared, and the block would otherwise outlast this test.
  await server.as('hao').call('friend/Black removeData', { to_user_id: ids.mei! })
})

// The first row has neither an id nor an account, the second an id that belongs to nobody; both
// must end in the same message.
it.each([['', undefined], ['id=4711', 'mei']])('says that there is nobody for "%s"', async (query, as) => {
  const page = await open(query, as)
  await page.until(() => page.text.includes('没有找到该用户'))
  expect(page.find('.follow')).toBeNull()
})

it('can be read without an account', async () => {
  const page = await open(`id=${ids.hao}`)
  await page.until(() => page.text.includes('Ta的计划'))
  expect(page.path).toContain('/pages/public/userPage')
})

// The list is empty before and after the search, but only the first case may offer to publish
// something.
it('tells a search without hits from somebody who has written nothing', async () => {
  const page = await mountPage('/pages/public/userSelf', { server, as: 'mei' })
  await page.until(() => page.text.includes('去发布'))
  const field = page.find<HTMLInputElement>('[placeholder=搜索内容]')!
  field.value = '湖'
  // Setting the value from a script fires no event, so the field has to announce it before the
  // form is submitted.
  field.dispatchEvent(new Event('input'))
  field.form!.dispatchEvent(new Event('submit'))
  await page.until(() => page.text.includes('暂无搜索内容'))
  expect(page.text).not.toContain('去发布')
})
