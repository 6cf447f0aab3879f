import type { DayStructure } from './model'
import { isItemType } from './blank'
import { isSame, textOf } from './same'

type Fields = Record<string, unknown>

/** A day, an item or a line of a list by itself: what it says, without the lists below it. */
export interface Part {
  /** Who holds the list in which it stands; a day has nobody. */
  holder: string
  list: string
  /** What it says, field by field; those of an item's value are named like "value.note". */
  says: Fields
  /** The fields that are lists of parts. */
  below: string[]
}

export interface Parts {
  all: Map<string, Part>
  /** What stands in each list, in its order. */
  lists: Map<string, string[]>
}

/** The list of the days. */
export const ROOT = 'days'
export const listOf = (holder: string, field: string) => `${holder}/${field}`

const VALUE = 'value.'
/** Names of the fields of values, made once. */
const valueNames = new Map<string, string>()

function nameInValue(name: string): string {
  const known = valueNames.get(name)
  return known ?? valueNames.set(name, VALUE + name).get(name)!
}

const listFields = ['componentList', 'link', 'value.list', 'value.images']

const isRecord = (row: unknown): row is Fields => typeof row === 'object' && row !== null && !Array.isArray(row)

/** What stands in a list may be a mere text, and the value of a kind that isn't known here is one piece. */
function toFields(row: unknown): Fields {
  if (!isRecord(row))
    return { '': row }
  const { value, ...rest } = row
  if (!isRecord(value) || !isItemType(row.type))
    return row
  for (const name in value)
    rest[nameInValue(name)] = value[name]
  return rest
}

function toRow(fields: Fields): unknown {
  if ('' in fields)
    return fields['']
  const row: Fields = {}
  const value: Fields = {}
  for (const [name, field] of Object.entries(fields)) {
    if (name.startsWith(VALUE))
      value[name.slice(VALUE.length)] = field
    else
      row[name] = field
  }
  return Object.keys(value).length ? { ...row, value } : row
}

/** Legs of a journey belong to it as a whole. */
const isList = (fields: Fields, name: string) => Array.isArray(fields[name]) && !(fields.type === 'traffic' && name === 'value.list')

/** Lines without ids are known by what they say, then by their name, and at last by standing where another stood. */
function nameLines(list: string, lines: Fields[], { all, lists }: Parts, added: ReadonlySet<string>): string[] {
  const known = lists.get(list) ?? []
  const places = new Map(known.map((id, at) => [id, at]))
  const free = new Set(known)
  const names: string[] = []
  for (const keyOf of [textOf, ({ name }: Fields) => name || undefined]) {
    const alike = new Map<unknown, string[]>()
    for (const id of [...free].reverse()) {
      const key = keyOf(all.get(id)!.says)
      alike.set(key, alike.get(key) ?? []).get(key)!.push(id)
    }
    lines.forEach((line, at) => {
      const key = names[at] === undefined ? keyOf(line) : undefined
      const name = key === undefined ? undefined : alike.get(key)?.pop()
      if (name !== undefined && free.delete(name))
        names[at] = name
    })
  }
  let last = -1
  lines.forEach((line, at) => {
    const next = known[last + 1]
    const own = listOf(list, String(line.name || JSON.stringify(line)))
    // An added line uses up the place of a removed one, too: the lines behind it keep their names.
    const place = names[at] ?? (next !== undefined && free.delete(next) ? next : own)
    names[at] ??= added.has(list + textOf(line)) ? own : place
    last = Math.max(last, places.get(place) ?? -1)
  })
  return names
}

/** Lists with what their lines without ids say, where the other side hasn't the same. */
function ownLines({ all }: Parts, other: Parts): string[] {
  return [...all].flatMap(([id, { list, says }]) => says.temp_id || isSame(says, other.all.get(id)?.says) ? [] : list + textOf(says))
}

/** Takes apart what two have made of the same days. A line that both have added is one, also where it stands in a removed one's place with one of them. */
export function takeBothApart(one: readonly DayStructure[], other: readonly DayStructure[], base: Parts): [Parts, Parts] {
  const take = (added?: ReadonlySet<string>) => [takeApart(one, base, added), takeApart(other, base, added)] as [Parts, Parts]
  const [first, second] = take()
  const lines = new Set(ownLines(first, second))
  const added = ownLines(second, first).filter(line => lines.has(line))
  return added.length ? take(new Set(added)) : [first, second]
}

/** Takes days apart. Lines without ids get the names that they have in the days from which these were made; those that are known as added get none of these. */
export function takeApart(days: readonly DayStructure[], base: Parts = { all: new Map(), lists: new Map() }, added: ReadonlySet<string> = new Set()): Parts {
  const parts: Parts = { all: new Map(), lists: new Map() }
  const copies = new Map<string, number>()

  /** Of several that go by the same id, each gets one of its own. */
  function ownId(id: string): string {
    let own = id
    for (let copy = copies.get(id) ?? 1; parts.all.has(own); copies.set(id, copy))
      own = `${id}'${copy++}`
    return own
  }

  function take(rows: readonly unknown[], holder: string, list: string) {
    const lines = rows.map(toFields)
    const names = lines.every(({ temp_id }) => temp_id) ? lines.map(({ temp_id }) => String(temp_id)) : nameLines(list, lines, base, added)
    parts.lists.set(list, lines.map((fields, at) => {
      const id = ownId(names[at]!)
      const below = listFields.filter(name => isList(fields, name))
      const says = Object.fromEntries(Object.entries(fields).filter(([name]) => !below.includes(name)))
      parts.all.set(id, { holder, list, says, below })
      below.forEach(name => take(fields[name] as unknown[], id, listOf(id, name)))
      return id
    }))
  }

  take(days, '', ROOT)
  return parts
}

/** The day, item or line itself, with all that stands below it. */
export function rowOf(parts: Parts, id: string): unknown {
  const { says, below } = parts.all.get(id)!
  return toRow({ ...says, ...Object.fromEntries(below.map(name => [name, putTogether(parts, listOf(id, name))])) })
}

export function putTogether(parts: Parts, list = ROOT): unknown[] {
  return (parts.lists.get(list) ?? []).map(id => rowOf(parts, id))
}
