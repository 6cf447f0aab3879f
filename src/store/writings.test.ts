// @vitest-environment happy-dom
import type { Bill } from './entries'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { useWaitingEntries } from '@/composables/useWaitingEntries'
import { bigStorage, files, setTransport, storage } from '@/kit'
import { sendWaiting } from '@/store'
import { enterAccount, leaveAccount } from '@/utils/core/fun'
import { startWith } from '@/utils/core/fun/testing'
import { blankBill } from './entries'
import { hold } from './holds'
import { keepQuestions } from './questions'
import { dropWriting, isEntry, keepWriting, letGo, readWritings, removeEntry, sendEntries, sendEntry, writings } from './writings'

const bill: Bill = { ...blankBill(1), price: '9', latitude: 30, address: '断桥' }
const wait = (key: string, sent = bill) => keepWriting({ key, owner: 1, form: 'bill', kind: 'bill', from: bill, value: sent, sent })

beforeEach(async () => {
  await startWith('/pages/index/index', { 'plan/bill/Log/editData': { code: 1, msg: '', data: 1 } })
  storage.set('token', 'mine')
  storage.set('keptFor', 1)
})

it('an entry whose form closes while others are being sent goes after them', async () => {
  await wait('bridge')
  await wait('lake')
  await hold('bridge')
  setTransport(async () => {
    letGo('bridge')
    return { status: 200, body: { code: 1, msg: '', data: 1 } }
  })
  await sendEntries()
  await vi.waitFor(() => expect(writings.value).toEqual([]))
})

it('an entry that the phone can\'t read now stays in sight for its writer, and is looked for at the next start', async () => {
  await wait('bridge')
  const lost = [vi.spyOn(bigStorage, 'keys').mockResolvedValue([]), vi.spyOn(bigStorage, 'texts').mockResolvedValue(undefined)]
  onTestFinished(() => lost.forEach(spy => spy.mockRestore()))
  expect(await readWritings()).toMatchObject([{ key: 'bridge' }])
  lost[0]!.mockResolvedValue(['writing:1:lake'])
  await wait('lake')
  expect(writings.value).toMatchObject([{ key: 'bridge' }, { key: 'lake' }])
  storage.set('keptFor', 2)
  expect(await readWritings()).toEqual([])
  storage.set('keptFor', 1)
  lost.forEach(spy => spy.mockRestore())
  await sendWaiting()
  expect(await readWritings()).toEqual([])
})

it('an entry that is thrown away while it is on its way stays away', async () => {
  await wait('bridge')
  setTransport(async () => {
    await dropWriting({ owner: 1, key: 'bridge' })
    return undefined
  })
  await sendEntries()
  expect(await readWritings()).toEqual([])
})

it('an entry that is just being sent can\'t be deleted: others would read it all the same', async () => {
  const answers: (() => void)[] = []
  setTransport(() => new Promise(resolve => answers.push(() => resolve({ status: 200, body: { code: 1, msg: '', data: 1 } }))))
  await wait('bridge')
  const sending = sendEntries()
  await vi.waitFor(() => expect(answers).toHaveLength(1))
  onTestFinished(() => answers[0]!())
  void removeEntry(writings.value.filter(isEntry)[0]!)
  const button = () => [...document.querySelectorAll<HTMLElement>('#dialogs button')].find(({ textContent }) => textContent?.trim() === '确定')
  await vi.waitFor(() => expect(button()).toBeDefined())
  button()!.click()
  await vi.waitFor(() => expect(document.querySelector('#dialogs')?.textContent).toContain('正在发送，请稍后再试'))
  answers[0]!()
  await sending
  expect(writings.value).toEqual([])
})

it('what was changed elsewhere meanwhile is told like a refusal, and the rest goes out', async () => {
  await wait('bridge')
  await wait('lake')
  setTransport(async ({ body }) => ({ status: 200, body: (body as { key?: string }).key === 'bridge' ? { code: 6, msg: '这里已在别处修改过' } : { code: 1, msg: '', data: 1 } }))
  await sendEntries()
  expect(writings.value).toMatchObject([{ key: 'bridge', refusal: '这里已在别处修改过' }])
  await vi.waitFor(() => expect(document.querySelector('#dialogs')?.textContent).toContain('账单没有记上'))
})

it('an entry at which the server fails waits on without holding up the rest, and is told after a day', async () => {
  onTestFinished(() => void vi.useRealTimers())
  vi.useFakeTimers({ toFake: ['Date'] })
  await wait('bridge')
  await wait('lake')
  setTransport(async ({ body }) => (body as { key?: string }).key === 'bridge' ? { status: 500, body: { code: 0, msg: '服务器繁忙', isPassing: true } } : { status: 200, body: { code: 1, msg: '', data: 1 } })
  await sendEntries()
  expect(writings.value.map(({ key, refusal }) => [key, refusal])).toEqual([['bridge', undefined]])
  vi.setSystemTime(Date.now() + 25 * 3600_000)
  await sendEntries()
  expect(writings.value).toMatchObject([{ key: 'bridge', refusal: '服务器繁忙' }])
})

it('an entry whose pictures don\'t go up, though the line lives, holds up none of the others', async () => {
  const picture = await files.keep(new Blob(['one']), 'jpg')
  const withPicture = (key: string, image: string) => wait(key, { ...bill, images: [image] })
  await withPicture('bridge', picture)
  await wait('lake')
  await withPicture('tower', 'local://cleared-away.jpg')
  const asked: unknown[] = []
  setTransport(async ({ url, body }) => {
    const isPicture = url.endsWith('getKey')
    asked.push(isPicture ? 'a picture' : (body as { key?: string }).key)
    return isPicture ? undefined : { status: 200, body: { code: 1, msg: '', data: 1 } }
  })
  await sendEntries()
  expect([asked.slice(0, 3), writings.value.map(({ key }) => key)]).toEqual([['lake', 'a picture', 'tower'], ['bridge']])
})

it('an entry that something on the way fails at, though the line lives, is sent again after a while', async () => {
  await wait('bridge')
  const later = vi.spyOn(globalThis, 'setTimeout')
  onTestFinished(() => later.mockRestore())
  setTransport(async () => ({ status: 520, body: '<h1>Unknown error</h1>' }))
  await sendEntries()
  setTransport(async () => ({ status: 200, body: { code: 1, msg: '', data: 1 } }))
  const [again] = later.mock.calls.find(([, pause]) => pause === 300_000) ?? []
  again?.()
  await vi.waitFor(() => expect(writings.value).toEqual([]))
})

it('an entry that its writer has corrected while it was on its way goes out as it is now', async () => {
  const prices: string[] = []
  let name = () => {}
  setTransport(async ({ url, body }) => {
    if (url.endsWith('decodeGps'))
      await new Promise<void>((resolve) => { name = resolve })
    else
      prices.push((body as { model: { price: string } }).model.price)
    return { status: 200, body: { code: 1, msg: '', data: { province: '', city: '', district: '', address: '断桥', title: '断桥' } } }
  })
  const keep = (price: string, address = '') => {
    const now = { ...bill, price, address }
    return keepWriting({ key: 'bridge', owner: 1, form: 'bill', kind: 'bill', from: bill, value: now, sent: now })
  }
  await keep('7')
  const sending = sendEntries()
  await vi.waitFor(() => expect(name).not.toThrow())
  await new Promise(resolve => setTimeout(resolve, 20))
  await keep('75', '断桥')
  name()
  await sending
  await sendEntries()
  expect([prices, await readWritings()]).toEqual([['75'], []])
})

it('an entry that is sent anew waits for the answer to what it was before', async () => {
  const answers: (() => void)[] = []
  setTransport(() => new Promise(resolve => answers.push(() => resolve({ status: 200, body: { code: 1, msg: '', data: 1 } }))))
  await wait('bridge')
  const before = sendEntries()
  await vi.waitFor(() => expect(answers).toHaveLength(1))
  const now = { ...bill, price: '75' }
  const sending = sendEntry({ key: 'bridge', owner: 1, form: 'bill', kind: 'bill', from: bill, value: now, sent: now })
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(answers).toHaveLength(1)
  answers[0]!()
  await before
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  answers[1]!()
  expect(await sending).toMatchObject({ code: 1 })
})

it('an entry that was being changed when the phone closed the app is told at the next start, unless its form opens again', async () => {
  await keepWriting({ key: 'half', owner: 1, form: 'bill', kind: 'bill', from: bill, value: { ...bill, price: '95' }, sent: bill })
  const told = () => document.querySelector('#dialogs')?.textContent ?? ''
  const start = async (path: string) => {
    await startWith(path, {})
    storage.set('token', 'mine')
    storage.set('keptFor', 1)
    await sendEntries()
  }
  await start('/pages/tools/bill/edit?plan_id=1&draft=half')
  keepQuestions([{ route: '/pages/tools/bill/edit', of: '', key: 'selectLocation', about: [] }])
  await start('/pages/travels/info')
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(told()).not.toContain('没有写完')
  keepQuestions([])
  await start('/pages/index/index')
  await vi.waitFor(() => expect(told()).toContain('账单没有写完其他 ￥95'))
})

it('an entry is sent and seen by its writer alone, also when he signs out while its place is asked for', async () => {
  let name = () => {}
  const sent: string[] = []
  setTransport(async ({ url }) => {
    sent.push(url.split('/').at(-1)!)
    if (url.endsWith('decodeGps'))
      await new Promise<void>((resolve) => { name = resolve })
    return { status: 200, body: { code: 1, msg: '', data: { province: '', city: '', district: '', address: '断桥', title: '断桥' } } }
  })
  const nameless = { ...bill, address: '' }
  await keepWriting({ key: 'bridge', owner: 1, form: 'bill', kind: 'bill', from: nameless, value: nameless, sent: nameless })
  const sending = sendEntries()
  await vi.waitFor(() => expect(sent).toEqual(['decodeGps']))
  leaveAccount()
  expect(useWaitingEntries('bill', () => 1).value).toEqual([])
  enterAccount('hers', 2)
  name()
  await sending
  expect(sent).toEqual(['decodeGps'])
})
