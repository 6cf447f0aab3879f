import type { Stop } from './stops'
import { pointOf } from '@contract/records/point'
import { openPlace, toast } from '@/kit'

/** Hands a stop over to the phone's map app. */
export function navigate({ name, data, point }: Pick<Stop, 'name' | 'data' | 'point'>) {
  const goal = pointOf(data) ?? point
  if (goal)
    openPlace({ ...goal, name: data.name || name, address: data.address })
  else
    toast('暂未设置定位信息')
}
