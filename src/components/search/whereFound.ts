import type { Reply } from '@contract/call'
import { api } from '@/utils/core/fun'

const has = (reply: Reply<unknown[]>) => reply.code === 1 && reply.data.length > 0

/** For a term that no plan has: whether the search finds places, posts or people by it. A city that it names stands with the plans. */
export async function whereFound(term: string): Promise<'地点' | '动态' | '用户' | undefined> {
  const asked = { page: 1, search: term }
  const [cities, places, posts, people] = await Promise.all([
    api.post('city/Config', 'searchCity', { city: term }),
    api.post('map/Location', 'searchLocation', asked),
    api.post('square/Topic', 'search', asked),
    api.post('user/Common', 'searchUser', asked),
  ])
  if (cities.code === 1 && cities.data.some(({ city_name }) => city_name.startsWith(term) || term.includes(city_name.replace(/市$/, ''))))
    return undefined
  return has(places) ? '地点' : has(posts) ? '动态' : has(people) ? '用户' : undefined
}
