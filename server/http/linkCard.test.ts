/*
 * Saves a plan open to everybody and then one for its owner alone, and compares the tags that a
 * chat gets for each.
 */
import { expect, it } from 'vitest'
import { freshServer } from '../testing'
import { linkCard } from './linkCard'

it('a link tells chats what it leads to, and nothing of what is private', async () => {
  const server = await freshServer()
  const card = async (show_status: 'all' | 'self') => {
    const { data } = await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '"湖"<边>', note: '慢慢走', show_status } })
    return linkCard(server.db, 'plan', data!, 'https://travel.example')
  }
  // Quotes and angle brackets come out as numbers, so no name ends its attribute early.
  expect(await card('all')).toMatch(/^<meta property="og:title" content="&#34;湖&#34;&#60;边&#62;"><meta property="og:description" content="慢慢走"><meta property="og:image" content="https:\/\/travel.example\/pictures\/[^"]+jpg">$/)
  expect(await card('self')).toBe('')
})
