import type { Stop } from '@/components/plan-map/stops'
import { reactive } from 'vue'
import { api } from '@/utils/core/fun'

/** Where the reader has checked in: as the plan says, until the server has said it of the very place. */
export function useVisits() {
  const answers = reactive(new Map<string, boolean>())

  async function ask({ id, name, data }: Stop) {
    // Plans of long ago name a region in the words of the place search.
    const { province, city, province_name = province, city_name = city } = data as Record<string, string | undefined>
    const reply = await api.post('map.location.Collect', 'userIsCommentList', { location_list: [{ type: 'name', province_name, city_name, name: data.name || name }] })
    const [answer] = reply.code === 1 ? reply.data : []
    if (answer)
      answers.set(id, answer.is_comment)
  }

  return { ask, isVisited: ({ id, isVisited }: Stop) => answers.get(id) ?? Boolean(isVisited) }
}
