/*
 * Gives weather cards their picture, background and data. The picture and the background both
 * follow from one lookup of the weather's name in a table. Answers are kept in a map shared by all
 * callers, as promises, so that cards asking at the same moment share one request.
 */
import type { WeatherAnswer } from '@contract/calls/tools'
import { api, time } from '@/utils/core/fun'

const names: Record<string, string[]> = {
  sun: ['晴'],
  cloud: ['多云'],
  overcast: ['阴'],
  thunder: ['雷阵雨'],
  rain: ['阵雨', '小雨', '中雨', '暴雨', '大暴雨', '特大暴雨', '强阵雨', '强雷阵雨', '雨', '大雨', '小雨-中雨', '中雨-大雨', '大雨-暴雨', '暴雨-大暴雨', '大暴雨-特大暴雨'],
  sleet: ['雨雪天气', '雨夹雪', '阵雨夹雪'],
  snow: ['雪', '阵雪', '小雪', '中雪', '大雪', '暴雪', '小雪-中雪', '中雪-大雪', '大雪-暴雪'],
}

/**
 * The whole name must match: 雷阵雨 is thunder although it ends in 阵雨, which is rain. An unlisted
 * name gives "default", which has a picture too and the cool background.
 */
const skyOf = (weather: string) => Object.keys(names).find(sky => names[sky]!.includes(weather)) ?? 'default'

export const weatherPicture = (weather: string) => `/static/images/weather/${skyOf(weather)}.svg`

export function weatherBackground(weather: string) {
  const warm = ['sun', 'cloud'].includes(skyOf(weather))
  return `linear-gradient(to right, ${warm ? '#fff7eb' : '#d9dcef'}, #fffefd)`
}

const freshFor = 10 * 60_000
const known = new Map<string, { at: number, answer: Promise<WeatherAnswer | undefined> }>()

/** A city's weather; the many cards of one plan ask for it once. What was asked yesterday begins with yesterday. */
export function weatherOf(province_name: string, city_name: string): Promise<WeatherAnswer | undefined> {
  // The day is part of the key: an answer from 23:55 is not used at 00:02, although it is just
  // seven minutes old.
  const city = `${time.today()} ${province_name} ${city_name}`
  const recent = known.get(city)
  if (recent && Date.now() - recent.at < freshFor)
    return recent.answer
  const answer = api.post('tools/Weather', 'getAddressWeather', { province_name, city_name }).then((reply) => {
    if (reply.code === 1)
      return reply.data
    // A refused question is forgotten, so the next call asks again instead of getting nothing for
    // ten minutes. Those already waiting get undefined. It runs after the entry below is set,
    // since `then` calls back later.
    known.delete(city)
  })
  // Stored before the answer is there; the ten minutes count from the question.
  known.set(city, { at: Date.now(), answer })
  return answer
}
