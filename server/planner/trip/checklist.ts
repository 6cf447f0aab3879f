import type { Sight } from '../../services/gazetteer/tables'
import type { DayWeather } from '../../services/weather'
import type { Wish } from '../wish'
import type { Area } from './areas'
import { heightOf, localWeather } from '../../services/weather'
import { climbs } from '../days/habits'
import { highest, THIN } from './heights'
import { plainName } from './texts'

const border = ['香港', '澳门']

/** Whether the note asks to book, and how long before: the rest is told at the place. */
function bookingOf(sight: Sight): string | undefined {
  const sentence = sight.note.split(/[。，]/).find(part => /预约|提前.*[约抢买订放]|早[约抢订]|限量/.test(part))
  const [early] = sentence?.match(/提前[^，。]{0,2}[天周月]/) ?? []
  return sentence && `预约${plainName(sight)}${early ? `（${early}）` : ''}`
}

/** The usual weather of the season. */
async function weatherOf({ city }: Area, { season }: Wish, now: Date): Promise<DayWeather[]> {
  const { days } = await localWeather.forecast(city, new Date(Date.UTC(now.getUTCFullYear(), season.month - 1, 15)))
  return days
}

const mean = (numbers: readonly number[]) => numbers.reduce((sum, number) => sum + number, 0) / numbers.length

/** Nobody walks in the sun at noon. */
const HOT = 29
/** 怕热, 听说40度 */
export const fearsHeat = /怕热|太热|好热|很热|中暑|高温|酷暑|火炉|(?<!\d)(?:3[5-9]|4\d)(?:度|℃)/
export const isHot = async (area: Area, wish: Wish, now: Date) => fearsHeat.test(wish.text) || mean((await weatherOf(area, wish, now)).map(day => day.max_degree)) >= HOT

/** Beyond these by day, nobody calls it cool, or warm; the usual weather is right to some degrees alone. */
const [SWELTERING, CHILLY] = [32, 8]

/** 避暑 in a hot town, and 避寒 in a cold one: he should know before he goes. */
export async function weatherText(areas: readonly Area[], wish: Wish, now: Date): Promise<string[]> {
  const seeksCool = /避暑|凉快|凉爽|清凉/.test(wish.text)
  if (!seeksCool && !/避寒|过冬|暖和/.test(wish.text))
    return []
  const days = await Promise.all(areas.map(async area => ({ name: area.name, degrees: Math.round(mean((await weatherOf(area, wish, now)).map(day => day.max_degree))) })))
  const wrong = days.find(({ degrees }) => seeksCool ? degrees >= SWELTERING : degrees < CHILLY)
  return wrong ? [`${wrong.name}${wish.season.month}月白天一般${wrong.degrees}度上下，算不上${seeksCool ? '凉快' : '暖和'}`] : []
}

/** A thousand metres higher, it is so much colder. */
const COLDER = 6

/** Degrees by day, from which people go into the water. */
const WARM_SEA = 21

/** What to wear: by the nights of the coldest place and the days of the warmest one. */
async function clothes(areas: readonly Area[], seen: readonly Sight[], wish: Wish, now: Date): Promise<string[]> {
  const days = await Promise.all(areas.map(area => weatherOf(area, wish, now)))
  const top = highest(areas, seen)
  const climb = Math.max(0, top / 1000 - Math.max(...areas.map(({ city }) => heightOf(city))))
  const coldest = Math.min(...days.map(days => mean(days.map(day => day.min_degree)))) - climb * COLDER
  const warmest = Math.max(...days.map(days => mean(days.map(day => day.max_degree))))
  const isSwum = seen.some(({ label }) => label === '海滩') && warmest > WARM_SEA
  return [
    ...coldest < -4 ? ['羽绒服、手套和暖宝宝'] : coldest < 5 ? ['厚外套和保暖内衣'] : coldest < 13 ? ['早晚穿的外套'] : [],
    ...warmest > 27 || top >= THIN || isSwum ? ['防晒霜、帽子和墨镜'] : [],
    ...days.flat().some(({ day_weather }) => /雨|雪/.test(day_weather)) ? ['雨伞'] : [],
    ...isSwum ? ['泳衣、拖鞋和防水袋'] : [],
  ]
}

/** What some plans need, by the words of the wish. */
const forWishes: [RegExp, string][] = [
  [/潜水|浮潜/, '潜水证和防水袋；潜完隔一天再坐飞机'],
  [/露营|帐篷/, '帐篷、防潮垫和头灯'],
  [/拍照|摄影|出片|打卡/, '相机、备用电池和上镜的衣服'],
  [/晕[车船]/, '晕车药'],
  [/外国|老外/, '护照原件，订票住店都要'],
  [/(?<!小)学生(?!时代)|研究生|刚毕业|毕业旅行|高考|[上读我]大[一二三四]/, '学生证，多数门票半价'],
]
/** And by the places in it. */
const forPlaces: [(sight: Sight) => boolean, string][] = [
  [sight => climbs.has(sight), '防滑的鞋'],
  [({ name }) => /滑雪|雪场/.test(name), '雪镜、护具和厚袜子'],
  [({ name }) => /沙漠|沙山|沙湖|沙坡头|响沙/.test(name), '防沙的头巾和鞋套'],
  [({ name, note }) => /温泉/.test(name) || /泡温泉/.test(note), '泡温泉的泳衣'],
  [({ note }) => /边防证|通行证/.test(note), '边境通行证'],
]

/** What to see to before leaving. */
export async function checklist(areas: readonly Area[], seen: readonly Sight[], wish: Wish, now: Date): Promise<string[]> {
  const { company, car, needs, text } = wish
  const papers = areas.some(({ name }) => border.includes(name)) ? '港澳通行证和签注' : '身份证'
  return [
    car ? `${papers}、驾驶证和行驶证` : papers,
    ...seen.flatMap(sight => bookingOf(sight) ?? []),
    ...await clothes(areas, seen, wish, now),
    ...forPlaces.flatMap(([fits, item]) => seen.some(fits) ? [item] : []),
    ...forWishes.flatMap(([words, item]) => words.test(text) ? [item] : []),
    ...highest(areas, seen) >= THIN ? ['防高反的药和便携氧气'] : [],
    ...company.children ? ['孩子的证件、水壶和替换衣服'] : [],
    ...company.elders ? ['老人的常用药和证件，满六十岁门票多半有优待'] : [],
    ...needs.flatMap(({ packs }) => packs ?? []),
    '充电宝和常用药',
  ]
}
