// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'

it.each([
  [false, ['banners', 'plans']],
  [true, ['banners', undefined]],
])('with an account (%s) a reader takes %j from the document, once', async (signedIn, taken) => {
  const answers = { everybody: { a: 'banners' }, strangers: { b: 'plans' } }
  document.body.innerHTML = `<script type="application/json" id="first-answers">${JSON.stringify(answers)}</script>`
  vi.resetModules()
  const { firstAnswer } = await import('./firstAnswers')
  vi.spyOn(performance, 'now').mockReturnValue(100)
  expect(['a', 'b'].map(name => firstAnswer(name, signedIn))).toEqual(taken)
  expect(['a', 'b'].map(name => firstAnswer(name, signedIn))).toEqual([undefined, undefined])
})
