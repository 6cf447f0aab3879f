import type { Sight } from '../../services/gazetteer/tables'
import type { DayWeather } from '../../services/weather'
import type { Wish } from '../wish'
import type { Area } from './areas'
import { localWeather } from '../../services/weather'

const MOST_BOOKINGS = 5
const high = ['拉萨', '丽江', '西宁']
const border = ['香港', '澳门']

/** The sentence of a note that asks to book. */
function bookingOf({ name, note }: Sight): string | undefined {
  const sentence = note.split(/[。，]/).find(part => /预约|提前.*[约抢买订放]|早[约抢订]|限量/.test(part))
  return sentence && `预约${name}：${sentence.trim()}`
}

/** The usual weather of the season. */
async function weatherOf({ city }: Area, { season }: Wish, now: Date): Promise<DayWeather[]> {
  const { days } = await localWeather.forecast(city, new Date(Date.UTC(now.getUTCFullYear(), season.month - 1, 15)))
  return days
}

/** Nobody walks in the sun at noon. */
const HOT = 31
export async function isHot(area: Area, wish: Wish, now: Date): Promise<boolean> {
  const days = await weatherOf(area, wish, now)
  return days.reduce((sum, { max_degree }) => sum + max_degree, 0) / days.length >= HOT
}

/** What to see to before leaving. */
export async function checklist(areas: readonly Area[], seen: readonly Sight[], wish: Wish, now: Date): Promise<string[]> {
  const { company } = wish
  const names = areas.map(area => area.name)
  const degrees = (await Promise.all(areas.map(area => weatherOf(area, wish, now)))).flat()
  const coldest = Math.min(...degrees.map(day => day.min_degree))
  const warmest = Math.max(...degrees.map(day => day.max_degree))
  return [
    names.some(name => border.includes(name)) ? '港澳通行证和签注' : '身份证',
    ...seen.flatMap(sight => bookingOf(sight) ?? []).slice(0, MOST_BOOKINGS),
    ...coldest < 0 ? ['羽绒服、手套和暖宝宝'] : coldest < 12 ? ['早晚穿的厚外套'] : [],
    ...warmest > 27 ? ['防晒霜、帽子和水杯'] : [],
    '雨伞和充电宝',
    ...seen.some(({ label }) => label === '海滩') && warmest > 24 ? ['泳衣、拖鞋和防水袋'] : [],
    ...names.some(name => high.includes(name)) ? ['防高反的药，头两天别跑别洗热水澡'] : [],
    ...company.children ? ['孩子的证件、水壶和替换衣服'] : [],
    ...company.elders ? ['老人的常用药和优待证'] : [],
  ]
}
