import type { OpenCity } from '@contract/records/city'
import { names } from '../../planner/names/dictionary'
import { simplified } from '../../simplified'
import { areas } from './areas'
import { openCities, searchCities } from './cities'
import { sightsMeant } from './search'

/** What people write behind a name when they look for plans and tips. */
const addition = /(?:[\s的]|[一二两三四五六七八九十几\d]{1,2}(?:[天日晚夜]|日游)|周末|自由行|自驾|旅[游行]|游[玩记]|攻略|路线|线路|行程|计划|安排|推荐|指南|锦囊|必[吃去玩]|好[吃玩]|怎么玩|[玩吃]什么|去哪|景点|美食|小吃|特产|住宿|酒店|民宿|地图|亲子|穷游|拍照|打卡|游)$/

function withoutAdditions(text: string): string {
  const shorter = text.replace(addition, '')
  return shorter === text ? text : withoutAdditions(shorter)
}

/** 桂林 for 桂林攻略, 桂林三天 and 桂林美食; whatever names no place stays as it stands. */
export function subjectOf(text: string): string {
  const subject = withoutAdditions(simplified(text.trim().slice(0, 50)))
  return names.get(subject.toLowerCase())?.some(({ kind }) => kind !== 'dish') ? subject : text
}

/** The cities that a text names, or else those in which it lies, the most famous first. */
export function citiesMeant(text: string): OpenCity[] {
  const subject = subjectOf(text).trim().toLowerCase()
  const named = searchCities(openCities, subject)
  if (named.length || subject.length < 2)
    return subject ? named : []
  const codes = (names.get(subject) ?? []).flatMap((one) => {
    if (one.kind === 'city' || one.kind === 'town')
      return one.city.code
    return one.kind === 'region' ? one.cities.map(({ code }) => code) : []
  })
  const districts = areas.filter(({ name }) => name.startsWith(subject))
  const found = new Set([...codes, ...(codes.length ? [] : districts.length ? districts : sightsMeant(subject)).map(({ city_code }) => city_code)])
  return openCities.filter(({ code }) => found.has(code))
}
