import { ref, watch } from 'vue'

/** Grows when the line is back after it was lost, so that whoever got nothing can ask again. */
export const lineReturns = ref(0)

export const lineIsBack = () => new Promise<unknown>(resolve => watch(lineReturns, resolve, { once: true }))

let heardAt = 0

/** Something comes over the line, or gets on its way. */
export function hearLine() { heardAt = Date.now() }
/** Nothing has. While the app is put aside, nobody asks whether the line lives. */
export const isSilentSince = (time: number) => !document.hidden && heardAt < time

/** In ms. Phones often don't notice that a line is dead, and nobody waits for it much longer. */
const PATIENCE = 8000
const STEP = 500

/** What is waited for; nothing once the line has been silent for so long. It may come all the same. */
export async function unlessSilent<Result>(coming: Promise<Result>, patience = PATIENCE): Promise<Result | undefined> {
  let timer: ReturnType<typeof setInterval> | undefined
  const silence = new Promise<undefined>((resolve) => {
    // Counted in steps: a phone that slept has heard nothing, and its line may live.
    let silent = 0
    let lookedAt = Date.now()
    timer = setInterval(() => {
      silent = isSilentSince(lookedAt) ? silent + STEP : 0
      lookedAt = Date.now()
      if (silent >= patience)
        resolve(undefined)
    }, STEP)
  })
  return Promise.race([coming, silence]).finally(() => clearInterval(timer))
}

let lost = false

function tellReturn() {
  lost = false
  lineReturns.value++
}

/** Phones often don't notice that a line is dead: every call tells how it went. */
export function noteLine(answered: boolean) {
  if (!answered)
    lost = true
  else if (lost)
    tellReturn()
}

globalThis.addEventListener?.('online', tellReturn)
