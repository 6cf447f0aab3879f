/*
 * Checks the plan helpers on plain in-memory data: dating and counting days, copying items under
 * fresh ids, and making old or incomplete stored records whole. Fresh ids are partly random, so
 * the tests judge them by pattern, length or number of distinct ones instead of fixed values. The
 * tests share nothing but two constants in seconds, so their order doesn't matter.
 */
import type { PlanItemType } from './index'
import { describe, expect, it } from 'vitest'
import { appendDays, blankPlan, blankValue, copyItem, dayTitle, getRandomFourteen, newDays, newItem, newSubItem, readItem, readPlan, withDays } from './index'

const monday = 1_700_000_000
const day = 86400

describe('the days of a plan', () => {
  it.each([
    ['a start date dates every day', newDays(3, monday), [monday, monday + day, monday + 2 * day]],
    ['no start date, no dates', newDays(3), ['', '', '']],
    ['added days follow the last one', appendDays(newDays(1, monday), 2), [monday, monday + day, monday + 2 * day]],
    ['added days stay undated after an undated one', appendDays(newDays(1)), ['', '']],
  ])('%s', (_, days, dates) => {
    expect(days.map(({ date }) => date)).toEqual(dates)
  })

  it('are counted at every save, which never sends the stored map back', () => {
    // The count of 9 and the filled map are wrong on purpose, so that a value merely passed
    // through would show.
    const stored = { ...blankPlan(), day: 9, plan_json: { list: [], map: { old: 1 } as never } }
    expect(withDays(stored, newDays(2))).toMatchObject({ day: 2, plan_json: { map: {} } })
    // Needs the exact toEqual: toMatchObject would let extra fields in the map pass.
    expect(withDays(stored, []).plan_json.map).toEqual({})
  })

  it('are named by their title, else by their number', () => {
    // The number counts from 0, so 1 gives 第2天.
    expect([dayTitle({ name: '' }, 1), dayTitle({ name: '海边' }, 1)]).toEqual(['第2天', '海边'])
  })
})

describe('items', () => {
  it('have ids of 14 digits', () => {
    // The random part runs from 10000000 to 99999999, so the first digit is never 0 and the length
    // holds.
    expect(getRandomFourteen()).toMatch(/^[1-9]\d{13}$/)
  })

  it('are copied with new ids down to links and group entries', () => {
    const place = newItem(blankValue('location'))
    place.link.push(newSubItem({ ...blankValue('type'), list: [newSubItem(blankValue('bigImg'))] }))
    const ids = (text: string) => text.match(/"temp_id":"\d+"/g) ?? []
    // Taken before copying, to show that copyItem leaves its source untouched.
    const before = JSON.stringify(place)
    const copy = JSON.stringify(copyItem(place))
    expect(JSON.stringify(place)).toBe(before)
    // Place, link and group entry have three ids on each side; one carried over into the copy
    // would leave fewer than 6.
    expect(new Set([...ids(before), ...ids(copy)]).size).toBe(6)
    expect(copy.replace(/\d{14}/g, '')).toBe(before.replace(/\d{14}/g, ''))
  })
})

it('a copied checklist has nothing ticked', () => {
  const place = { ...newItem(blankValue('location')), link: [newSubItem({ ...blankValue('inventory'), list: [{ name: '雨伞', isOk: true }] })] }
  expect(copyItem(place).link).toMatchObject([{ value: { list: [{ name: '雨伞', isOk: false }] } }])
})

describe('old plans', () => {
  // Each row holds a title, the stored form, the kind it must be read as, and the fields that
  // matter.
  it.each<[string, object, PlanItemType, object]>([
    ['a link stored as a record', { type: 'text', value: { value: '海' }, link: {} }, 'text', { link: [], value: { value: '海', align: 'left', type: 'text' } }],
    ['no type beside the value', { value: { type: 'video', list: {} } }, 'video', { type: 'video', value: { list: [] }, link: [] }],
    ['no pictures, and a shop of its own', { type: 'location', value: { name: '湖', storeInfo: { id: 3 } } }, 'location', { value: { images: [], label: '', storeInfo: { id: 3 } } }],
    ['a dish at an empty text', { type: 'delicacy', value: { list: [{ address: '' }, { address: [] }, { address: { name: '巷口' } }] } }, 'delicacy', { value: { list: [{ address: {} }, { address: {} }, { address: { name: '巷口' } }] } }],
    ['a way on foot between two lines', { type: 'traffic', value: { list: [{ step_line: [{ title: '步行', geton: null }] }] } }, 'traffic', { value: { list: [{ step_line: [{ title: '步行', geton: { title: '' }, getoff: { title: '' } }] }] } }],
    ['links of links', { type: 'location', value: [], link: [{ value: { type: 'traffic' } }] }, 'location', { value: { data: {} }, link: [{ type: 'traffic', value: { list: [], startData: {} } }] }],
  ])('%s', (_, stored, type, wanted) => {
    const item = readItem(stored)
    expect(item.type).toBe(type)
    expect(item).toMatchObject(wanted)
    // No row stores an id and no place is passed, so readSubItem falls back on getRandomFourteen.
    expect(item.temp_id).toHaveLength(14)
  })

  it.each<PlanItemType>(['location', 'traffic', 'delicacy', 'partition', 'inventory', 'type', 'bigImg', 'text', 'plan', 'weather', 'simulatedExpenses'])('with nulls in a value of the kind "%s" have them as missing, at any depth', (type) => {
    const nulls = Object.fromEntries(Object.keys(blankValue(type)).map(field => [field, null]))
    const inner = { name: null, img: null, address: null, data: { name: '湖', city: null }, link: [null] }
    // The kind is set again after the spread because nulls blanks it too. The second value hides
    // nulls inside lists and records, where clearing the top level alone would miss them.
    const stored = [nulls, { ...nulls, list: [null, inner], data: inner, value: inner }].map(value => readItem({ type, value: { ...value, type } }))
    expect(JSON.stringify(stored)).not.toContain('null')
    // A null that survived would overwrite the default from blankValue, as stored fields are
    // spread after it.
    expect(readItem({ type, value: nulls }).value).toEqual(readItem({ type, value: {} }).value)
  })

  it('keep items of a kind unknown here, and their own ids', () => {
    expect(readItem({ type: 'hologram', value: { beam: 1 }, temp_id: 'a' })).toMatchObject({ type: 'hologram', value: { beam: 1 }, temp_id: 'a' })
  })

  it('without ids get the same ones at each reading, by where things stand', () => {
    const place = { type: 'location', link: [{ type: 'text' }] }
    // Gives day.1 and day.2, then day.2.1 with its link day.2.1.1, a with a.1, and day.2.3 with
    // its entry day.2.3.1: eight ids.
    const read = () => readPlan({ plan_json: { list: [{}, { componentList: [place, { ...place, temp_id: 'a' }, { type: 'type', value: { list: [{ type: 'text' }] } }] }] } }).plan_json.list
    expect(read()).toEqual(read())
    const ids = JSON.stringify(read()).match(/"temp_id":"[^"]+"/g)!
    expect([ids.length, new Set(ids).size]).toEqual([8, 8])
  })

  it('are made whole without losing what they carry', () => {
    const plan = readPlan({ id: 7, plan_type: 9, start_time: null, plan_json: [], like_number: 3 })
    expect(plan).toMatchObject({ id: 7, plan_type: '9', start_time: '', plan_json: { list: [], map: {} }, like_number: 3, show_status: 'all' })
    // readPlan takes this field out of the blank plan, so a record without it doesn't gain a
    // default.
    expect(plan).not.toHaveProperty('comment_show_auth')
  })
})
