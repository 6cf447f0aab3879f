/*
 * Checks which side of its pin arrange gives each callout, in plain pixels without a map.
 */
import { expect, it } from 'vitest'
import { arrange } from './callouts'

const view = { left: 0, top: 0, right: 390, bottom: 400 }
const at = (x: number, y: number, pin = 20) => ({ x, y, pin, width: 100, height: 30 })

// At (200, 30) a callout on top would begin at 30 - 20 - 4 - 30 = -24, above the view, so bottom
// comes next.
it.each([
  ['alone, above its pin', [at(200, 200)], ['top']],
  ['beneath the upper edge, below it', [at(200, 30)], ['bottom']],
  ['at the left edge, beside it', [at(20, 200)], ['right']],
  ['two on one spot share the sides', [at(200, 200), at(215, 200)], ['top', 'bottom']],
  ['enclosed by others, nowhere', [at(200, 178), at(200, 222), at(178, 200), at(222, 200), at(200, 200)], ['top', 'bottom', 'left', 'right', undefined]],
  ['what has no pin stays where it is and disturbs nobody', [at(200, 200, 0), at(200, 200)], ['top', 'top']],
])('%s', (_, spots, sides) => {
  expect(arrange(spots, view).map(place => place?.[0])).toEqual(sides)
})
