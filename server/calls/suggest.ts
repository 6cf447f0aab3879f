/*
 * Suggests, for the cities of a plan, sights it does not mention and local dishes. The handler
 * resolves the city names and lets suggest build the cards; cities left without a card are dropped
 * from the answer.
 */
import type { suggestCalls, Suggestion } from '@contract/calls/suggest'
import type { City } from '@contract/records/city'
import type { Handlers } from './handler'
import { readTheme } from '../data/planAreas'
import { pictures } from '../pictures/urls'
import { resolveCity } from '../services/gazetteer/cities'
import { dishes, sights } from '../services/gazetteer/tables'
import { ok } from './handler'

const MISSED = 4

export const suggestHandlers: Handlers<typeof suggestCalls> = {
  'ai/Suggest getData': async ({ db, me }, { plan_id }) => {
    const plan = await readTheme(db, me?.id, plan_id)
    // A name that resolves to nothing becomes an empty list, which flatMap removes. Without a plan
    // there are no cities, so the plan! below is never reached.
    const cities = (plan?.cities ?? []).flatMap(name => resolveCity(name) ?? [])
    return ok(cities
      .map(city => ({ city_name: city.name, ai_list: suggest(city, plan!.keywords) }))
      .filter(({ ai_list }) => ai_list.length))
  },
}

/** Famous places that the plan leaves out, and what to eat between them. */
function suggest(city: City, planned: string): Suggestion[] {
  const card = { jump_type: 'path' as const, appid: '' }
  // This is a substring test on the keywords: 西湖区 in the plan also counts 西湖 as planned. The
  // filter returns a new array, so sorting leaves the shared table in its order.
  const missed = sights
    .filter(sight => sight.city_code === city.code && !['车站', '机场'].includes(sight.label) && !planned.includes(sight.name))
    .sort((a, b) => b.hot - a.hot)
    .slice(0, MISSED)
  const menu = dishes.filter(dish => dish.city_code === city.code).slice(0, 3)
  return [
    ...missed.map(({ id, name, hot, label }) => ({
      ...card,
      name,
      name_note: label,
      icon_image: pictures.place(id),
      is_hot: hot >= 90 ? 1 as const : 0 as const,
      path: `/pages/travels/location/info?id=${id}`,
    })),
    ...menu.slice(0, 1).map(({ id }) => ({
      ...card,
      name: '当地美食',
      name_note: menu.map(dish => dish.name).join('、'),
      icon_image: pictures.food(id),
      is_hot: 0 as const,
      path: `/pages/city/food?city_code=${city.code}`,
    })),
  ]
}
