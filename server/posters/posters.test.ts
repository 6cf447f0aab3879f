/*
 * Checks the SVG posters of plans, posts and users through the server, and the line breaking in
 * `wrap` by itself. The setup gives each of the three kinds a first row, and the cases by group
 * ask for number 1 and expect number 2 to be missing. They therefore have to run before the tests
 * that add more posts.
 */
import { beforeAll, expect, it } from 'vitest'
import { posts } from '../data/schema/post'
import { users } from '../data/schema/user'
import { freshServer } from '../testing'
import { wrap } from './draw'

let server: Awaited<ReturnType<typeof freshServer>>
beforeAll(async () => {
  server = await freshServer()
  const [author] = await server.db.insert(users).values({ nickname: '<小林>', bio: '慢慢走' }).returning()
  await server.db.insert(posts).values({ userId: author!.id, type: 'image', title: '断桥 & 残雪', images: ['/pictures/scene/1.svg'] })
  await server.as('<小林>').call('plan/Plan editPlan', { model: { id: -1, name: '湖边三天', show_status: 'all' } })
})

it.each([
  ['plan', '湖边三天'],
  ['planWxCode', '领取码 <tspan font-weight="700">1<'],
  ['square', '断桥 &#38; 残雪'],
  ['user', '&#60;小林&#62;'],
] as const)('a poster of the group %s shows %s', async (group, shown) => {
  const reply = await server.call('share/Poster getPoster', { group, id: 1 })
  // The call only returns the poster's address; the drawing comes from a second request.
  const poster = await server.app.inject(reply.data!)
  expect(poster.headers['content-type']).toBe('image/svg+xml')
  expect(poster.body).toContain(shown)
  expect(poster.body).toContain('<image href="data:image/jpeg;base64,')
  expect(await server.call('share/Poster getPoster', { group, id: 2 })).toMatchObject({ code: 0 })
})

it('a film without a cover is told by its sign, and by no picture of something else', async () => {
  const [film] = await server.db.insert(posts).values({ userId: 1, type: 'video', title: '海浪', video: '/static/films/sea.mp4' }).returning()
  const { body } = await server.app.inject(`/share/poster/square/${film!.id}.svg`)
  // This path is a triangle pointing right, from (-24, -40) over (44, 0) to (-24, 40).
  expect(body).toContain('M-24-40 44 0-24 40z')
  expect(body).not.toContain('height="780" preserveAspectRatio')
})

it('a post that was taken down has no poster', async () => {
  const [post] = await server.db.insert(posts).values({ userId: 1, type: 'image', title: '广告', hiddenAt: new Date() }).returning()
  expect(await server.call('share/Poster getPoster', { group: 'square', id: post!.id })).toMatchObject({ code: 0 })
  // The address can also be put together by hand, so it has to refuse the post as well.
  expect((await server.app.inject(`/share/poster/square/${post!.id}.svg`)).statusCode).toBe(404)
})

it.each(['/store/../share/poster/user/1.svg', '/pictures/%2e%2e/share/poster/user/1.svg', 'http://[', '//elsewhere/store/1.jpg'])('a poster leaves out an author\'s picture at %s', async (avatar) => {
  // Without a condition this changes the picture of all users, number 1 among them.
  await server.db.update(users).set({ avatar })
  const poster = await server.app.inject('/share/poster/user/1.svg')
  expect(poster.body.match(/<image /g)).toHaveLength(1)
})

// Three is the width in Chinese characters, two the most rows. Latin letters count for less, so
// five fit in a row. A word that doesn't fit moves down whole if it can, and what exceeds the last
// row ends in an ellipsis. An empty text still gives one empty row.
it.each([
  ['一二三四五六', ['一二三', '四五六']],
  ['一二三四五六七', ['一二三', '四五…']],
  ['abcde一', ['abcde', '一']],
  ['去 Bund', ['去 ', 'Bund']],
  ['abcdefgh', ['abcde', 'fgh']],
  ['', ['']],
])('"%s" is broken into %j', (text, rows) => expect(wrap(text, 3, 2)).toEqual(rows))
