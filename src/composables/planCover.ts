import type { DayStructure } from '@contract/records/plan'
import { firstPicture } from '@contract/records/plan'
import { api } from '@/utils/core/fun'

/** The cover of a plan whose name speaks of no place: the picture of its first place, else one by chance. */
export async function planCover(list: DayStructure[] = []): Promise<string | undefined> {
  const picture = firstPicture({ list })
  if (picture)
    return picture
  const reply = await api.loginPost('system/Image', 'randPlanImg', {})
  return reply.code === 1 ? reply.data : undefined
}
