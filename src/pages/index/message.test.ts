// @vitest-environment happy-dom
import { connect, mountPage } from '@tests/mountPage'
import { expect, it } from 'vitest'
import { unsentIn } from '@/components/chat/unsent'
import { setTransport, switchTab } from '@/kit'
import { newKey } from '@/utils/core/fun/newKey'

it('says that the line is lost, until an answer comes', async () => {
  const page = await mountPage('/pages/index/user', { as: 'lin' })
  // A transport that resolves to nothing stands for the lost line. It is set before the switch, so
  // the message tab's first request already fails.
  setTransport(async () => undefined)
  await switchTab('/pages/index/message')
  await page.until(() => page.text.includes('网络异常'))
  // The line is back before the tap, so the retry is what clears the notice.
  connect(page.server)
  await page.tap('重新加载')
  await page.until(() => !page.text.includes('网络异常'))
  expect(page.text).toContain('互动消息')
})

it('gives up words that never reached anybody with their conversation', async () => {
  const page = await mountPage('/pages/index/message', { as: '林' })
  const { id } = (await page.server.as('林').call('user/Info getUserIndexInfoSelf', {})).data!
  const gone = (await page.server.as('梅').call('user/Info getUserIndexInfoSelf', {})).data!.id
  // 梅 blocks 林, and the two have exchanged nothing, so the conversation exists on 林's side merely
  // through the unsent words.
  await page.server.as('梅').call('friend/Black addData', { to_user_id: id })
  // Written straight to the phone's store, under the other user's id and 林's own, without asking
  // the server.
  unsentIn({ kind: 'user', id: gone }, id).changeMessages(() => [{ key: newKey(), type: 'text', value: '在吗' }])
  await page.until(() => page.text.includes('待发送'))
  const row = page.find('.conversation')!
  // The row's actions open on a press, which needs the pointer event; a plain click wouldn't do.
  row.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, isPrimary: true }))
  await page.tap('删除')
  await page.until(() => !page.text.includes('待发送'))
  // The server has no such conversation to delete, and the user must not be told so as if it were
  // a failure.
  expect(page.dialogs).not.toContain('对话不存在')
})
