/*
 * Serves the map: city lists, a place search and the route between two points. The search joins
 * places added by users with those of the map service, while a route comes from the router and is
 * put into numbers and readable texts.
 */
import type { taskCalls } from '@contract/calls/task'
import type { Handlers } from './handler'
import { addedSpots } from '../data/places/addedSpots'
import { addressed } from '../planner/names/addressed'
import { services } from '../services'
import { cityIndex, hotCities, knownCityIndex, resolveCity } from '../services/gazetteer/cities'
import { distanceText, packLine, parsePair } from '../services/geometry'
import { joinSpots } from '../services/joinSpots'
import { durationText } from '../services/routes'
import { decoded } from './decoded'
import { ok, refuse } from './handler'

export const taskHandlers: Handlers<typeof taskCalls> = {
  'task/Map getCityList': (_, { group }) => ok(group ? knownCityIndex : cityIndex),
  'task/Map getHotCityList': () => ok(hotCities),

  'task/Map getMapList': async ({ db }, { region, keyword }) => {
    // For 浙江省,杭州市 the city decides; for 浙江省 alone the city is '' and the province is resolved
    // instead.
    const [province = '', city = ''] = region.split(',')
    const wanted = { text: decoded(keyword), city: resolveCity(city || province), province }
    const [added, found] = await Promise.all([addedSpots(db, wanted.text), services.places.search(wanted)])
    const data = joinSpots(added, found, wanted).map(({ label: _, ...place }) => place)
    // When nothing is found, addressed gets the search text to work out what to look around for.
    return ok({ data, around: data.length ? undefined : addressed(wanted.text) })
  },

  'task/Map aiFileTime': async (_, { from, to, group, showPolyline }) => {
    const route = await services.router.route(parsePair(from), parsePair(to), group)
    if (!route)
      return refuse('没有找到合适的路线')
    const { minutes, metres, price, line, steps } = route
    // Spreading a false or undefined value adds nothing, so polyline and step_line are absent
    // unless asked for or available.
    return ok({
      time: minutes,
      timeStr: durationText(minutes),
      distance: metres,
      distanceStr: distanceText(metres),
      price,
      ...showPolyline && { polyline: packLine(line) },
      ...steps && { step_line: steps },
    })
  },
}
