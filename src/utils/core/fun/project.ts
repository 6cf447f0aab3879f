import type { OwnUser } from '@contract/records/user'
import { replace, setTabDot, share, storage, switchTab } from '@/kit'
import { api } from './api'
import { keepFor } from './session'
import { tools } from './tools'

declare module '@/kit/storage/keys' {
  interface Stored {
    userInfo: OwnUser & { cacheTime: number }
    /** Pictures that wait for the page opened next. */
    imagesCache: { path: string, size: number }[]
    /** The plan that they are for, where its diary is to show them. */
    imagesFor: number
  }
}

const day = 86_400
const week = 7 * day
const messageTab = 3
const now = () => Math.floor(Date.now() / 1000)

/** The own user's record, asked for once a day; nothing when nobody is signed in or the server can't tell. */
async function getUserInfo(force = false): Promise<OwnUser | undefined> {
  const cached = storage.get('userInfo')
  if (!force && cached && cached.id !== 0 && now() - cached.cacheTime <= day)
    return cached
  const token = storage.get('token')
  const cacheTime = now()
  const reply = await api.post('user/Info', 'getUserIndexInfoSelf')
  // The answer may come when somebody else has signed in.
  if (reply.code !== 1 || storage.get('token') !== token)
    return undefined
  keepFor(reply.data.id)
  const user = { ...reply.data, cacheTime }
  storage.set('userInfo', user)
  return user
}

/** Whose phone this is, also after a day without a line to ask over; nobody's while no one is signed in. */
export async function ownId(): Promise<number | undefined> {
  if (storage.get('token'))
    return storage.get('keptFor') || (await getUserInfo())?.id
}

/** Keeps the message tab's red dot in step with unread notices and chat messages, and tells how many there are. */
async function getNewMsg() {
  const unread = { notices: 0, chats: 0 }
  const show = () => setTabDot(messageTab, unread.notices + unread.chats > 0)
  if (!storage.get('token')) {
    show()
    return unread
  }
  await Promise.all([
    api.ownPost('notify/Log', 'getNotMsg').then((reply) => {
      if (reply.code !== 1)
        return
      unread.notices = reply.data
      show()
    }),
    api.ownPost('chat/Log/getNewLogTap', 'getNewLogTap').then((reply) => {
      if (reply.code !== 1)
        return
      unread.chats = reply.data.notSeeMsg
      show()
    }),
  ])
  return unread
}

interface CachedRecord {
  cacheTime: number
  rich_text: unknown[]
  [field: string]: unknown
}

const cacheKey = (key: string) => `activity_${key}` as const

function storageCheck() {
  const keys = storage.keys()
  if (keys.length > 20)
    keys.filter(key => key.startsWith('activity_')).forEach(key => storage.remove(key as `activity_${string}`))
}

/** Keeps a copy of a record for a week. */
function setCache(key: string, record: unknown): true {
  storageCheck()
  if (typeof record === 'object' && record !== null)
    storage.set(cacheKey(key), { ...record, cacheTime: now(), rich_text: [] })
  return true
}

async function getCache(key: string): Promise<CachedRecord | false> {
  const record = storage.get(cacheKey(key)) as Partial<CachedRecord> | null | ''
  if (!record || !record.cacheTime || now() - record.cacheTime > week)
    return false
  return { ...record, cacheTime: record.cacheTime, rich_text: record.rich_text ?? [] }
}

export const project = {
  goHome: tools.goHome,
  getUserInfo,
  /** On code 1, `data` is the path to put into share cards. */
  getSharePath: (path: string) => api.post('share/Path', 'getSharePath', { path: encodeURIComponent(path) }),
  getNewMsg,
  shareWeixinMini: (imageUrl: string, title: string, path: string) => share.card({ title, path, imageUrl, to: 'chat' }),
  /** A browser asks for camera and album by itself, when they are opened. */
  getLimits() {},
  /** Called before sending, copying and saving; nothing stands in their way here. */
  wxMsg() {},
  setCache,
  getCache,
  storageCheck,
  /** Tabs are switched to, other pages take the current one's place. */
  goRedirectTo: async (url: string) => await switchTab(url) || replace(url),
}
