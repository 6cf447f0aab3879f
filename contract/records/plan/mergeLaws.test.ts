import type { DayStructure, ItemValue, PlanItemRecord, SubItem } from '.'
import { expect, it } from 'vitest'
import { appendDays, blankValue, chainDates, changeDay, changeValue, insertItems, isSame, moveToDay, newDays, newItem, orderDays, orderItems, promoteItem, removeDay, removeItem, shiftItem } from '.'
import { innerItems } from './edit'
import { mergeDays } from './merge'

// Two friends go on from one plan, each by random steps of the editor, and bring theirs together.

type Days = DayStructure[]

/** The same numbers for the same seed. */
function dice(seed: number) {
  return (sides: number) => {
    seed = Math.imul(seed ^ seed >>> 15, 0x2C1B3C6D) + 0x9E3779B9 | 0
    return ((seed ^ seed >>> 13) >>> 0) % sides
  }
}

function traveller(seed: number, name: string) {
  const roll = dice(seed)
  let count = 0
  const any = <One>(list: readonly One[]): One | undefined => list[roll(list.length || 1)]
  const text = () => `${name}${count++}`

  const values: (() => ItemValue)[] = [
    () => ({ ...blankValue('location'), name: text() }),
    () => ({ ...blankValue('text'), value: text() }),
    () => ({ ...blankValue('inventory'), list: [{ name: text(), isOk: false }, { name: text(), isOk: false }] }),
    () => ({ ...blankValue('type'), list: [{ type: 'text', value: { ...blankValue('text'), value: text() }, temp_id: text() }] }),
  ]
  const item = (): PlanItemRecord => ({ ...newItem(any(values)!()), temp_id: text() })

  function changed(value: ItemValue): ItemValue {
    switch (value.type) {
      case 'location': return { ...value, ...any([{ name: text(), latitude: roll(90) }, { note: text() }, { price: roll(99) }, { images: [...value.images, text()] }, { images: value.images.slice(1) }]) }
      case 'inventory': return { ...value, list: any([value.list.slice(1), [...value.list, { name: text(), isOk: false }], value.list.map((line, at) => at ? line : { ...line, isOk: true })])! }
      case 'text': return { ...value, ...any([{ value: text() }, { color: text() }]) }
      default: return 'title' in value ? { ...value, title: text() } : value
    }
  }

  const steps: ((days: Days, day: DayStructure, item: PlanItemRecord | undefined, inner: SubItem | undefined) => Days)[] = [
    (days, { temp_id: day }) => insertItems(days, { day, before: any(days.flatMap(day => day.componentList))?.temp_id }, [item()]),
    (days, { temp_id: day }, parent) => parent && ['location', 'type'].includes(parent.type) ? insertItems(days, { day, parent: parent.temp_id }, [item()]) : days,
    (days, _, item) => item ? removeItem(days, { item: item.temp_id }) : days,
    (days, _, item, inner) => item && inner ? removeItem(days, { item: item.temp_id, inner: inner.temp_id }) : days,
    (days, _, item, inner) => item ? changeValue(days, { item: item.temp_id, inner: inner?.temp_id }, changed((inner ?? item).value)) : days,
    (days, _, item) => item ? changeValue(days, { item: item.temp_id }, changed(item.value)) : days,
    (days, _, item) => item ? shiftItem(days, { item: item.temp_id }, roll(5) - 2) : days,
    (days, _, item) => item ? moveToDay(days, item.temp_id, any(days)!.temp_id) : days,
    (days, _, item, inner) => item && inner ? promoteItem(days, { item: item.temp_id, inner: inner.temp_id }) : days,
    (days, day) => orderItems(days, day.temp_id, day.componentList.map(({ temp_id }) => temp_id).reverse()),
    (days, day) => changeDay(days, day.temp_id, { name: text() }),
    days => appendDays(days).map((day, at) => at === days.length ? { ...day, temp_id: text() } : day),
    (days, day) => days.length > 1 ? removeDay(days, day.temp_id) : days,
    days => orderDays(days, days.map(({ temp_id }) => temp_id).reverse()),
    days => chainDates(days, 86400 * (1 + roll(30))),
  ]

  /** Goes on with a plan by so many steps; the first two kinds of them fill it. */
  return (days: Days, count: number, kinds = steps.length): Days => Array.from({ length: count }).reduce<Days>((days) => {
    const day = any(days)!
    const item = any(day.componentList)
    return steps[roll(kinds)]!(days, day, item, item && any(innerItems(item)))
  }, days)
}

/** What stands where, and each thing that it says. */
function factsOf(days: Days): Map<string, string> {
  const facts = new Map<string, string>()
  function note(rows: readonly (DayStructure | PlanItemRecord | SubItem)[], holder: string) {
    for (const row of rows) {
      expect(facts.has(row.temp_id), 'stands there twice').toBe(false)
      facts.set(row.temp_id, holder)
      const says = 'value' in row ? row.value : { name: row.name }
      for (const [field, said] of Object.entries(says)) {
        if (field === 'images' || (field === 'list' && 'value' in row && row.type === 'inventory'))
          said.forEach((line: string | { name: string, isOk: boolean }) => facts.set(`${row.temp_id} ${typeof line === 'string' ? line : line.name}`, JSON.stringify(line)))
        else if (field !== 'list')
          facts.set(`${row.temp_id}.${field}`, JSON.stringify(said))
      }
      note('componentList' in row ? row.componentList : row.type === 'type' ? row.value.list : 'link' in row ? row.link : [], row.temp_id)
    }
  }
  note(days, '')
  return facts
}

const plans = Array.from({ length: 200 }, (_, seed) => {
  const old = traveller(seed, 'o')(newDays(3, seed % 2 ? 86400 : ''), 20, 2)
  return { seed, old, mine: traveller(seed + 1000, 'm')(old, 1 + seed % 5), theirs: traveller(seed + 2000, 't')(old, 1 + seed % 4) }
})

it('who has changed nothing takes what the other has', () => {
  for (const { seed, old, mine } of plans) {
    expect(mergeDays(old, mine, old), `${seed}`).toEqual({ days: mine, clashes: [] })
    expect(mergeDays(old, old, mine), `${seed}`).toEqual({ days: mine, clashes: [] })
    expect(mergeDays(old, mine, mine), `${seed}`).toEqual({ days: mine, clashes: [] })
  }
})

it('whoever brings them together, they hold the same', () => {
  for (const { seed, old, mine, theirs } of plans) {
    const [here, there] = [mergeDays(old, mine, theirs), mergeDays(old, theirs, mine, 'theirs')]
    expect(factsOf(here.days), `${seed}`).toEqual(factsOf(there.days))
    expect(here.clashes.length, `${seed}`).toBe(there.clashes.length)
  }
})

it('nothing that either has done is lost without a choice, and no choice is asked for without a reason', () => {
  let free = 0
  for (const { seed, old, mine, theirs } of plans) {
    const { days, clashes } = mergeDays(old, mine, theirs)
    const [before, here, there, merged] = [old, mine, theirs, days].map(factsOf) as [Map<string, string>, Map<string, string>, Map<string, string>, Map<string, string>]
    const wrong = [...new Set([...before.keys(), ...here.keys(), ...there.keys()])].filter((fact) => {
      const [was, own, other] = [before.get(fact), here.get(fact), there.get(fact)]
      return merged.get(fact) !== (own === was ? other : own)
    })
    if (!clashes.length) {
      free++
      expect(wrong, `${seed}`).toEqual([])
    }
    else {
      const theirChoice = mergeDays(old, mine, theirs, 'theirs').days
      expect(isSame(days, theirChoice), `${seed}: ${JSON.stringify(clashes)}`).toBe(false)
    }
  }
  expect(free).toBeGreaterThan(100)
})

it('days that followed each other still do, from the start that was chosen', () => {
  for (const { seed, old, mine, theirs } of plans) {
    const [start, own, other] = [old, mine, theirs].map(days => days[0]!.date)
    for (const prefer of ['mine', 'theirs'] as const) {
      const { days, clashes } = mergeDays(old, mine, theirs, prefer)
      const chosen = own === start ? other! : other === start || prefer === 'mine' ? own! : other!
      expect(days.map(({ date }) => date), `${seed}`).toEqual(chainDates(days, chosen).map(({ date }) => date))
      expect(clashes.some(({ what }) => what === 'date'), `${seed}`).toBe(own !== start && other !== start && own !== other)
    }
  }
})
