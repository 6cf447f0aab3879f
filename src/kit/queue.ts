/** Runs steps one after the other, in the order in which they are asked for. One that fails holds up none behind it. */
export function createQueue() {
  let last: Promise<unknown> = Promise.resolve()
  return <Result>(step: () => Result | Promise<Result>): Promise<Result> => {
    const turn = last.then(step)
    last = turn.catch(() => {})
    return turn
  }
}
