/** A helper that nobody needs for so long gives its memory back. In ms. */
const IDLE = 60_000

/**
 * Lends helpers that take their time to start, each to one job: rested ones first. Whoever fails is dismissed,
 * and so is whoever rests too long.
 */
export function staff<Helper>(hire: () => Promise<Helper>, dismiss: (helper: Helper) => unknown) {
  const resting = new Map<Helper, NodeJS.Timeout>()

  function rest(helper: Helper) {
    resting.set(helper, setTimeout(() => {
      resting.delete(helper)
      dismiss(helper)
    }, IDLE).unref())
  }

  return async <Result>(job: (helper: Helper) => Promise<Result>): Promise<Result> => {
    const [[rested, end] = []] = resting
    clearTimeout(end)
    if (rested)
      resting.delete(rested)
    const helper = rested ?? await hire()
    try {
      const result = await job(helper)
      rest(helper)
      return result
    }
    catch (error) {
      dismiss(helper)
      throw error
    }
  }
}
