import type { taskCalls } from '@contract/calls/task'
import type { Handlers } from './handler'
import { services } from '../services'
import { cityIndex, hotCities, resolveCity } from '../services/gazetteer/cities'
import { distanceText, packLine, parsePair } from '../services/geometry'
import { timeText } from '../services/routes'
import { decoded } from './decoded'
import { ok, refuse } from './handler'

export const taskHandlers: Handlers<typeof taskCalls> = {
  'task/Map getCityList': () => ok(cityIndex),
  'task/Map getHotCityList': () => ok(hotCities),

  'task/Map getMapList': async (_, { region, keyword }) => {
    const [province = '', city = ''] = region.split(',')
    const spots = await services.places.search({ text: decoded(keyword), city: resolveCity(city || province), province })
    return ok({ data: spots.map(({ label: _, ...place }) => place) })
  },

  'task/Map aiFileTime': async (_, { from, to, group, showPolyline }) => {
    const route = await services.router.route(parsePair(from), parsePair(to), group)
    if (!route)
      return refuse('没有找到合适的路线')
    const { minutes, metres, price, line, steps } = route
    return ok({
      time: minutes,
      timeStr: timeText(minutes),
      distance: metres,
      distanceStr: distanceText(metres),
      price,
      ...showPolyline && { polyline: packLine(line) },
      ...steps && { step_line: steps },
    })
  },
}
