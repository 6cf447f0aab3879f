import type { City } from '@contract/records/city'
import type { Point } from '@contract/records/point'
import { distance } from '@contract/records/point'
import { simplified } from '../../simplified'
import { cities, provinces, resolveCity } from '../gazetteer/cities'

/** What a map service says of where a place belongs; what stands at which rank differs from town to town. */
interface Ranks { countrycode?: string, state?: string, county?: string, city?: string, district?: string }

interface Region { province: string, city: string, district: string }

const here = new Set(['CN', 'HK', 'MO', 'TW'])

/** Names may come in two scripts, such as 西藏自治区 / བོད་རང་སྐྱོང་ལྗོངས།. */
const chinese = (name = '') => /\p{Script=Han}+/u.exec(name)?.[0] ?? ''

/** Province and city as the app's own table names them; nothing for a place outside China. */
export function regionOf({ countrycode, ...ranks }: Ranks, point: Point): Region | undefined {
  if (countrycode && !here.has(countrycode.toUpperCase()))
    return undefined
  const [state, county, city, district] = [ranks.state, ranks.county, ranks.city, ranks.district].map(chinese) as [string, string, string, string]
  const start = simplified(state).slice(0, 2)
  const province = start ? provinces.find(({ province }) => province.startsWith(start))?.province : undefined

  const fits = (found: City | null) => found && (!province || found.province === province) ? found : undefined
  const known = (name: string) => fits(resolveCity(simplified(name)))
  const own = known(city) ?? known(county) ?? known(province ?? '') ?? (province || countrycode ? nearestCity(province, point) : undefined)
  if (!own)
    return undefined
  const parts = [district, county, city].filter(name => name && known(name) !== own)
  return { province: own.province, city: own.name, district: parts.find(name => /[区县市旗區縣]$/.test(name)) ?? parts[0] ?? '' }
}

/** For towns that the table doesn't have. */
function nearestCity(province: string | undefined, point: Point): City | undefined {
  return cities.filter(city => !province || city.province === province).sort((a, b) => distance(a, point) - distance(b, point))[0]
}
