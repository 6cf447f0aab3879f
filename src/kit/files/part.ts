import type { Component } from 'vue'
import { defineAsyncComponent } from 'vue'
import { lineIsBack } from './line'
import { doubtLine } from './network'

/** A part of the app that is missing although the server answers belongs to an older one. */
const tries = 5
/** In ms: a moment's trouble doesn't use them up. */
const pause = 3000

/** Code that is needed to show something. What a lost line has held up comes when that is back; nothing when it can't be had. */
export async function fetchPart<Part>(load: () => Promise<Part>): Promise<Part | undefined> {
  for (let left = tries; left > 0; left--) {
    const part = await load().catch(() => undefined)
    if (part)
      return part
    doubtLine()
    await Promise.all([lineIsBack(), new Promise(resolve => setTimeout(resolve, pause))])
  }
}

/** A component that stands in its place as soon as its code is there. */
export function latePart<View extends Component>(load: () => Promise<{ default: View }>): View {
  return defineAsyncComponent(async () => {
    const part = await fetchPart(load)
    if (!part)
      throw new Error('A part of the app is missing')
    return part.default
  }) as View
}
