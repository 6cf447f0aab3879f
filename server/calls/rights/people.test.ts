/*
 * Gives testRights the calls by which one person deals with another: messages, follows, blocks and
 * the profile. One more test stands beside the table and searches what a stranger is told for the
 * author's mobile number.
 */
import { expect, it } from 'vitest'
import { setBlock } from '../../data/people/social'
import { changeUser } from '../../data/people/users'
import { everybody, testRights, users } from '../../testing/rights/frame'
import { authorId, friend, thing, world } from '../../testing/rights/things'

/**
 * All three block the friend, so that friend/Black removeData finds a block to lift whichever of
 * them asks.
 */
const blocked = thing(async (db, { stranger, member, author, friend }) => {
  for (const id of [stranger, member, author])
    await setBlock(db, id, friend, true)
})

testRights({
  'chat/Msg addMsgToUser': { who: users, fields: { to_user_id: friend, msg_type: 'msg', msg_json: { type: 'text', value: '你好' } } },

  'friend/Follow editFollow': { who: users, fields: { to_user_id: friend, type: 0 } },
  'friend/Black addData': { who: users, fields: { to_user_id: friend } },
  'friend/Black removeData': { who: users, needs: [blocked], fields: { to_user_id: friend } },

  'user/Info getUserIndexInfo': { who: everybody, fields: { get_id: authorId } },
})

it('tells nobody another user\'s number', async () => {
  const { server, ids } = world
  // The number has to be stored first, or the check below would pass on replies that had nothing
  // to hide.
  await changeUser(server.db, ids.author, { mobile: '13800138000' })
  for (const reply of [await server.as('stranger').call('user/Info getUserIndexInfo', { get_id: ids.author }), await server.as('stranger').call('user/Common searchUser', { search: 'author' })])
    expect(JSON.stringify(reply)).not.toContain('13800138000')
})
