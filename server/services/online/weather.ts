import type { DayWeather, WeatherService } from '../weather'
import { chinaDay } from '@contract/momentText'
import { z } from 'zod'
import { localWeather } from '../weather'
import { toOutside } from './datum'
import { wayTo } from './way'

/** Names that the app has pictures for, by the weather codes of the WMO. */
const names: Record<number, string> = {
  0: '晴',
  1: '晴',
  2: '多云',
  3: '阴',
  45: '雾',
  48: '雾',
  51: '小雨',
  53: '小雨',
  55: '小雨',
  56: '雨夹雪',
  57: '雨夹雪',
  61: '小雨',
  63: '中雨',
  65: '大雨',
  66: '雨夹雪',
  67: '雨夹雪',
  71: '小雪',
  73: '中雪',
  75: '大雪',
  77: '小雪',
  80: '阵雨',
  81: '阵雨',
  82: '强阵雨',
  85: '阵雪',
  86: '阵雪',
  95: '雷阵雨',
  96: '雷阵雨',
  99: '雷阵雨',
}

const numbers = z.array(z.number().nullable())
const answer = z.object({
  current: z.object({ temperature_2m: z.number(), weather_code: z.number() }),
  daily: z.object({ time: z.array(z.iso.date()), weather_code: numbers, temperature_2m_max: numbers, temperature_2m_min: numbers }),
})
type Answer = z.infer<typeof answer>

/** Yesterday and the next three days: what a card shows. */
const FEWEST = 4
const HOUR = 3_600_000
const DAY = 24 * HOUR
const nameOf = (code: number) => names[code] ?? '多云'

function daysOf({ time, weather_code, temperature_2m_max, temperature_2m_min }: Answer['daily']): DayWeather[] {
  const days = time.map((date, i): DayWeather | undefined => {
    const [, month, day] = date.split('-').map(Number)
    const [code, max, min] = [weather_code[i], temperature_2m_max[i], temperature_2m_min[i]]
    return code == null || max == null || min == null
      ? undefined
      : { time: `${month}月${day}日`, day_weather: nameOf(code), min_degree: Math.round(min), max_degree: Math.round(max) }
  })
  // The last day may still be open; one that is missing in the middle would put the others under a wrong name.
  const gap = days.indexOf(undefined)
  // An answer may be from before midnight, and in the far west the day before isn't over yet.
  const yesterday = Math.max(0, time.indexOf(chinaDay(Date.now() - DAY)))
  return days.slice(yesterday, gap < 0 ? undefined : gap) as DayWeather[]
}

/** Measured weather and its forecast. */
export function onlineWeather(address: string): WeatherService {
  const { ask } = wayTo('Weather (WEATHER_URL)', { holds: HOUR })

  return {
    async forecast(city) {
      const { latitude, longitude } = toOutside(city)
      const query = new URLSearchParams({
        latitude: latitude.toFixed(2),
        longitude: longitude.toFixed(2),
        current: 'temperature_2m,weather_code',
        daily: 'weather_code,temperature_2m_max,temperature_2m_min',
        past_days: '1',
        forecast_days: '7',
        timezone: 'auto',
      })
      const found = await ask(`${address}/v1/forecast?${query}`, answer)
      const days = found ? daysOf(found.daily) : []
      if (!found || days.length < FEWEST)
        return localWeather.forecast(city)
      const { temperature_2m, weather_code } = found.current
      return { isEstimate: false, now: { weather: nameOf(weather_code), degree: Math.round(temperature_2m) }, days }
    },
  }
}
