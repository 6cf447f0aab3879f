/*
 * Holds parseInParts against JSON.parse: the same values for sound texts, and an error for broken
 * or overfull ones.
 */
import { Buffer } from 'node:buffer'
import { expect, it } from 'vitest'
import { parseInParts } from './jsonBody'

const parse = (json: string) => parseInParts(Buffer.from(json), JSON.parse)

it.each([
  '{"model":{"id":7,"plan_json":{"list":[{"name":"第一天","items":[{"a":[{}]},[1]]},{"name":"}\\\\\\"]{"},"x",null,[{"b":2}]],"map":{}},"tags":[{"c":"海"}]}}',
  '[{"a":1},{"a":2}]',
  '{"list":[],"text":"[{\\"a\\":1}]"}',
  '"海"',
])('reads in parts what it reads whole: %s', (json) => {
  expect(parse(json)).toEqual(JSON.parse(json))
})

// The last text is valid JSON, but its brackets and commas count as about 400,000 values, above
// the limit of 250,000.
it.each(['[{"a":1} {"a":2}]', '[{"a":1]}', '{"list":[{"a":1}', '[{"a":1}]]', '{"a":"', '', `[${'{},'.repeat(200_000)}{}]`])('refuses %s', (json) => {
  expect(() => parse(json)).toThrow()
})
