import { lineIsBack } from './line'
import { doubtLine } from './network'

/** A part of the app that is missing although the server answers belongs to an older one. */
const tries = 3

/** Code that is needed to show something. What a lost line has held up comes when that is back; nothing when it can't be had. */
export async function fetchPart<Part>(load: () => Promise<Part>): Promise<Part | undefined> {
  for (let left = tries; left > 0; left--) {
    const part = await load().catch(() => undefined)
    if (part)
      return part
    doubtLine()
    await lineIsBack()
  }
}
