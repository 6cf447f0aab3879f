import type { Sight } from './tables'
import { distance } from '@contract/records/point'
import { stationLabels } from '../labels'
import { sights, stations } from './tables'

export type Gate = Pick<Sight, 'name' | 'city_code' | 'latitude' | 'longitude' | 'label' | 'hot'>

const known: readonly Gate[] = sights.filter(({ label }) => stationLabels.includes(label))

/** People come by a station of which nothing is told where no other is near; beside one, slow trains stop there, for those who ask for it. */
const [ALONE, NEAR] = [45, 20_000]
/** In the suburbs of a city, people still go to its large station. */
const SUBURBS = 60_000

type Station = typeof stations[number]
const isBeside = (station: Station) => known.some(other => other.label === '车站' && distance(other, station) < (other.city_code === station.city_code && station.district.endsWith('区') ? SUBURBS : NEAR))

/** The stations and airports of both tables, where people come and leave. */
export const gates: readonly Gate[] = [
  ...known,
  ...stations.map(station => ({ ...station, label: '车站', hot: isBeside(station) ? 0 : ALONE })),
]
