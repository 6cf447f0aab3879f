// @vitest-environment happy-dom
import type { HttpCall } from '@/kit'
import { beforeEach, expect, it, vi } from 'vitest'
import { files, isLocal, setTransport, storage } from '@/kit'
import { api, enterAccount, isLost, leaveAccount, uploads } from '.'
// Loaded before a picture waits for it.
import './signature'

/** What the store says to a file, by what is in it. */
let store: (text: string, call: HttpCall) => unknown
let sent: { url: string, token?: string, body: any }[]
/**
 * Not reset between tests, so no two uploads share a file name; tests compare it before and after
 * to see whether a new key was asked for.
 */
let keys = 0
/** The token of a session that has ended. */
let ended = ''

beforeEach(() => {
  storage.clear()
  sent = []
  store = () => ({ status: 200, body: '' })
  setTransport(async (call) => {
    if (call.url === '/store/')
      return await store(await ((call.body as FormData).get('file') as File).text(), call) as never
    if (call.url.endsWith('/getKey'))
      return { status: 200, body: { code: 1, msg: '', data: { key: { credentials: { tmpSecretId: 'id', tmpSecretKey: 'secret', sessionToken: 's' } }, config: { prefix: '/store/' }, fileName: `${++keys}.jpg`, now: 1000 } } }
    const { token } = call.headers
    // The copy fixes the body as it was when sent, whatever is changed in it later.
    sent.push({ url: call.url, token, body: JSON.parse(JSON.stringify(call.body)) })
    // A session that has ended gets 401, all others succeed.
    return { status: 200, body: token && token === ended ? { code: 401 } : { code: 1, msg: '', data: 1 } }
  })
})

const pick = (text: string) => files.keep(new Blob([text]), 'jpg')
const say = (images: string[], more = {}) => api.post('feedback/Log', 'addData', { model: { group: '', content: '', images, ...more } as never })

it('a call waits for the pictures that it names, and carries their addresses in their order', async () => {
  let arrive = () => {}
  // The slow picture hangs until the test calls `arrive`, the other is there at once.
  store = text => text === 'slow' ? new Promise(resolve => arrive = () => resolve({ status: 200 })) : { status: 200 }
  const [slow, quick] = [await pick('slow'), await pick('quick')]
  // The list mixes a waiting file, one that the phone no longer has, an address already in the
  // store and a quick file, which is also the cover.
  const reply = say([slow, 'local://cleared.jpg', '/store/old.jpg', quick], { cover: quick })
  await expect.poll(() => uploads.hasArrived(quick)).toBe(true)
  // One picture has arrived and the other hasn't, so the call must still be held back.
  expect(sent).toEqual([])
  arrive()
  expect(await reply).toMatchObject({ code: 1 })
  const [{ body: { model: { images, cover } } }] = sent as [typeof sent[0]]
  // The cleared file drops out, the old address passes unchanged, and the quick file has the same
  // address in both places.
  expect(images).toEqual([expect.stringMatching(/^\/store\/\d+.jpg$/), '/store/old.jpg', cover])
  expect(images.some(isLocal)).toBe(false)

  // Once there, it doesn't go up again.
  const before = keys
  await say([quick])
  expect(keys).toBe(before)
})

// Each row has the store's answer, the message that the caller gets, and whether trying again may
// help. Only a missing answer counts as lost.
it.each([
  ['refused', { status: 403 }, '上传失败', false],
  ['more than the store has room for', { status: 507 }, '上传空间已满，请先删除一些照片或视频', false],
  ['lost on the way', undefined, '网络异常，请稍后再试', true],
])('nothing is sent without a picture that was %s', async (_, answer, msg, lost) => {
  store = () => answer
  const picture = await pick('one')
  const reply = await say([picture])
  expect([reply, isLost(reply)]).toEqual([expect.objectContaining({ code: 0, msg }), lost])
  expect(sent).toEqual([])
  // The failure isn't final: the same file goes up once the store takes it.
  store = () => ({ status: 200 })
  expect(await say([picture])).toMatchObject({ code: 1 })
})

it('what somebody sends with a picture doesn\'t go out for whoever signs in meanwhile', async () => {
  let arrive: undefined | (() => void)
  store = () => new Promise((resolve) => { arrive = () => resolve({ status: 200 }) })
  enterAccount('his', 1)
  const picture = await pick('his')
  const reply = api.loginPost('feedback/Log', 'addData', { model: { group: '', content: '', images: [picture] } as never })
  // The upload must have reached the store before the accounts change, or there would be nothing
  // to let arrive.
  await expect.poll(() => arrive).toBeDefined()
  leaveAccount()
  enterAccount('hers', 2)
  // From here on the server refuses the first token. The call still goes out under it and comes
  // back with 401, so nothing is written for the second user.
  ended = 'his'
  arrive!()
  expect([await reply, sent]).toMatchObject([{ code: 401 }, [{ token: 'his' }]])
})

it('a line that goes before a picture is signed is a lost one', async () => {
  // Stands for a module that can't be loaded without a network. The mock acts on imports made
  // after this, such as one at signing time.
  vi.doMock('./signature', () => Promise.reject(new Error('no line')))
  const picture = await pick('unsigned')
  expect(isLost(await say([picture]))).toBe(true)
  vi.doUnmock('./signature')
  expect(await say([picture])).toMatchObject({ code: 1 })
})

it('a picture that is taken out ends, and those behind it go on', async () => {
  // Hides the outer `ended`; here it lists the texts of aborted uploads in order.
  const ended: string[] = []
  store = (text, { signal }) => new Promise((resolve) => {
    if (text === 'last')
      resolve({ status: 200 })
    // `push` returns the new length, which is never 0, so `resolve` always follows.
    signal!.addEventListener('abort', () => ended.push(text) && resolve(undefined))
  })
  const paths = await Promise.all(['a', 'b', 'c', 'last'].map(pick))
  const leave = paths.map(uploads.want)
  // Three uploads run at a time; the fourth has no progress yet because it waits for a place.
  await expect.poll(() => paths.map(path => uploads.of(path)?.progress)).toEqual([0, 0, 0, undefined])
  // Ending the second one frees a place, and the last goes up while the first and third still
  // hang.
  leave[1]!()
  await expect.poll(() => uploads.hasArrived(paths[3]!)).toBe(true)
  expect(ended).toEqual(['b'])
  leave.forEach(stop => stop())
  await expect.poll(() => ended).toEqual(['b', 'a', 'c'])
})

it('tries again by itself what a dead line held up, but not what the store refused', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  let tries = 0
  // Both files fail on the first two tries, in whatever order they come. From the third on, the
  // store takes anything but the refused file.
  store = text => ++tries && text === 'refused' ? { status: 403 } : tries > 2 ? { status: 200 } : undefined
  const [refused, lost] = [await pick('refused'), await pick('lost')]
  const leave = [refused, lost].map(uploads.want)
  await expect.poll(() => [refused, lost].every(path => uploads.of(path)?.failure)).toBe(true)
  // Passes the pause before the lost file is tried again, without really waiting.
  await vi.advanceTimersByTimeAsync(8000)
  vi.useRealTimers()
  await expect.poll(() => uploads.hasArrived(lost)).toBe(true)
  // Two first tries and one repeat; a fourth would mean that the refused file was sent again.
  expect(tries).toBe(3)
  leave.forEach(stop => stop())
})

it('pictures that never get to the store, though the line lives, aren\'t sent again without a pause', async () => {
  let tries = 0
  // Counts the try and gives no answer, as a lost connection does.
  store = () => void tries++
  const paths = await Promise.all(['a', 'b', 'c'].map(pick))
  const leave = paths.map(uploads.want)
  await expect.poll(() => paths.every(path => uploads.of(path)?.failure)).toBe(true)
  uploads.retry(paths)
  // Leaves time for repeats that shouldn't come: three first tries and three asked for by `retry`
  // make six.
  await new Promise(resolve => setTimeout(resolve, 200))
  expect(tries).toBe(6)
  leave.forEach(stop => stop())
  // Once nobody wants them, the failed uploads are forgotten too.
  await expect.poll(() => paths.some(uploads.of)).toBe(false)
})

it('a call tries again its own files, and none that the store has refused another form', async () => {
  const tried: string[] = []
  store = (text) => {
    tried.push(text)
    return { status: text === 'good' ? 200 : 403 }
  }
  const [bad, good] = [await pick('bad'), await pick('good')]
  const leave = uploads.want(bad)
  await vi.waitFor(() => expect(uploads.of(bad)?.failure).toBeTruthy())
  expect(await say([good])).toMatchObject({ code: 1 })
  // The refused file is still wanted, yet sending the other one doesn't bring it up a second time.
  expect(tried).toEqual(['bad', 'good'])
  leave()
})

// Three files go up together: nothing refers to the first, a stored record names the second, and a
// form still wants the third.
it('a file that has gone up leaves the phone once nothing speaks of it, and stays on screen', async () => {
  const [gone, kept, open] = [await pick('gone'), await pick('kept'), await pick('open')]
  const leave = uploads.want(open)
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  storage.set('activity_a', { pictures: [kept] })
  const isThere = () => Promise.all([gone, kept, open].map(async path => !await files.isGone(path)))
  await say([gone, kept, open])
  // Having gone up doesn't remove a file at once; that comes with a delay.
  expect(await isThere()).toEqual([true, true, true])
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await isThere()).toEqual([false, true, true])
  // The picture can still be shown from memory though its file is gone.
  expect(files.url(gone)).toMatch(/^blob:/)
  // With the record and the form's claim both gone, nothing holds the other two, and they leave
  // after the next wait.
  storage.clear()
  leave()
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await isThere()).toEqual([false, false, false])
  vi.useRealTimers()
})
