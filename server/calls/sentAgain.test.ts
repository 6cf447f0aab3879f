import type { TestServer } from '../testing'
import { blankTravelRecord } from '@contract/records/journey'
import { beforeAll, expect, it } from 'vitest'
import { freshServer } from '../testing'

let server: TestServer
beforeAll(async () => void (server = await freshServer()))

const key = 'one-and-the-same'
const place = { start_latitude: 24.5, start_longitude: 118.1, end_latitude: 40, end_longitude: 116.6, start_time: 1_800_000_000, end_time: 1_800_009_000 }
const nowhere = { province_name: '', city_name: '', area_name: '', address: '', address_name: '', latitude: '' as const, longitude: '' as const }

type Lin = ReturnType<TestServer['as']>

/** What is sent, and what stands there then. */
const forms: Record<string, [send: (lin: Lin, word: string) => Promise<{ code: number }>, read: (lin: Lin) => Promise<(string | undefined)[] | undefined>]> = {
  journey: [
    (lin, seat) => lin.call('journey/Traffic editData', { model: { ...blankTravelRecord(), ...place, seat }, key }),
    async lin => (await lin.call('journey/Traffic getList', {})).data?.map(({ seat }) => seat),
  ],
  car: [
    (lin, user_name) => lin.call('baoche/Order subOrder', { id: 2, user_name, user_phone: '13800000001', key }),
    async lin => (await lin.call('baoche/Order getOrderList', { order_status: 'all' })).data?.map(({ user_name }) => user_name),
  ],
  feedback: [
    (lin, content) => lin.call('feedback/Log addData', { model: { group: '其他', content, images: [], wechat: '', phone: '', qq: '' }, key }),
    async lin => (await lin.call('feedback/Log getMyList', {})).data?.map(({ content }) => content),
  ],
  medal: [
    (lin, note) => lin.call('medal/Suggest editData', { model: { id: '', name: '追雾人', note, kyes: '雾', images: [] }, key }),
    async lin => (await lin.call('medal/Suggest getList', {})).data?.map(({ note }) => note),
  ],
  mood: [
    (lin, user_note) => lin.call('sign/Log userSign', { mood_image: '/static/images/mood/happy.svg', mood_name: '开心', user_images: [], user_note, ...nowhere, key }),
    async lin => (await lin.call('sign/Log getLog', {})).data?.map(({ user_note }) => user_note),
  ],
}

it.each(Object.entries(forms))('an answer got lost and its writer went on writing: still one %s, with his last words', async (_, [send, read]) => {
  const lin = server.as('lin')
  for (const word of ['先', '先', '后'])
    expect(await send(lin, word)).toMatchObject({ code: 1 })
  expect(await read(lin)).toEqual(['后'])
})
