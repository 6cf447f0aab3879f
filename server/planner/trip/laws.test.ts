/*
 * Plans many varied trips and checks that each keeps what the traveller told. wishOf builds a wish
 * from the number of the trip, with cities, days, home, hours and requests drawn by chance, and
 * the test gives it to planWish directly, so that a request needn't be put into words and read
 * again. What breaks a law is collected as text, and the list has to be empty at the end.
 */
import type { ProposedPlace } from '@contract/records/proposal'
import type { Wish } from '../wish'
import { expect, it } from 'vitest'
import { chance } from '../../chance'
import { cityOf, resolveCity, sightsOf } from '../../services/gazetteer/cities'
import { at } from '../days/clock'
import { seenWith } from '../days/habits'
import { readWish } from '../wish'
import { planWish } from './index'

const now = new Date('2027-04-14T04:00:00Z')
const tours = '成都 重庆|西安 洛阳|杭州 苏州|南京 扬州|厦门 泉州|长沙 张家界|大理 丽江|青岛 济南|桂林 北海|大同 太原|昆明 大理 丽江|苏州 杭州 绍兴|武汉 宜昌 恩施|哈尔滨 延吉'.split('|').map(names => names.split(' '))

/** A trip through some cities, of which he has told one thing or several, as it is once it has been read. */
function wishOf(i: number): { wish: Wish, names: string[], said: string } {
  // The key joins the name of the draw with the number of the trip, so each choice is drawn apart
  // from the others.
  const random = (what: string, most: number) => Math.floor(chance(`${what} ${i}`) * most)
  const names = tours[i % tours.length]!
  // At least one day more than there are cities: 3 cities get 4 to 7 days.
  const days = names.length + 1 + random('days', 4)
  const read = readWish(`${names.join('')}${days}天`, now)
  const aims = read.aims.map(aim => ({ ...aim, days: undefined as number | undefined }))
  const home = ['郑州', '沈阳', '深圳', ''][random('home', 4)]!
  // A 0 stands for an hour that he doesn't tell, and is left out of the wish below.
  const [comes, goes] = [[0, 0, at(14), at(17)][random('comes', 4)]!, [0, 0, at(10), at(16), at(20)][random('goes', 5)]!]
  // A told stay leaves as many days as there are cities: of 5 days for 2 cities, it takes 1 to 3.
  const [tellsDays, tellsDay] = [random('stays', 3) === 0, random('day', 3) === 0]
  if (tellsDays)
    aims[0]!.days = 1 + random('stay', days - names.length)
  const sight = sightsOf(resolveCity(names[0]!)!.code).find(sight => sight.minutes < 240 && seenWith(sight) === sight && /公园|博物|寺|古/.test(sight.name))
  // A sight gets a day only where no stay was told, so the two requests can't clash. The day
  // counts from 0, so it is the first or the second.
  const on = tellsDay && !tellsDays && sight ? [{ named: { kind: 'sight' as const, sight }, word: sight.name, on: random('on', 2) }] : []
  const wish = { ...read, text: `${read.text} ${i}`, from: resolveCity(home) ?? undefined, aims: [...aims, ...on], isOrdered: random('order', 2) > 0, leavesFrom: random('end', 3) ? undefined : resolveCity(names.at(-1)!)!, hours: { arrives: comes || undefined, ...goes && { leaves: goes - 60, departs: { by: '高铁', at: goes } } } }
  return { wish, names, said: `${read.text}, ${JSON.stringify({ home, comes, goes, stay: aims[0]!.days, on: on[0]?.on, sight: on[0]?.word, isOrdered: wish.isOrdered, leavesFrom: wish.leavesFrom?.name })}` }
}

it('keeps what he told of his days, cities and hours, whatever it was', async () => {
  const broken: string[] = []
  // Each of the 14 tours comes up eight or nine times, with other draws.
  for (let i = 0; i < 120; i++) {
    const { wish, names, said } = wishOf(i)
    const { journey, note } = await planWish(wish, now)
    const days = journey.map(day => day.filter((item): item is ProposedPlace => item.type === 'location'))
    // The district goes first, so a tour city that is named there wins over the city that the
    // place belongs to.
    const cityIn = ({ city, district }: ProposedPlace) => names.find(name => district.startsWith(name)) ?? names.find(name => city.startsWith(name))
    const route = days.map(places => cityIn(places[0] ?? { city: '', district: '' } as ProposedPlace))
    // The note of a place begins with its hours, such as 09:00-10:30, which are 11 characters.
    const hours = (day: number) => days.at(day)!.map(({ note }) => note.slice(0, 11).split('-').map(time => at(Number(time.slice(0, 2)), Number(time.slice(3)))))
    const [first] = wish.aims
    const told = wish.aims.find(({ on }) => on !== undefined)
    // Most laws begin with the case in which nothing was told, and then hold by themselves. Two
    // also hold if the note owns up to a city only passed through or a sight moved to another day.
    // Who departs at 16:00 has to be done before 15:30.
    const laws: Record<string, boolean> = {
      'as many days': days.length === wish.days,
      'no other city': days.flat().every(place => cityIn(place) || wish.aims.some(({ named }) => named.kind === 'city' && cityOf(named.city.code).province === place.province)),
      'every city': names.every(name => route.includes(name) || note.includes(`${name}只够路过`)),
      'the days in the first': !first?.days || route.filter(name => name === names[0]).length === first.days,
      'the sight on its day': told?.named.kind !== 'sight' || days[told.on!]!.some(({ name }) => told.named.kind === 'sight' && name === told.named.sight.name) || note.includes('换了一天'),
      'first city': !wish.isOrdered || route[0] === names[0],
      'last city': !(wish.isOrdered || wish.leavesFrom) || [names.at(-1), undefined].includes(route.at(-1)),
      'not before he comes': !wish.hours.arrives || hours(0).every(([begins]) => begins! >= wish.hours.arrives!),
      'not after he leaves': !wish.hours.departs || hours(-1).every(([, ends]) => ends! < wish.hours.departs!.at - 30),
    }
    // The loop goes on after a broken law, so one run shows them all, each with the wish and the
    // route that broke it.
    broken.push(...Object.entries(laws).flatMap(([law, holds]) => holds ? [] : [`${law}: ${said} ${route}`]))
  }
  expect(broken).toEqual([])
}, 60_000)
