import type { City } from '@contract/records/city'
import { chance } from '../chance'
import { shortCityName } from './gazetteer/cities'

export interface DayWeather {
  /** Such as 10月3日. */
  time: string
  day_weather: string
  min_degree: number
  max_degree: number
}

interface Forecast {
  /** Reckoned from the season, not measured. */
  isEstimate: boolean
  now: { weather: string, degree: number }
  /** Yesterday, today and the six days after. */
  days: DayWeather[]
}

export interface WeatherService {
  forecast: (city: City, at?: Date) => Promise<Forecast>
}

const day = 86_400_000
const chinaTime = 8 * 3_600_000

/** Thousands of metres above the sea, where people go: the high country is cooler than its latitude. */
const provinceHeights: Record<string, number> = { 西藏自治区: 3.6, 青海省: 2.4, 云南省: 1.9, 贵州省: 1.1, 甘肃省: 1.3, 宁夏回族自治区: 1.1, 内蒙古自治区: 1, 山西省: 0.8 }
/** Of cities that lie well above or below the others of their province. */
const cityHeights = new Map(Object.entries({
  4.4: '那曲 阿里',
  3.9: '日喀则',
  3.7: '玉树 果洛',
  3.3: '甘孜 迪庆 昌都',
  3: '林芝 海北 海南 海西',
  2.8: '阿坝 甘南',
  2.4: '丽江',
  1.7: '神农架 忻州 凉山',
  1.3: '红河 文山 普洱 攀枝花 喀什 张家口 延安 榆林',
  1: '德宏 怒江 阿勒泰 乌鲁木齐 和田 巴音郭楞',
  0.7: '遵义 黔东南 黔南 伊犁 恩施',
  0.5: '西双版纳 铜仁 呼伦贝尔 兴安 赤峰 通辽 运城 临汾 承德',
}).flatMap(([height, names]) => names.split(' ').map((name): [string, number] => [name, Number(height)])))

/** Thousands of metres above the sea. */
export const heightOf = (city: City) => cityHeights.get(shortCityName(city.name)) ?? provinceHeights[city.province] ?? 0

/** What the season usually brings to a city, the same for everybody who asks. */
export const localWeather: WeatherService = {
  async forecast(city, at = new Date()) {
    const local = at.getTime() + chinaTime
    const today = Math.floor(local / day)
    const days = Array.from({ length: 8 }, (_, i) => dayWeather(city, today - 1 + i))
    const { day_weather, min_degree, max_degree } = days[1]!
    const hour = local % day / 3_600_000
    const warmth = (1 + Math.cos((hour - 14.5) / 12 * Math.PI)) / 2
    return { isEstimate: true, now: { weather: day_weather, degree: Math.round(min_degree + (max_degree - min_degree) * warmth) }, days }
  },
}

function dayWeather(city: City, dayNumber: number): DayWeather {
  const date = new Date(dayNumber * day)
  const yearDay = (dayNumber * day - Date.UTC(date.getUTCFullYear(), 0, 1)) / day
  // 1 in late July, -1 in late January.
  const summer = Math.cos((yearDay - 200) / 365 * 2 * Math.PI)
  const north = Math.max(city.latitude - 20, 0)
  const usual = 24.8 - 0.62 * north - 0.9 * Math.max(north - 22, 0) - 3 * heightOf(city) + (5 + 0.62 * north) * summer
  // Warm and cold spells last some days.
  const spell = [0, 1, 2].reduce((sum, i) => sum + chance(`${city.code} warmth ${dayNumber - i}`) - 0.5, 0) * 4

  const dry = city.latitude > 34 || city.longitude < 100
  const wetness = dry ? 0.16 + 0.14 * summer : 0.32 + 0.12 * summer
  const luck = chance(`${city.code} sky ${dayNumber}`)
  const wet = luck < wetness
  const middle = usual + spell - (wet ? 1.5 : 0)
  const half = wet ? 2.5 : 4.5
  return {
    time: `${date.getUTCMonth() + 1}月${date.getUTCDate()}日`,
    day_weather: wet ? fall(middle, luck / wetness, summer) : sky((luck - wetness) / (1 - wetness)),
    min_degree: Math.round(middle - half),
    max_degree: Math.round(middle + half),
  }
}

function fall(degree: number, strength: number, summer: number): string {
  if (degree < -1)
    return strength < 0.2 ? '中雪' : '小雪'
  if (degree < 2)
    return '雨夹雪'
  if (summer > 0.4 && strength < 0.35)
    return '雷阵雨'
  return strength < 0.5 ? '小雨' : strength < 0.8 ? '阵雨' : '中雨'
}

function sky(luck: number): string {
  return luck < 0.42 ? '晴' : luck < 0.8 ? '多云' : '阴'
}
