import { ref, watch } from 'vue'

/** Grows when the line is back after it was lost, so that whoever got nothing can ask again. */
export const lineReturns = ref(0)

export const lineIsBack = () => new Promise<unknown>(resolve => watch(lineReturns, resolve, { once: true }))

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
