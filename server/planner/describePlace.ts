import type { PlaceDetail } from '@contract/records/place'
import type { ModelSettings } from './model/ask'
import { distance } from '@contract/records/point'
import { z } from 'zod'
import { resolveCity, sightsOf } from '../services/gazetteer/cities'
import { distanceText } from '../services/geometry'
import { ask, hasReadyModel } from './model/ask'

const written = z.object({ paragraphs: z.array(z.string().trim().min(1).max(600)).min(1).max(6) })

const task = `你为旅行应用写地点介绍。根据给出的资料，用平实的中文写两到四段，每段不超过120字：是什么地方，有什么可看，怎么安排。
只写你确定的事，不编造票价、时间和数字；不了解这个地方时回答空列表。只回答 JSON：{"paragraphs": ["…"]}`

export const escaped = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;')
const toHtml = (paragraphs: string[]) => paragraphs.map(text => `<p>${escaped(text)}</p>`).join('')

const NEAR = 3000

/** What the app itself knows; nothing for places that users added without a word. */
function known(place: PlaceDetail): string[] {
  if (!place.hot_note)
    return []
  const city = resolveCity(place.city_name)
  const near = city
    ? sightsOf(city.code)
        .filter(sight => sight.name !== place.name && sight.label !== '车站' && sight.label !== '机场')
        .map(sight => ({ name: sight.name, metres: distance(sight, place) }))
        .filter(({ metres }) => metres < NEAR)
        .sort((a, b) => a.metres - b.metres)
        .slice(0, 3)
    : []
  const visit = [
    place.address && `${place.name}在${place.city_name}${place.area_name}${place.address}。`,
    place.need_time_str && `看一遍大约需要${place.need_time_str}。`,
    place.tickets_info && `${place.tickets_info}，出发前请再确认。`,
  ].filter(Boolean).join('')
  const around = near.length ? `附近还有${near.map(({ name, metres }) => `${name}（${distanceText(metres)}）`).join('、')}，可以安排在同一天。` : ''
  return [place.hot_note, visit, around].filter(Boolean)
}

/** Introduces a place as HTML; empty where nothing is known of it. */
export async function describePlace(settings: ModelSettings, place: PlaceDetail): Promise<string> {
  if (!await hasReadyModel(settings))
    return toHtml(known(place))
  const { name, province_name, city_name, area_name, address, hot_note, tickets_info, need_time_str } = place
  const facts = JSON.stringify({ name, province_name, city_name, area_name, address, hot_note, tickets_info, need_time_str })
  const answer = await ask(settings, task, facts, written).catch(() => undefined)
  return toHtml(answer?.paragraphs ?? known(place))
}
