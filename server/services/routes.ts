import type { WayStep } from '@contract/calls/task'
import type { Point } from '@contract/records/point'
import { distance } from '@contract/records/point'
import { chance } from '../chance'
import { leastByRoad } from './divides'
import { resolveCity } from './gazetteer/cities'
import { nearbySights } from './gazetteer/search'
import { distanceText } from './geometry'
import { isOverSea } from './islands'
import { overLand } from './mountains'

export interface Route {
  minutes: number
  metres: number
  /** Yuan, 0 when the way costs no fare. */
  price: number
  line: Point[]
  /** Reckoned, not measured. */
  isEstimate: boolean
  steps?: WayStep[]
}

export interface Router {
  /** Nothing when no way of this kind leads there. */
  route: (from: Point, to: Point, kind: string) => Promise<Route | undefined>
}

interface Travel {
  reach: number
  minutes: (km: number) => number
  price?: (km: number) => number
  vehicle?: 'BUS' | 'SUBWAY' | 'RAIL'
  name?: string
}

const travels: Record<string, Travel> = {
  walking: { reach: 60, minutes: km => km * 13 },
  bicycling: { reach: 120, minutes: km => km * 4.5 },
  // Through the town, out of it, then the motorway.
  driving: { reach: 6000, minutes: km => 3 + Math.min(km, 10) * 2.2 + Math.min(Math.max(km - 10, 0), 40) * 1.1 + Math.max(km - 50, 0) * 0.67 },
  bus: { reach: 80, minutes: km => 9 + km * 3.4, price: km => km > 20 ? 5 : 2, vehicle: 'BUS', name: '公交' },
  subway: { reach: 80, minutes: km => 10 + km * 1.8, price: km => 2 + Math.min(Math.ceil(km / 7), 8), vehicle: 'SUBWAY', name: '地铁' },
  train: { reach: 6000, minutes: km => 20 + km * 0.21, price: km => Math.max(10, Math.round(km * 0.45)), vehicle: 'RAIL', name: '高铁' },
}

const subwayCities = '北京 天津 石家庄 太原 呼和浩特 沈阳 大连 长春 哈尔滨 上海 南京 无锡 徐州 常州 苏州 南通 杭州 宁波 温州 绍兴 金华 台州 合肥 芜湖 滁州 福州 厦门 南昌 济南 青岛 郑州 洛阳 武汉 长沙 广州 深圳 佛山 东莞 南宁 重庆 成都 贵阳 昆明 西安 兰州 乌鲁木齐 台北 新北 桃园 台中 高雄 香港 澳门'.split(' ').map(name => resolveCity(name)!)

/** Lines reach the built-up town, not the mountains behind it. */
const hasSubway = (point: Point) => subwayCities.some(city => distance(point, city) < 20_000)

export const localRouter: Router = { route: async (from, to, kind) => reckonRoute(from, to, kind) }

/** Over our own map: a road that winds a little, at the usual speeds. */
export function reckonRoute(from: Point, to: Point, kind: string): Route | undefined {
  const travel = Object.hasOwn(travels, kind) ? travels[kind] : undefined
  if (!travel || isOverSea(from, to) || (kind === 'subway' && ![from, to].every(hasSubway)))
    return undefined
  const line = road(from, to)
  const metres = Math.round(line.slice(1).reduce((sum, point, i) => sum + distance(line[i]!, point), 0))
  const km = metres / 1000
  if (km > travel.reach)
    return undefined
  const minutes = metres ? Math.max(1, kind === 'driving' ? leastByRoad(from, to) : 0, Math.round((kind === 'driving' ? overLand(from, to) : undefined) ?? travel.minutes(km))) : 0
  const price = travel.price?.(km) ?? 0
  const { vehicle, name = '' } = travel
  if (!vehicle)
    return { minutes, metres, price, line, isEstimate: true }
  const step: WayStep = { vehicle, vehicle_str: name, title: name, geton: stopAt(from), getoff: stopAt(to), time: durationText(minutes), distanceStr: distanceText(metres), price }
  return { minutes, metres, price, line, isEstimate: true, steps: [step] }
}

export function durationText(minutes: number): string {
  const [days, hours, rest] = [Math.floor(minutes / 1440), Math.floor(minutes % 1440 / 60), Math.round(minutes % 60)]
  return `${days ? `${days}天` : ''}${hours ? `${hours}小时` : ''}${rest || !(days || hours) ? `${rest}分钟` : ''}`
}

function stopAt(point: Point): WayStep['geton'] {
  const [nearest] = nearbySights(point, 1)
  return { title: nearest && nearest.metres < 5000 ? nearest.sight.name : '途中', location: { lat: point.latitude, lng: point.longitude } }
}

/** The same road both ways: it is bent at its middle, then each half at its own, and so on. */
function road(from: Point, to: Point): Point[] {
  const key = (point: Point) => `${point.latitude.toFixed(5)},${point.longitude.toFixed(5)}`
  const turned = key(from) > key(to)
  const [start, end] = turned ? [to, from] : [from, to]
  const away = distance(start, end)
  const depth = away < 30 ? 0 : away < 3000 ? 3 : away < 50_000 ? 4 : 6
  // Through a town one drives a third more than straight on, across the country a sixth.
  const winding = away < 3000 ? 0.82 : away < 20_000 ? 0.72 : away < 50_000 ? 0.6 : 0.42
  const bend = (a: Point, b: Point, level: number): Point[] => {
    if (!level)
      return [b]
    const swing = (chance(`${key(a)}>${key(b)}`) - 0.5) * winding
    const middle = {
      latitude: (a.latitude + b.latitude) / 2 + (b.longitude - a.longitude) * swing,
      longitude: (a.longitude + b.longitude) / 2 - (b.latitude - a.latitude) * swing,
    }
    return [...bend(a, middle, level - 1), ...bend(middle, b, level - 1)]
  }
  const line = [start, ...bend(start, end, depth)]
  return turned ? line.reverse() : line
}
