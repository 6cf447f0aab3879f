// @vitest-environment happy-dom
import { blankOwnUser } from '@contract/records/user'
import { beforeEach, expect, it } from 'vitest'
import { createStorage, files, storage } from '@/kit'
import { cos, endSession, enterAccount, leaveAccount, project } from '.'
import { addressOf } from './objectStore'
import { authorize } from './signature'
import { startWith } from './testing'

/**
 * The blank record gives every field a value, so that `toMatchObject` compares a whole user.
 */
const me = { ...blankOwnUser(), id: 7, nickname: 'A' }
/**
 * Whole seconds, the unit in which `cacheTime` is kept.
 */
const now = () => Math.floor(Date.now() / 1000)
const key = { code: 1, msg: '', data: { key: { credentials: { tmpSecretId: 'id', tmpSecretKey: 'secret', sessionToken: 's' } }, config: { prefix: '/store/' }, fileName: 'a b.jpg' } }

beforeEach(() => storage.clear())

// Each row gives the cached record's changes, `force`, and how many requests must go out. A day is
// 86,400 seconds, so a copy 86,300 old still serves and one 86,500 old is asked for anew. The 100
// seconds of margin cover the time between building this table and running the row.
it.each([
  ['within a day', { cacheTime: now() - 86_300 }, false, 0],
  ['after a day', { cacheTime: now() - 86_500 }, false, 1],
  ['when asked to', { cacheTime: now() }, true, 1],
  ['for nobody', { cacheTime: now(), id: 0 }, false, 1],
])('the own record %s', async (_, cached, force, calls) => {
  const sent = await startWith('/', { 'user/Info/getUserIndexInfoSelf': { code: 1, msg: '', data: me } })
  // Set only now, because `startWith` clears the storage.
  storage.set('userInfo', { ...me, ...cached })
  expect(await project.getUserInfo(force)).toMatchObject(me)
  expect(sent).toHaveLength(calls)
})

it('nobody is taken for the user who was signed in before', async () => {
  await startWith('/', { 'user/Info/getUserIndexInfoSelf': { code: 1, msg: '', data: me } })
  enterAccount('first', 1)
  // The token is remembered before the request goes out, so it is still `first` here. When the
  // answer comes the storage holds `second`, and the record is dropped instead of being cached for
  // the wrong user.
  const late = project.getUserInfo()
  enterAccount('second', 2)
  expect(await late).toBeUndefined()
  expect(storage.get('userInfo')).toBe('')
})

it('share paths travel encoded', async () => {
  const sent = await startWith('/', {})
  await project.getSharePath('pages/travels/info?id=7')
  expect(sent[0]?.body.path).toBe('pages%2Ftravels%2Finfo%3Fid%3D7')
})

it('a key without credentials is told without showing any of it', async () => {
  // The reply still has code 1; only the credentials are absent.
  await startWith('/', { 'cos/getKey': { ...key, data: { ...key.data, key: { secret: 'hidden' } } } })
  expect(await cos.upLoadFile(await files.keep(new Blob(['a']), 'jpg'))).toBeUndefined()
  await new Promise(resolve => setTimeout(resolve, 50))
  const dialog = document.querySelector('#dialogs')?.textContent
  expect(dialog).toContain('临时密钥获取失败')
  expect(dialog).not.toContain('hidden')
})

it('an upload is signed by the server\'s time, however wrong the phone\'s clock is', async () => {
  // The server's 1000 gives a span from 1000 - 300 = 700 to 1000 + 3600 = 4600, whatever this
  // machine's clock says. `/store/` is looked up as it stands, since only `/api/` and `/shop/` are
  // cut off.
  const sent = await startWith('/', { 'cos/getKey': { ...key, data: { ...key.data, now: 1000 } }, '/store/': '' })
  expect(await cos.upLoadFile(await files.keep(new Blob(['a']), 'jpg'))).toMatchObject({ isOk: true })
  expect(sent.at(-1)!.body.get('Signature')).toContain('q-sign-time=700;4600&')
})

// Slashes stay while blanks and brackets are escaped, the latter left alone by
// `encodeURIComponent`. A HEIC picture also gets a query that has it served as JPG.
it.each([
  ['a/b (1).jpg', 'https://s/a/b%20%281%29.jpg'],
  ['a/b.HEIC', 'https://s/a/b.HEIC?imageMogr2/format/jpg/thumbnail/750x/interlace/0'],
])('the object "%s" is served at %s', (object, address) => expect(addressOf('https://s/', object)).toBe(address))

// The expected text is computed with Node's own crypto, so a mistake in `authorize` can't confirm
// itself. The inner HMAC's hex text, not its bytes, is the key of the outer one.
it('signs by the store\'s scheme', async () => {
  const { createHash, createHmac } = await import('node:crypto')
  const hmac = (secret: string, text: string) => createHmac('sha1', secret).update(text).digest('hex')
  const span = '700;4600'
  const request = createHash('sha1').update('post\n/\n\n\n').digest('hex')
  expect(authorize({ SecretId: 'id', SecretKey: 'secret', Method: 'POST', Pathname: '/' }, 1000))
    .toBe(`q-sign-algorithm=sha1&q-ak=id&q-sign-time=${span}&q-key-time=${span}&q-header-list=&q-url-param-list=&q-signature=${hmac(hmac('secret', span), `sha1\n${span}\n${request}\n`)}`)
})

it('keeps what a user left unsaved until he signs out or somebody else signs in', () => {
  const kept = () => [storage.get('searchPlanHistoryArr'), storage.get('index_tip')]
  // The same session storage that `forgetUser` clears, so the page record shows whether that ran.
  const opened = createStorage(() => sessionStorage)
  enterAccount('first', 7)
  opened.set('page-record:1', { model: { name: '秘密' } })
  storage.set('searchPlanHistoryArr', '大理')
  storage.set('index_tip', 'ok')

  endSession()
  enterAccount('again', 7)
  expect(kept()).toEqual(['大理', 'ok'])
  expect(opened.keys()).toHaveLength(1)

  endSession()
  // `endSession` leaves `keptFor` at 7, so 8 is seen as somebody else and the history goes. The
  // token is stored after that clearing, or it would be lost with the rest.
  enterAccount('other', 8)
  expect(kept()).toEqual(['', 'ok'])
  expect(opened.keys()).toEqual([])
  expect(storage.get('token')).toBe('other')

  storage.set('searchPlanHistoryArr', '丽江')
  leaveAccount()
  expect([...kept(), storage.get('token')]).toEqual(['', 'ok', ''])
})
