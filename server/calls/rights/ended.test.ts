/*
 * Checks that a session which has ended is told apart from having none. With a stale token, calls
 * for one's own lists and counts must answer 401, so that they don't pass for empty; without a
 * token they give an empty result. Public lists go on answering in both cases.
 */
import type { CallName } from '@contract/calls'
import { beforeAll, expect, it } from 'vitest'
import { freshServer } from '../../testing'

let server: Awaited<ReturnType<typeof freshServer>>
beforeAll(async () => void (server = await freshServer()))

/**
 * Calls that answer with a plain list. One whose empty answer has another form belongs in the
 * table further down, beside that form.
 */
const ownLists = [
  ...['chat/Log getLogList', 'friend/Friend getMyFriendList', 'friend/Follow myFollow', 'notify/Log getList', 'feedback/Log getMyList'],
  ...['map.location.Collect getMyLog', 'map.location.Collect getMyLogFinish', 'map/Log getLog', 'sign/Mood getUserList'],
  ...['plan/Plan getMyList', 'plan/Plan getMyInPlan', 'plan/Ing getList', 'plan/Like getList', 'plan/Collect getList', 'plan/Comment getAll', 'plan/Group getList', 'plan/Goal getList', 'plan/material/Group getList'],
  ...['square/Publish getList', 'square/Like getLog', 'square/Collect getLog', 'square/Topic getTipMe', 'square/Topic getMyFriendList'],
] as CallName[]

/**
 * Goes through HTTP to send a token of its own choice. The space becomes a slash: 'plan/Ing
 * getList' is asked at /api/plan/Ing/getList. All calls get the same payload.
 */
async function ask(name: string, token: string) {
  const reply = await server.app.inject({ method: 'POST', url: `/api/${name.replace(' ', '/')}`, headers: { token }, payload: { page: 1, search: '' } })
  return reply.json() as { code: number, data?: unknown }
}

// The 401 is the code inside the reply; the HTTP status isn't looked at.
it.each(ownLists)('%s doesn\'t look empty to whose session has ended', async (name) => {
  expect(await ask(name, 'ended')).toMatchObject({ code: 401 })
  expect(await ask(name, '')).toMatchObject({ code: 1, data: [] })
})

// These answer with a count, so each brings its own empty value.
it.each([['notify/Log getNotMsg', 0], ['square/Friend getNoSee', 0], ['chat/Log/getNewLogTap getNewLogTap', { notSeeMsg: 0 }]])('%s tells whose session has ended', async (name, nothing) => {
  expect(await ask(name, 'ended')).toMatchObject({ code: 401 })
  expect(await ask(name, '')).toMatchObject({ code: 1, data: nothing })
})

it.each(['plan/Common getPlanHot', 'square/Topic getRecommend'])('%s is read on as by a stranger', async (name) => {
  expect(await ask(name, 'ended')).toMatchObject({ code: 1 })
})
