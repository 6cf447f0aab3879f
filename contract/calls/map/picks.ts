import type { MapPlace } from '../../records/place'
import { z } from 'zod'
import { call, id, page, search } from '../../call'

/** A place as somebody picked it; what else its source knew of it comes along. */
const pickedPlace = z.looseObject({ title: z.string().max(200) })
export type PickedPlaceRecord = Partial<MapPlace> & { title: string }

/** The places that a user picked lately. */
export const mapPickCalls = {
  'map/Log addLog': call({ name: z.string().max(200), data: pickedPlace }).answers<boolean>(),
  'map/Log getLog': call({ page, search }).answers<{ id: number, data: PickedPlaceRecord }[]>(),
  'map/Log removeLog': call({ id }).answers<boolean>(),
}
