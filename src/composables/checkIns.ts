import type { LocationValue, PlanContent, PlanItemRecord } from '@contract/records/plan'
import { api, isLost } from '@/utils/core/fun'

interface Spot {
  /** The day, the item in it, and the item linked under that, or -1. */
  current: number
  index: number
  linkIndex: number
}

/** How the server is to find the place: by its number, else by its names. */
function mention({ locationId = 0, data }: LocationValue, spot: Spot) {
  if (locationId > 0)
    return { type: 'id' as const, id: locationId, ...spot }
  // Plans of long ago name a place in the words of the place search.
  const { province, province_name, city, city_name, name, title } = data as Record<string, string | undefined>
  return { type: 'name' as const, province_name: province || province_name || '', city_name: city || city_name || '', name: name || title || '', ...spot }
}

function placesOf({ type, value, link }: PlanItemRecord, current: number, index: number) {
  if (type !== 'location')
    return []
  return [
    mention(value, { current, index, linkIndex: -1 }),
    ...link.flatMap((item, linkIndex) => item.type === 'location' ? mention(item.value, { current, index, linkIndex }) : []),
  ]
}

/** The plan's days with the mark that each place is said to have; what has no news stays the same object. */
function marked(content: PlanContent, markOf: (place: LocationValue, current: number, index: number, linkIndex: number) => boolean | undefined): PlanContent {
  const markedItem = <Item extends { type: string, value: object }>(item: Item, ...spot: [current: number, index: number, linkIndex: number]): Item => {
    if (item.type !== 'location')
      return item
    const place = item.value as LocationValue
    const is_comment = markOf(place, ...spot)
    return is_comment === undefined || is_comment === Boolean(place.is_comment) ? item : { ...item, value: { ...place, is_comment } }
  }
  const list = content.list.map((day, current) => {
    const componentList = day.componentList.map((item, index) => {
      const link = item.link.map((linked, linkIndex) => markedItem(linked, current, index, linkIndex))
      const own = markedItem(item, current, index, -1)
      return link.some((linked, i) => linked !== item.link[i]) ? { ...own, link } : own
    })
    return componentList.some((item, i) => item !== day.componentList[i]) ? { ...day, componentList } : day
  })
  return list.some((day, i) => day !== content.list[i]) ? { ...content, list } : content
}

/** The plan's days with the places marked that the reader has been to. Nothing when the line was lost. */
export async function markCheckIns(content: PlanContent): Promise<PlanContent | undefined> {
  const location_list = content.list.flatMap((day, current) => day.componentList.flatMap((item, index) => placesOf(item, current, index)))
  if (!location_list.length)
    return content
  const reply = await api.post('map.location.Collect', 'userIsCommentList', { location_list })
  if (reply.code !== 1)
    return isLost(reply) ? undefined : content
  const been = new Map(reply.data.map(({ current, index, linkIndex, is_comment }) => [`${current}/${index}/${linkIndex}`, is_comment]))
  return marked(content, (_, ...spot) => been.get(spot.join('/')))
}

const nameOf = ({ name, latitude, longitude }: LocationValue) => `${name} ${latitude} ${longitude}`

/** After a change of the plan its places keep the marks that they had, until these are looked up again. */
export function keepCheckIns(content: PlanContent, before: PlanContent): PlanContent {
  const known = before.list.flatMap(day => day.componentList.flatMap(item => [item, ...item.link]))
  const been = new Set(known.map(item => item.type === 'location' && item.value.is_comment && nameOf(item.value)))
  return marked(content, place => been.has(nameOf(place)) || undefined)
}
