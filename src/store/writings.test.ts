// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { back, push, storage } from '@/kit'
import { startWith } from '@/utils/core/fun/testing'
import { blankBill } from './entries'
import { keepQuestions } from './questions'
import { keepWriting, readWritings, sendEntries } from './writings'

it('an entry waits while its writer picks something for it, also when the phone has closed its form', async () => {
  await startWith('/pages/index/index', { 'plan/bill/Log/editData': { code: 1, msg: '', data: 1 } })
  storage.set('token', 'mine')
  storage.set('keptFor', 1)
  const bill = { ...blankBill(1), price: '9', latitude: 30, address: '断桥' } as const
  await keepWriting({ key: 'bridge', owner: 1, form: 'bill', kind: 'bill', from: bill, value: bill, sent: bill })
  keepQuestions([{ route: '/pages/tools/bill/edit', of: '', draft: 'bridge', key: 'selectLocation', path: '/pages/travels/info', about: [] }])
  await push('/pages/travels/info')
  await sendEntries()
  expect(await readWritings()).toHaveLength(1)
  await back()
  await sendEntries()
  expect(await readWritings()).toEqual([])
})
