import type { systemCalls } from '@contract/calls/system'
import type { Handlers } from './handler'
import { randomInt } from 'node:crypto'
import { pictures } from '../pictures/urls'
import { sights } from '../services/gazetteer/tables'
import { ok } from './handler'

const covers = sights.filter(({ hot }) => hot >= 90)

export const systemHandlers: Handlers<typeof systemCalls> = {
  'system/Image randPlanImg': () => ok(pictures.place(covers[randomInt(covers.length)]!.id)),
}
