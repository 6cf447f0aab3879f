/*
 * Checks the long picture of a plan in two ways. `plan` saves days through the server and `ask`
 * fetches the finished JPEG with its size, for what depends on rights, keeping or the whole
 * drawing. Where one item or the heights are enough, `drawItem`, `layPlan` and `toSheets` are
 * called directly and their SVG or sums are read. The tests that go through the server share the
 * one made in `beforeAll`, so each saves plans of its own.
 */
import type { ItemValue } from '@contract/records/plan'
import type { TestServer } from '../../testing'
import { Buffer } from 'node:buffer'
import { mkdir, mkdtemp, readdir, utimes, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { blankFood, blankLeg, blankValue, newDays, newItem, newSubItem } from '@contract/records/plan'
import { renderAsync } from '@resvg/resvg-js'
import sharp from 'sharp'
import { beforeAll, expect, it } from 'vitest'
import { dropLongPictures } from '.'
import { freshServer } from '../../testing'
import { drawItem } from './items'
import { layPlan, toSheets } from './pages'
import { type } from './signs'

let server: TestServer
beforeAll(async () => {
  server = await freshServer()
})

const picture = '/pictures/scene/1.svg'
/**
 * Markup signs, quotes, an emoji, a control character and half a surrogate pair, which XML can't
 * hold as they are. Repeated 20 times, it also has to be wrapped.
 */
const odd = '<b>"&\' 🌟\u0007 \uD800 很长'.repeat(20)

/** One item of every kind, with texts and colours that a drawing could stumble over. */
const items: ItemValue[] = [
  { ...blankValue('location'), name: odd, note: `${odd}\n\n${odd}`, img: picture, startTime: 32400, images: [picture, 'http://elsewhere/1.jpg'] },
  { ...blankValue('traffic'), start: odd, end: '', list: [{ ...blankLeg(), name: '地铁', time: '8分钟' }] },
  { ...blankValue('delicacy'), title: odd, list: [{ ...blankFood(), name: odd, img: picture }] },
  { ...blankValue('partition'), title: '分', titleColor: '"/><script>' },
  { ...blankValue('text'), value: odd, background: 'rgba(1,2,3,0.4)', color: '}' },
  { ...blankValue('inventory'), list: [{ name: odd, isOk: false }] },
  { ...blankValue('simulatedExpenses'), list: [{ name: '票', price: 'x' }] },
  { ...blankValue('type'), list: [newSubItem({ ...blankValue('bigImg'), list: [picture] })] },
  { ...blankValue('bigImg'), list: [picture] },
  { ...blankValue('smallImg'), list: [picture, picture, picture, picture] },
  { ...blankValue('video'), list: ['/x.mp4'] },
  blankValue('plan'),
  blankValue('weather'),
]

async function plan(days: ItemValue[][], show_status: 'all' | 'self' = 'all') {
  const list = newDays(days.length).map((day, i) => ({ ...day, componentList: days[i]!.map(newItem) }))
  // The id -1 asks for a new plan, whose number comes back. One repeat of `odd` has 15 code units,
  // so 90 are six whole ones and no emoji is cut in two.
  return (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: odd.slice(0, 90), show_status, plan_json: { list, map: {} } } })).data!
}

async function ask(id: number | string, who?: string) {
  const reply = await server.app.inject({ url: `/api/poster/getPlanLongImg?planId=${id}`, headers: { token: who ? await server.tokenOf(who) : '' } })
  // A refusal carries no picture for sharp to read. Its height then counts as 0, so comparisons
  // still work on numbers.
  const { width, height, format } = reply.statusCode === 200 ? await sharp(reply.rawPayload).metadata() : {}
  return { status: reply.statusCode, width, height: height ?? 0, format, bytes: reply.rawPayload }
}

it('draws items of every kind, and each makes the picture higher', async () => {
  // A day without items still gets one line of text, 44 high (28 * 1.55, rounded up). An item has
  // to be higher than that, so one that `drawKnown` leaves out fails here.
  let before = (await ask(await plan([[]]))).height
  for (const item of items) {
    const { status, width, height, format } = await ask(await plan([[item]]))
    expect([status, width, format], item.type).toEqual([200, 750, 'jpeg'])
    expect(height, item.type).toBeGreaterThan(before)
  }
  before = (await ask(await plan([items]))).height
  // Not quite twice as high, because cover and foot stand there once however many days there are.
  expect((await ask(await plan([items, items]))).height).toBeGreaterThan(before * 1.8)
})

it('a journey says when it leaves and arrives, by the clocks there', () => {
  // Seconds for a time on clocks eight hours ahead of UTC. The arrival at 00:10 on May 3 is 16:10
  // on May 2 in UTC, so a drawing by UTC would show even the wrong day.
  const at = (text: string) => Date.parse(`${text}+08:00`) / 1000
  const train = newItem({ ...blankValue('traffic'), list: [{ ...blankLeg(), startTime: at('2026-05-02T08:30'), endTime: at('2026-05-03T00:10') }] })
  expect(drawItem(train, 700, new Map()).draw(0, 0)).toMatch(/出发 2026-05-02 08:30.*到达 2026-05-03 00:10/)
})

it('has every colour of a divider, and where a dish is to be eaten', () => {
  const colours = { titleColor: '#a00001', noteColor: '#a00002', lineColor: '#a00003', backgroundColor: '#a00004' }
  const divider = drawItem(newItem({ ...blankValue('partition'), title: '午后', note: '慢慢走', ...colours }), 700, new Map()).draw(0, 0)
  // Lists the colours that are missing, so a failure names them.
  expect(Object.values(colours).filter(colour => !divider.includes(`"${colour}"`))).toEqual([])
  const dish = newItem({ ...blankValue('delicacy'), list: [{ ...blankFood(), name: '片儿川', address: { name: '奎元馆' } }] })
  expect(drawItem(dish, 700, new Map()).draw(0, 0)).toContain('奎元馆')
})

it('leaves no holes where the type has no sign, and has emoji and those of foods, islands and neighbours', async () => {
  const note = newItem({ ...blankValue('text'), value: '✨必去❤️ 1️⃣饸饹 👍🏽大嶼山 ☕️서울 駅' })
  // Variation selectors, the keycap and the skin tone go, while the signs they belong to stay. The
  // angle brackets show that it is all one line.
  expect(drawItem(note, 700, new Map()).draw(0, 0)).toContain('>✨必去❤ 1饸饹 👍大嶼山 ☕서울 駅<')
  const drawn = (text: string) => renderAsync(`<svg xmlns="http://www.w3.org/2000/svg" width="99" height="40"><text y="30" font-size="24">${text}</text></svg>`, { font: type })
  // The first text has a blank where the others have a sign. A sign that the type lacks would look
  // like the blank or like another missing one, and the set would have fewer than four pictures.
  const [none, ...signs] = await Promise.all(['去 ', '去😀', '去✨', '去🏝'].map(async text => (await drawn(text)).pixels.toString('base64')))
  expect(new Set([none, ...signs]).size).toBe(4)
})

it('is drawn without what nobody can read, and the next one too', async () => {
  const [day] = newDays(1)
  // Turning this into a string throws, since its `toString` can't be called. Unlike a function,
  // the number survives the way through JSON.
  const stubborn = { toString: 1 } as never
  const componentList = [{ ...newItem(items[0]!), link: stubborn }, newItem({ ...blankValue('text'), value: stubborn })]
  const { data: id } = await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, show_status: 'all', plan_json: { list: [{ ...day!, name: stubborn, date: stubborn, componentList }], map: {} } } })
  expect([(await ask(id!)).status, (await ask(await plan([[]]))).status]).toEqual([200, 200])
})

it('is kept until the plan changes', async () => {
  const id = await plan([[]])
  const first = await ask(id)
  expect(Buffer.compare(first.bytes, (await ask(id)).bytes)).toBe(0)
  // An empty note takes no room in the head, so the first one makes the picture higher; the kept
  // picture would still have the old height.
  await server.as('lin').call('plan/Plan editPlan', { model: { id, note: '第二稿' } })
  expect((await ask(id)).height).toBeGreaterThan(first.height)
})

it('outlasts what has gone by no more than a day', async () => {
  const dataFolder = await mkdtemp(join(tmpdir(), 'lumatra-'))
  await mkdir(join(dataFolder, 'long'))
  for (const name of ['1-old.jpg', '2-new.jpg'])
    await writeFile(join(dataFolder, 'long', name), '')
  // 90,000 seconds are 25 hours, just past the day of 86,400. Only the second of the two times,
  // that of the last change, is set to this; the other is 1970.
  await utimes(join(dataFolder, 'long', '1-old.jpg'), 0, Date.now() / 1000 - 90_000)
  await dropLongPictures({ dataFolder })
  expect(await readdir(join(dataFolder, 'long'))).toEqual(['2-new.jpg'])
})

it('shows of a plan that stands in it what everybody sees of that today', async () => {
  const inner = await plan([[]])
  const { data: [card] = [] } = await server.as('mo').call('plan/plan searchPlan', { search: String(inner) })
  // The card is a copy from the time of the search, so later changes to the inner plan can't reach
  // the drawing through it.
  const outer = await plan([[{ type: 'plan', value: card! }]])
  const drawnAfter = async (change: object) => {
    await server.as('lin').call('plan/Plan editPlan', { model: { id: inner, ...change } })
    return (await ask(outer, 'lin')).bytes.toString('base64')
  }
  const open = await drawnAfter({ name: '外婆家' })
  expect(await drawnAfter({ name: '奶奶家' })).not.toBe(open)
  const closed = await drawnAfter({ show_status: 'self' })
  // Once the inner plan is private, its new name must not change the picture, even though the one
  // who asks may edit that plan.
  expect(await drawnAfter({ name: '外婆家' })).toBe(closed)
  expect(closed).not.toBe(open)
})

it('a plan higher than any JPEG gets narrower instead of shorter', async () => {
  const { status, width, height } = await ask(await plan(Array.from({ length: 12 }, () => Array.from({ length: 10 }, () => items[0]!))))
  expect(status).toBe(200)
  expect(width).toBeLessThan(750)
  // A JPEG side ends at 65,535 pixels. Coming near that shows that the picture shrinks no more
  // than it has to.
  expect(height).toBeGreaterThan(60_000)
})

it('of a plan without end, as much is drawn as can be read', () => {
  const days = newDays(1).map(day => ({ ...day, componentList: Array.from({ length: 5000 }, () => newItem({ ...blankValue('text'), value: odd })) }))
  const blocks = layPlan({ id: 1, name: '', note: '', image: '', facts: [], author: { nickname: '', avatar: '' }, days }, new Map())
  // `layPlan` counts only the blocks of the days towards its 130,000. The other 5,000 are for the
  // cover, the closing line, the foot and the rounding of sheets.
  expect(toSheets(blocks).reduce((sum, { height }) => sum + height, 0)).toBeLessThan(135_000)
})

it.each([['lin', 200], ['mo', 403], [undefined, 403]] as const)('a private plan is drawn for its members alone: %s', async (who, status) => {
  expect((await ask(await plan([[]], 'self'), who)).status).toBe(status)
})

it.each(['', '0', '99999', '9e99', 'x'])('no plan has the number "%s"', async (id) => {
  expect((await ask(id)).status).toBe(404)
})
