/*
 * Builds groups of sights for the open cities when the module is loaded. Stations are dropped,
 * each kind picks from the rest by label, and a kind with too few sights yields no group.
 */
import type { OpenCity } from '@contract/records/city'
import { pictures } from '../pictures/urls'
import { openCities, shortName, sightsOf } from '../services/gazetteer/cities'
import { stationLabels } from '../services/labels'

const FEWEST = 3
const MOST = 12

/** What of a city is worth seeing together. Kinds are only added at the end: the groups are numbered by them. */
const kinds: { name: string, note: string, labels?: string[] }[] = [
  { name: '必看', note: '第一次来，先去这些地方' },
  { name: '老街与古镇', note: '慢慢走，边走边吃', labels: ['街区', '古镇'] },
  { name: '山水公园', note: '吹风、散步、看日落', labels: ['公园', '海滩', '观景'] },
  { name: '博物馆', note: '雨天也不怕', labels: ['博物馆'] },
  { name: '寺庙', note: '早上去，人少', labels: ['寺庙'] },
]

function groupsOf(city: OpenCity) {
  const all = sightsOf(city.code).filter(sight => !stationLabels.includes(sight.label))
  return kinds.flatMap(({ name, note, labels }, i) => {
    // The first kind has no labels and so takes from all sights. The cap keeps the first twelve in
    // the order of `sightsOf`.
    const found = (labels ? all.filter(sight => labels.includes(sight.label)) : all).slice(0, MOST)
    // The id holds the position of the kind, so a group left out makes a gap and doesn't renumber
    // the others: the third kind of a city with code 330100 gets 3301003. `found[0]` exists, as at
    // least three sights were found.
    return found.length < FEWEST
      ? []
      : { id: Number(city.code) * 10 + i + 1, cityCode: city.code, name: `${shortName(city)}${name}`, note, image: pictures.place(found[0]!.id), places: found.map(sight => sight.id) }
  })
}

export const placeGroups = openCities.flatMap(groupsOf)
