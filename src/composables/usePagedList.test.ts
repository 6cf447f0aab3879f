// @vitest-environment happy-dom
import type { Reply } from '@contract/call'
import { expect, it, vi } from 'vitest'
import { lineReturns } from '@/kit'
import { usePagedList } from './usePagedList'

const lostReply = { code: 0, lost: true } as const

/** A list whose answers are given by hand, in the order of the requests. */
function listWithServer() {
  const waiting: ((reply: Reply<string[]>) => void)[] = []
  const load = vi.fn((_page: number) => new Promise<Reply<string[]>>(resolve => waiting.push(resolve)))
  const list = usePagedList(load)
  async function answer(reply: string[] | Reply<string[]>) {
    // The list waits a tick before it calls load, so the request may not be there yet when its
    // answer is given.
    await expect.poll(() => waiting).not.toHaveLength(0)
    waiting.shift()!(Array.isArray(reply) ? { code: 1, msg: '', data: reply } : reply)
    // A timer fires after the pending promise steps, so rows and flags have settled when the test
    // looks at them.
    await new Promise(resolve => setTimeout(resolve))
  }
  return { list, answer, asked: () => load.mock.calls.flat() }
}

it('appends page after page until one comes back empty', async () => {
  const { list, answer, asked } = listWithServer()
  list.more()
  // The first call sets loading before it waits for anything, so a second one in the same moment
  // is turned away.
  expect(list.more()).toBe(false)
  await answer(['a', 'b'])
  list.more()
  await answer(['c'])
  list.more()
  await answer([])
  expect(list.more()).toBe(false)
  expect(list.rows.value).toEqual(['a', 'b', 'c'])
  // The empty page is counted too: three answers move page from 1 to 4.
  expect([list.page.value, list.ended.value, list.loading.value]).toEqual([4, true, false])
  expect(asked()).toEqual([1, 2, 3])
})

it('a reload during a request drops its answer and runs afterwards, once for all who asked', async () => {
  const { list, answer, asked } = listWithServer()
  list.more()
  await answer(['old'])
  list.more()
  // Page 2 has to be out before the reloads: within the same tick they would turn that request
  // into one for page 1, and no answer would be left to drop.
  await expect.poll(asked).toEqual([1, 2])
  const reloads = Promise.all([list.reload(), list.reload()])
  await answer(['older'])
  expect(list.rows.value).toEqual(['old'])
  expect(list.loading.value).toBe(true)
  await answer(['new'])
  await reloads
  expect(list.rows.value).toEqual(['new'])
  expect(asked()).toEqual([1, 2, 1])
})

it('what is renewed comes as far as it was read, at once, and goes on from there', async () => {
  const { list, answer, asked } = listWithServer()
  list.more()
  await answer(['a', 'b'])
  list.more()
  await answer(['c'])
  // Three rows at two a page make ceil(3 / 2) = 2 pages, asked for together. The rows change once
  // both answers are in, and page then stands at 3.
  const renewal = list.renew()
  await answer(['new', 'a'])
  expect(list.rows.value).toEqual(['a', 'b', 'c'])
  await answer(['b', 'c'])
  await renewal
  expect(list.rows.value).toEqual(['new', 'a', 'b', 'c'])
  list.more()
  await answer([])
  // The renewal wants two pages, but the reload sets that back to one before the tick is over, so
  // a single request for page 1 goes out.
  void list.renew()
  void list.reload()
  await answer(['found'])
  expect(list.rows.value).toEqual(['found'])
  expect(asked()).toEqual([1, 2, 1, 2, 3, 1])
})

it('a filter changed while the first page is on its way shows none of its rows', async () => {
  const { list, answer, asked } = listWithServer()
  list.more()
  await expect.poll(asked).toEqual([1])
  const reload = list.reload()
  await answer(['before'])
  expect(list.rows.value).toEqual([])
  await answer(['after'])
  await reload
  expect(list.rows.value).toEqual(['after'])
})

it('a failed answer changes nothing, and the first page still begins the list when it comes at last', async () => {
  const { list, answer, asked } = listWithServer()
  list.more()
  await answer(['a'])
  list.reload()
  await answer(lostReply)
  expect([list.rows.value, list.page.value, list.lost.value]).toEqual([['a'], 1, true])
  // The failed reload left page at 1 and the start-over pending, which is why 'b' later replaces
  // 'a' instead of following it.
  list.more()
  await answer({ code: 0, msg: '无权查看' })
  expect(list.lost.value).toBe(false)
  list.more()
  await answer(['b'])
  expect(list.rows.value).toEqual(['b'])
  expect(asked()).toEqual([1, 1, 1, 1])
})

it('asks again for a page that was lost when the line is back, and for no other', async () => {
  const { list, answer, asked } = listWithServer()
  list.more()
  await answer(['a'])
  lineReturns.value++
  list.more()
  await answer(lostReply)
  lineReturns.value++
  await answer(['b'])
  expect(list.rows.value).toEqual(['a', 'b'])
  expect(asked()).toEqual([1, 2, 2])
})

/** A server's list of rows, three a page, that changes while it is read. */
function livingList(ids: string) {
  const server = { ids, asked: 0 }
  const list = usePagedList(async (page: number) => {
    server.asked++
    // Page 2 of 'abcdefgh' is slice(3, 6), 'def'. Past the end the slice is empty, which ends the
    // list.
    return { code: 1 as const, msg: '', data: [...server.ids].slice(page * 3 - 3, page * 3).map(id => ({ id })) }
  })
  const shown = () => list.rows.value.map(row => row.id).join('')
  async function take(id: string) {
    server.ids = server.ids.replace(id, '')
    list.remove(list.rows.value.find(row => row.id === id)!)
    // The list watches its length synchronously, so a refill that the removal starts has already
    // set loading when the polling begins.
    await expect.poll(() => list.loading.value).toBe(false)
  }
  async function toEnd() {
    while (!list.ended.value)
      await list.more()
    return shown()
  }
  return { list, server, shown, take, toEnd }
}

it('a row that is taken out makes room for the next one, which comes at once', async () => {
  const { list, shown, take, toEnd } = livingList('abcdefgh')
  await list.more()
  // With one of three rows gone the list steps back from page 2 to page 1, gets 'acd' there and
  // adds only 'd'.
  await take('b')
  expect(shown()).toBe('acd')
  await list.more()
  for (const id of 'acdf')
    await take(id)
  expect(await toEnd()).toBe('egh')
})

it('rows taken out while a page is on its way leave no gap either', async () => {
  const { list, take, toEnd } = livingList('abcdefgh')
  await list.more()
  void list.more()
  // Both rows go before the waiting request reaches load. It then counts two gone, steps back to
  // page 1 and gets 'cde', where page 2 would have skipped 'c', 'd' and 'e'.
  await Promise.all([take('a'), take('b')])
  expect(await toEnd()).toBe('cdefgh')
})

it('a row that its page hides makes room too, and stays away until the list starts over', async () => {
  const { list, shown, toEnd } = livingList('abcdefgh')
  await list.more()
  // The server still has 'b', so page 1 brings 'abc' again. All three ids are known, and the same
  // request goes on to 'def'.
  list.rows.value = list.rows.value.filter(row => row.id !== 'b')
  await expect.poll(shown).toBe('acdef')
  expect(await toEnd()).toBe('acdefgh')
  await list.reload()
  expect(shown()).toBe('abc')
})

// One new row shifts page 2 to 'cde', which adds 'd' and 'e'. Three make it 'abc', which is
// skipped for 'def'. Six make it 'xyz', which is appended, while 'uvw' stays unseen on page 1.
it.each([
  ['x', 'abcdef'],
  ['xyz', 'abcdef'],
  ['uvwxyz', 'abcxyzdef'],
])('after %s were published the next page brings new rows alone', async (published, all) => {
  const { list, server, shown, toEnd } = livingList('abcdef')
  await list.more()
  server.ids = published + server.ids
  await list.more()
  expect(shown().length).toBeGreaterThan(3)
  expect(await toEnd()).toBe(all)
})

it('a call that knows no pages ends its list', async () => {
  // The second more() gets known rows, asks once more, and ends the list because the first id is
  // the same again.
  const load = vi.fn(async () => ({ code: 1 as const, msg: '', data: [{ plan_id: 1 }, { plan_id: 2 }] }))
  const { rows, more, ended } = usePagedList(load)
  await more()
  await more()
  expect([rows.value.length, ended.value]).toEqual([2, true])
})
