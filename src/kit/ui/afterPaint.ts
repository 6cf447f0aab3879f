/** Runs once what is drawn now is on its way to the eye. */
export function afterPaint(run: () => unknown) {
  requestAnimationFrame(() => setTimeout(run))
}
