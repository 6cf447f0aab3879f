// @vitest-environment happy-dom
import { blankOwnUser } from '@contract/records/user'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { back, lineReturns, pages, push, setTransport, storage } from '@/kit'
import { api, enterAccount, isLost, leaveAccount, named, signOut, wayBack } from '.'
import { startWith } from './testing'

const page = '/pages/travels/info?id=7'
const open = () => pages().map(({ fullPath }) => fullPath)
const dialogs = () => document.querySelector('#dialogs')?.textContent ?? ''

const list = (showError?: boolean) => api.post('friend/Friend', 'getMyFriendList', {}, showError)
const privateList = () => api.loginPost('friend/Friend', 'getMyFriendList', {})

beforeEach(() => {
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

function answering(answer: unknown) {
  return startWith(page, { 'friend/Friend/getMyFriendList': answer })
}

describe('a call', () => {
  it('carries the token and the app\'s identification, in the record of the caller too', async () => {
    const sent = await answering({ code: 1, msg: '', data: [] })
    storage.set('token', 'mine')
    const fields = { page: 2 }
    await api.post('friend/Friend', 'getMyFriendList', fields)
    expect(sent).toMatchObject([{ url: '/api/friend/Friend/getMyFriendList', headers: { token: 'mine' }, body: { page: 2, token: 'mine', appApi: true } }])
    expect(fields).toHaveProperty('appVersion')
  })

  it.each([
    ['silence', undefined],
    ['an error page', '<html>'],
    ['nothing', null],
  ])('answered with %s counts as a lost connection', async (_, answer) => {
    await answering(answer)
    const reply = await list(true)
    expect(reply).toMatchObject({ code: 0, msg: '网络异常，请稍后再试' })
    expect(isLost(reply)).toBe(true)
    await vi.advanceTimersByTimeAsync(50)
    expect(dialogs()).toContain('网络异常，请稍后再试')
  })

  it('is sent again when nobody answers for long, unless it counts each time', async () => {
    await answering({})
    const sent: string[] = []
    setTransport(({ url, timeout }) => {
      sent.push(url)
      const isLate = sent.filter(other => other === url).length === 1
      return new Promise(resolve => setTimeout(() => resolve(isLate ? undefined : { status: 200, body: { code: 1, msg: '', data: [] } }), isLate ? timeout : 10))
    })
    const replies = Promise.all([
      list(),
      api.post('plan/Plan', 'copyPlan', { plan_id: 1 }),
      api.post('plan/View', 'addView', { plan_id: 1 }),
    ])
    await vi.advanceTimersByTimeAsync(60_000)
    expect((await replies).map(({ code }) => code)).toEqual([1, 1, 0])
    expect(sent.filter(url => url.includes('plan/View'))).toHaveLength(1)
  })

  it('that its page has kept is sent again while anything comes over the line, and else given up soon', async () => {
    await answering({})
    let isSilent = false
    setTransport(({ url, timeout }) => new Promise(resolve => setTimeout(() => resolve(isSilent || url.includes('editData') ? undefined : { status: 200, body: {} }), url.includes('editData') ? timeout : 10)))
    const send = async () => {
      const start = Date.now()
      await api.post('journey/Traffic', 'editData', { model: { id: 1 }, key: 'this-journey' })
      return Date.now() - start
    }
    const other = setInterval(list, 3000)
    const took = [send()]
    await vi.advanceTimersByTimeAsync(100_000)
    isSilent = true
    took.push(send())
    await vi.advanceTimersByTimeAsync(10_000)
    took.push(send())
    await vi.advanceTimersByTimeAsync(20_000)
    clearInterval(other)
    // That may have been a slow line.
    expect(await Promise.all(took)).toEqual([92_000, 8000, 16_000])
  })

  it('that ends at once is sent again when the line is back, and else given up', async () => {
    await answering({})
    const sent: string[] = []
    setTransport(async ({ url }) => {
      sent.push(url)
      if (url.includes('getMyFriendList') && sent.length < 3)
        lineReturns.value++
      return undefined
    })
    await list()
    expect(sent).toHaveLength(3)
  })

  it('that makes something has one key until it is answered', async () => {
    await answering({})
    const keys: unknown[] = []
    let isDown = true
    setTransport(async ({ body }) => {
      keys.push((body as { key?: string }).key)
      return isDown ? undefined : { status: 200, body: { code: 1, msg: '', data: 7 } }
    })
    const copy = () => api.post('plan/Plan', 'copyPlan', { plan_id: 1 })
    await copy()
    isDown = false
    await copy()
    await copy()
    expect(keys[0]).toBeTruthy()
    expect([keys[1] === keys[0], keys[2] === keys[0]]).toEqual([true, false])
  })

  it('that makes something anew, after it was taken away, has a key of its own', async () => {
    await answering({})
    const keys: unknown[] = []
    let isDown = true
    setTransport(async ({ url, body }) => {
      if (url.includes('copyPlan'))
        keys.push((body as { key?: string }).key)
      return isDown ? undefined : { status: 200, body: { code: 1, msg: '', data: 7 } }
    })
    const copy = () => api.post('plan/Plan', 'copyPlan', { plan_id: 1 })
    await copy()
    isDown = false
    await api.post('plan/Goal', 'removeData', { id: 7 })
    await api.post('plan/Plan', 'removePlan', { plan_id: 7 })
    await copy()
    expect(keys[0]).toBeTruthy()
    expect(keys[1]).not.toBe(keys[0])
  })

  it('that a language model answers may take minutes; one that comes every few seconds may not', async () => {
    await answering({})
    setTransport(({ timeout }) => new Promise(resolve => setTimeout(resolve, timeout)))
    const ended: string[] = []
    void api.post('plan/Edit', 'editData', { plan_id: 1 }).then(() => ended.push('heartbeat'))
    void api.post('ai/Plan', 'foodHot', { province_name: '', city_name: '杭州' }).then(() => ended.push('model'))
    await vi.advanceTimersByTimeAsync(5000)
    expect(ended).toEqual(['heartbeat'])
    await vi.advanceTimersByTimeAsync(280_000)
    expect(ended).toEqual(['heartbeat'])
    await vi.advanceTimersByTimeAsync(20_000)
    expect(ended).toEqual(['heartbeat', 'model'])
  })

  it('has a window loaded anew that opens a page after another one has signed in as somebody else', async () => {
    await answering({})
    const reload = vi.spyOn(location, 'reload').mockReturnValue()
    const again = () => [...document.querySelectorAll<HTMLElement>('#dialogs button')].find(({ textContent }) => textContent === '重新加载')
    enterAccount('his', 1)
    await push('/pages/public/404')
    storage.set('token', 'hers')
    storage.set('keptFor', 2)
    await back()
    await vi.advanceTimersByTimeAsync(50)
    expect(again()).toBeUndefined()
    await push('/pages/tools/bill/edit')
    await vi.advanceTimersByTimeAsync(50)
    again()!.click()
    await vi.advanceTimersByTimeAsync(1000)
    expect(reload).toHaveBeenCalledOnce()
  })

  it('does nothing in the name of whoever has signed in in another window', async () => {
    const sent = await answering({ code: 1, msg: '', data: [] })
    enterAccount('his', 1)
    storage.set('token', 'hers')
    storage.set('keptFor', 2)
    expect(await api.post('square/Comment', 'addData', { square_id: 1, model: { content: '好看', images: [], link_user: [] } } as never)).toEqual({ code: 401 })
    await vi.advanceTimersByTimeAsync(50)
    expect(dialogs()).toContain('已在其他窗口登录另一个账号')
    expect(await api.loginPost('user/Login', 'bindMobile', { mobile: '13800000019', code: '1234' })).toEqual({ code: 401 })
    await list()
    expect(sent.map(({ url }) => url)).toEqual(['/api/friend/Friend/getMyFriendList'])
    enterAccount('hers', 2)
    await api.post('square/Comment', 'addData', {} as never)
    expect(sent).toHaveLength(2)
  })

  it('does nothing in another\'s name from a window that was opened by a stranger, and stops nobody where all have signed out', async () => {
    const sent = await answering({ code: 1, msg: '', data: [] })
    const comment = () => api.post('square/Comment', 'addData', {} as never)
    const signInElsewhere = (token: string, user: number) => {
      storage.set('token', token)
      storage.set('keptFor', user)
    }
    leaveAccount()
    signInElsewhere('his', 1)
    await comment()
    signInElsewhere('hers', 2)
    expect(await comment()).toEqual({ code: 401 })
    expect(sent).toHaveLength(1)
    leaveAccount()
    signInElsewhere('his', 1)
    expect(await comment()).not.toEqual({ code: 401 })
  })

  it('that needs a bound number opens the binding page once, however many are refused', async () => {
    await answering({ code: 488 })
    await Promise.all([list(), list(), list()])
    await vi.advanceTimersByTimeAsync(1000)
    expect(open()).toEqual([page, '/pages/public/bindPhone'])
  })
})

describe('without a valid login', () => {
  it('calls made together send nothing and lead to one login page that knows the way back', async () => {
    const sent = await answering({ code: 1, msg: '', data: [] })
    expect(await Promise.all([privateList(), privateList()])).toEqual([{ code: 401 }, { code: 401 }])
    await vi.advanceTimersByTimeAsync(499)
    expect(open()).toEqual([page])
    await vi.advanceTimersByTimeAsync(500)
    expect(open()).toEqual(['/pages/login/login'])
    expect(sent).toEqual([])
    expect(api.goLogin()).toBe(false)
    expect([wayBack.take(), wayBack.take()]).toEqual([page, ''])
  })

  /** Opens the login by a call whose session has ended. */
  async function endedOn(path: string, { own = false, answer = { code: 401, msg: '登录已失效，请重新登录' } as unknown } = {}) {
    const sent = await startWith(path, { 'friend/Friend/getMyFriendList': answer })
    storage.set('token', 'old')
    storage.set('keptFor', 1)
    storage.set('userInfo', { ...blankOwnUser(), id: 1, cacheTime: 0 })
    const reply = own ? api.ownPost('friend/Friend', 'getMyFriendList', {}) : list()
    await vi.advanceTimersByTimeAsync(600)
    return { sent, reply }
  }
  const strangers = { code: 1, msg: '', data: [], isOver: true }

  it.each([
    ['is refused', {}],
    ['gets a stranger\'s answer', { answer: strangers }],
    ['asks for what is his own', { own: true }],
  ])('whose session has ended and %s signs in above his pages, and the call goes out again', async (_, how) => {
    const { sent, reply } = await endedOn(page, how)
    expect([storage.get('token'), storage.get('userInfo'), open()]).toEqual(['', '', [page, '/pages/login/login']])
    setTransport(async ({ headers }) => ({ status: 200, body: { code: 1, msg: '', data: [headers.token] } }))
    enterAccount('new', 1)
    await back()
    expect(await reply).toMatchObject({ data: ['new'] })
    expect(sent).toHaveLength(1)
  })

  it.each([
    ['', api.declineLogin],
    [' before that shows anything', back],
  ])('goes on as a stranger who goes back from the login%s, until he taps something that needs him', async (_, leave) => {
    const { reply } = await endedOn(page, { answer: strangers })
    await leave()
    expect(await reply).toEqual(strangers)
    const byItself = privateList()
    await vi.advanceTimersByTimeAsync(600)
    expect([open(), await byItself]).toEqual([[page], { code: 401 }])
    document.dispatchEvent(new Event('pointerdown'))
    void privateList()
    await vi.advanceTimersByTimeAsync(600)
    expect(open()).toEqual([page, '/pages/login/login'])
    await leave()
    document.dispatchEvent(new Event('pointerdown'))
  })

  it('finds the way back also when another call is refused meanwhile', async () => {
    await answering({ code: 401 })
    storage.set('token', 'old')
    setTransport(({ url }) => new Promise(resolve => setTimeout(resolve, url.includes('getData') ? 1000 : 0, { status: 200, body: { code: 401 } })))
    void list()
    void api.post('plan/Plan', 'getData', { plan_id: 7 })
    await vi.advanceTimersByTimeAsync(2000)
    expect([open(), wayBack.take()]).toEqual([['/pages/login/login'], page])
  })

  it('hears nothing of what the home asks by itself, and is asked on the next page', async () => {
    const { reply } = await endedOn('/pages/index/index', { answer: strangers })
    expect([open(), await reply, storage.get('token')]).toEqual([['/pages/index/index'], strangers, ''])
    await push(page)
    void list()
    await vi.advanceTimersByTimeAsync(600)
    expect(open()).toEqual(['/pages/index/index', page, '/pages/login/login'])
  })

  it('whose session has ended on the home can sign in when the next page leads him to the login at once', async () => {
    await endedOn('/pages/index/index', { answer: strangers })
    await push(page)
    api.loginSysGo()
    await vi.advanceTimersByTimeAsync(600)
    expect(open()).toEqual(['/pages/index/index', page, '/pages/login/login'])
    const answer = { code: 1, msg: '', data: { token: 'new', user_id: 1 } }
    setTransport(async () => ({ status: 200, body: answer }))
    const entered = vi.fn()
    void api.post('user/Login', 'accountLogin', { account: '13800000001', password: '246810' }).then(entered)
    await vi.advanceTimersByTimeAsync(600)
    expect(entered).toHaveBeenCalledWith(answer)

    await api.declineLogin()
    document.dispatchEvent(new Event('pointerdown'))
    void list()
    await vi.advanceTimersByTimeAsync(600)
    expect(open()).toEqual(['/pages/index/index', page])
  })

  it('who signs out is forgotten here and by the server', async () => {
    const sent = await answering({ code: 1 })
    storage.set('token', 'mine')
    signOut()
    expect(storage.get('token')).toBe('')
    expect(sent).toMatchObject([{ url: '/api/user/Login/logout', headers: { token: 'mine' } }])
  })

  it('a late refusal of the last token leaves the new login alone', async () => {
    await answering({ code: 401 })
    storage.set('token', 'old')
    const late = privateList()
    storage.set('token', 'new')
    await late
    await vi.advanceTimersByTimeAsync(600)
    expect(storage.get('token')).toBe('new')
    expect(open()).toEqual([page])
  })
})

it('the shop has its own address, for paths and for names', async () => {
  const sent = await startWith(page, {})
  await api.shopPost('common/init')
  await named('common.richText', { id: 4 })
  expect(sent.map(({ url, body }) => [url, body])).toEqual([
    ['/shop/common/init', { token: '' }],
    ['/shop/common.richText', { id: 4, token: '' }],
  ])
})

// Compiled only: what the call table doesn't know is refused.
export function typed() {
  // @ts-expect-error no such action of this controller
  void api.post('friend/Friend', 'editFollow', { to_user_id: 1, type: 1 })
  // @ts-expect-error no such field
  void api.post('friend/Friend', 'getMyFriendList', { paeg: 1 })
  // @ts-expect-error a needed field is missing
  void api.post('friend/Follow', 'editFollow', { to_user_id: 1 })
  // @ts-expect-error the data is there after a test for code 1 only
  void list().then(reply => reply.data.length)
}
