/*
 * Finds the calls whose fields name a record and demands that the tests in this directory have a
 * row for each. It searches their source as text, so a row counts by how it is written, not by
 * what it does.
 */
import type { z } from 'zod'
import { readdirSync, readFileSync } from 'node:fs'
import { id } from '@contract/call'
import { calls } from '@contract/calls'
import { expect, it } from 'vitest'

/**
 * The places where a Zod definition keeps the schemas inside it: objects, wrappers, arrays, pipes,
 * unions and tuples.
 */
interface Parts { shape?: z.ZodRawShape, innerType?: unknown, element?: unknown, in?: unknown, options?: unknown[], items?: unknown[] }

/** Whether a field, or anything within it, names a record: by its kind, or by what it is called. */
function namesRecord(field: unknown, name = ''): boolean {
  // Matches id, pid and whatever ends in _id, such as plan_id; the shared id schema counts under
  // any name.
  if (field === id || /^p?id$|_id$/.test(name))
    return true
  // Goes down until something matches: { model: { plan_id } } is found through two shapes.
  const { shape = {}, innerType, element, in: input, options = [], items = [] } = (field as { def: Parts }).def
  return [innerType, element, input, ...options, ...items].some(part => part && namesRecord(part))
    || Object.entries(shape).some(([key, part]) => namesRecord(part, key))
}

it('every call that names a record says who may make it', () => {
  // Every entry is read as a file, so a subdirectory here would make this throw.
  const rows = readdirSync(import.meta.dirname).map(file => readFileSync(`${import.meta.dirname}/${file}`, 'utf8')).join()
  const names = Object.entries(calls).filter(([, { fields }]) => namesRecord(fields)).map(([name]) => name)
  // Keeps the test from passing because namesRecord has stopped finding anything.
  expect(names.length).toBeGreaterThan(90)
  // Compared with an empty list, so a failure prints the calls that lack a row.
  expect(names.filter(name => !rows.includes(`\n  '${name}': { who: `))).toEqual([])
})
