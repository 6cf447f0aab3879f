// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { browserHistory } from './history'

it('comes to where it was sent, though its user goes back once more on the way and the browser forgets what it was asked', async () => {
  let at = 3
  vi.spyOn(window.history, 'state', 'get').mockImplementation(() => ({ depth: at }))
  const moves = vi.spyOn(window.history, 'go')
  const arrive = (depth: number) => {
    at = depth
    window.dispatchEvent(new PopStateEvent('popstate', { state: { depth } }))
  }
  const history = browserHistory()
  const moved = vi.fn()
  history.listen(moved)
  arrive(2)
  // The first go is lost to the user's own back, which lands at 1 while the goal is 2 + 1 = 3, so
  // travel asks again with go(2) from there. The listener hears only the arrival before travel
  // began.
  moves.mockImplementationOnce(() => arrive(1)).mockImplementation((steps = 0) => arrive(at + steps))
  await history.travel(1)
  expect([at, moved.mock.calls]).toEqual([3, [[{ depth: 2 }]]])
})
