// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'

// An empty filter counts as not sent, so `search: ''` still fits the answer for page 1;
// `address_key` has no equal among that answer's fields, so it gets nothing.
it.each([
  ['a stranger', false, {}, ['banners', 'plans']],
  ['a signed-in reader', true, {}, ['banners', undefined]],
  ['a stranger who sends empty filters', false, { page: 1, search: '' }, ['banners', 'plans']],
  ['a stranger who looks for a city', false, { page: 1, address_key: '杭州' }, ['banners', undefined]],
])('%s takes from the document what answers his call, once', async (_, signedIn, fields, taken) => {
  const answers = { everybody: { a: { fields: {}, reply: 'banners' } }, strangers: { b: { fields: { page: 1 }, reply: 'plans' } } }
  document.body.innerHTML = `<script type="application/json" id="first-answers">${JSON.stringify(answers)}</script>`
  // The module parses the element once, while it loads, so the script must stand in the document
  // before each fresh import.
  vi.resetModules()
  const { firstAnswer } = await import('./firstAnswers')
  vi.spyOn(performance, 'now').mockReturnValue(100)
  const ask = () => [firstAnswer('a', {}, signedIn), firstAnswer('b', fields, signedIn)]
  expect(ask()).toEqual(taken)
  // A stranger's first ask deletes an answer even where it didn't fit, so nothing is left for the
  // second.
  expect(ask()).toEqual([undefined, undefined])
})

it('the plan that the document has asked for answers its first reader alone', async () => {
  const { planOnItsWay } = await import('./firstAnswers')
  const ask = (fields: Record<string, unknown>, token = 'mine') => {
    // Put back for every ask, since the first call for a plan takes it off the window, fitting or
    // not.
    window.earlyPlan = { id: '7', token: 'mine', reply: Promise.resolve({ code: 1, msg: '', data: null }) }
    return [planOnItsWay('plan/Plan getData', fields, token), planOnItsWay('plan/Plan getData', fields, token)].map(Boolean)
  }
  expect(ask({ plan_id: 7 })).toEqual([true, false])
  expect(ask({ plan_id: 8 })).toEqual([false, false])
  expect(ask({ plan_id: 7, mini: 1 })).toEqual([false, false])
  expect(ask({ plan_id: 7 }, 'of somebody else')).toEqual([false, false])
})
