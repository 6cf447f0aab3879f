/*
 * Answers the map side of planning: how many plans touch each province or city, and which cities a
 * driven route passes. The three handlers share one source of numbers, countPlansByCity, whose map
 * is looked up by a city's short name, so gazetteer cities go through shortName before each
 * lookup. A city missing from that map counts as 0.
 */
import type { planAreaCalls } from '@contract/calls/plan/area'
import type { Handlers } from '../handler'
import { countPlansByCity } from '../../data/plans/areas'
import { services } from '../../services'
import { citiesAlong } from '../../services/gazetteer/along'
import { cities, provinces, shortName } from '../../services/gazetteer/cities'
import { distanceText, packLine, parsePair } from '../../services/geometry'
import { durationText } from '../../services/routes'
import { ok, refuse } from '../handler'

export const planAreaHandlers: Handlers<typeof planAreaCalls> = {
  'plan/Area getProvinceList': async ({ db }) => {
    const counts = await countPlansByCity(db)
    // A province's figure is the sum over its cities: counts of 2 and 3 and one city without an
    // entry give 5. The sort works on the new array that map returns, so the shared provinces list
    // keeps its order.
    return ok(provinces.map(({ code, province, latitude, longitude }) => ({
      id: Number(code),
      name: province,
      latitude,
      longitude,
      plan_count: cities.filter(city => city.province === province).reduce((sum, city) => sum + (counts.get(shortName(city)) ?? 0), 0),
    })).sort((a, b) => b.plan_count - a.plan_count))
  },

  'plan/Area getCityList': async ({ db }, { pid }) => {
    const counts = await countPlansByCity(db)
    // The gazetteer holds codes as text while pid is a number, hence the conversion. An unknown
    // pid leaves province undefined, which matches no city that has a province, so the answer is
    // an empty list and not a refusal.
    const province = provinces.find(({ code }) => Number(code) === pid)?.province
    return ok(cities.filter(city => city.province === province).map((city) => {
      const { name, latitude, longitude } = city
      return { name, latitude, longitude, plan_count: counts.get(shortName(city)) ?? 0 }
    }).sort((a, b) => b.plan_count - a.plan_count))
  },

  'plan/Area pathPlanning': async ({ db }, { from, to, group }) => {
    const route = await services.router.route(parsePair(from), parsePair(to), group)
    // Leaving here first spares the count query when there is no route to show.
    if (!route)
      return refuse('没有找到合适的路线')
    const { line, metres, minutes, isEstimate } = route
    const counts = await countPlansByCity(db)
    return ok({
      polyline: packLine(line),
      cities: citiesAlong(line).map(city => ({ name: city.name, plan_count: counts.get(shortName(city)) ?? 0 })),
      time: minutes,
      time_str: durationText(minutes),
      distance: metres,
      distanceStr: distanceText(metres),
      is_estimate: isEstimate,
    })
  },
}
