// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'

it.each([
  ['a stranger', false, {}, ['banners', 'plans']],
  ['a signed-in reader', true, {}, ['banners', undefined]],
  ['a stranger who sends empty filters', false, { page: 1, search: '' }, ['banners', 'plans']],
  ['a stranger who looks for a city', false, { page: 1, address_key: '杭州' }, ['banners', undefined]],
])('%s takes from the document what answers his call, once', async (_, signedIn, fields, taken) => {
  const answers = { everybody: { a: { fields: {}, reply: 'banners' } }, strangers: { b: { fields: { page: 1 }, reply: 'plans' } } }
  document.body.innerHTML = `<script type="application/json" id="first-answers">${JSON.stringify(answers)}</script>`
  vi.resetModules()
  const { firstAnswer } = await import('./firstAnswers')
  vi.spyOn(performance, 'now').mockReturnValue(100)
  const ask = () => [firstAnswer('a', {}, signedIn), firstAnswer('b', fields, signedIn)]
  expect(ask()).toEqual(taken)
  expect(ask()).toEqual([undefined, undefined])
})
