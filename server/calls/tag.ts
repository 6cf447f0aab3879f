import type { tagCalls } from '@contract/calls/tag'
import type { Handlers } from './handler'
import { openCities, shortName } from '../services/gazetteer/cities'
import { placeLabels, trafficLabels } from '../services/labels'
import { ok } from './handler'

export const tagHandlers: Handlers<typeof tagCalls> = {
  'tag/Search getListImg': () => ok(openCities.slice(0, 12).map(city => ({
    name: shortName(city),
    image: city.page_top_image,
    scenic_note: city.scenic_note,
    views: city.views,
    city_code: city.city_code,
  }))),
  'tag/Info getSysTagAll': () => ok({ location: placeLabels, traffic: trafficLabels }),
}
