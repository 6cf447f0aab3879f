/*
 * Checks how days and months are worked out for moods, and follows one mood from being written to
 * being counted, edited and read back. The date cases call plain functions with fixed moments. The
 * long test goes through the handlers of one server made beforehand and writes on today's date, so
 * it derives what it expects from `dayOf`.
 */
import { beforeAll, expect, it } from 'vitest'
import { dayOf, monthOf } from '../data/people/moods'
import { freshServer } from '../testing'

let server: Awaited<ReturnType<typeof freshServer>>
beforeAll(async () => {
  server = await freshServer()
})

const entry = {
  ...{ mood_image: '/static/images/mood/happy.svg', mood_name: '开心', user_images: [], user_note: '雾散了' },
  ...{ province_name: '', city_name: '', area_name: '', address: '', address_name: '', latitude: '' as const, longitude: '' as const },
}

// The server's moment is 1 May, noon at +08:00. A told day that is one off, 30 April or 2 May, is
// kept; 29 April is two off and gives way to 1 May.
it.each([
  ['2026-05-02', '2026-05-02'],
  ['2026-05-01', '2026-05-01'],
  ['2026-04-30', '2026-04-30'],
  ['2026-04-29', '2026-05-01'],
  [undefined, '2026-05-01'],
])('a phone whose clock says %s writes down %s', (told, day) => {
  expect(dayOf(told, Date.parse('2026-05-01T12:00:00+08:00'))).toBe(day)
})

// `monthOf` takes seconds, hence the division by 1000. Midnight at +14:00 is still 18:00 on 30
// April at +08:00, yet it has to count as May.
it.each(['2026-05-01T00:00:00+14:00', '2026-05-01T00:00:00+08:00', '2026-05-01T00:00:00-10:00'])('%s begins May', (midnight) => {
  expect(monthOf(Date.parse(midnight) / 1000)).toBe('2026-05')
})

it('keeps one mood a day, which its calendar, figures and list show', async () => {
  const lin = server.as('lin')
  const day = dayOf(undefined)
  const time = Math.floor(Date.parse(`${day.slice(0, 7)}-01T00:00:00+08:00`) / 1000)
  const sent = { ...entry, key: 'mood of the day' }
  const first = await lin.call('sign/Log userSign', sent)
  // The same key again answers with the first id, so a repeated request isn't refused as a second
  // mood.
  expect((await lin.call('sign/Log userSign', sent)).data).toBe(first.data)
  expect(await lin.call('sign/Log userSign', { ...entry, key: 'another mood' })).toMatchObject({ code: 0, msg: '今日心情已打卡' })

  const { data: cells } = await lin.call('sign/Log getLogCalendar', { time })
  // `Number` drops the leading zero: `2026-05-07` gives 7.
  expect(cells!.filter(cell => cell.is_sign)).toEqual([{ time: { day: Number(day.slice(8)) }, day, is_sign: true, signInfo: { mood_image: entry.mood_image } }])
  expect((await lin.call('sign/Log getLogGroupMonthCount', { time })).data).toEqual([{ mood_name: '开心', mood_image: entry.mood_image, count: 1 }])
  // The mood's name isn't sent with the edit and has to survive it.
  await lin.call('sign/Log editSignLog', { id: first.data!, user_image: ['/static/images/logo.svg'], user_note: '' })
  expect((await lin.call('sign/Log getDayInfo', { time: day })).data).toMatchObject({ user_images: ['/static/images/logo.svg'], user_note: '', mood_name: '开心' })
  expect((await lin.call('sign/Log getDayIsSign', { day })).data).toMatchObject({ is_sign: true })
  expect((await server.as('other').call('sign/Log getDayIsSign', {})).data).toMatchObject({ is_sign: false })
})
