import type { City } from '@contract/records/city'
import type { Mention, Named } from '../names'
import type { Aim } from './aims'
import { cityOf } from '../../services/gazetteer/cities'

type Place = Aim & { at: number }

const before = /(?:落地|降落|飞[到抵]|集合地?点?[是：:]?)$/
const after = /^市?(?:进出|集合|碰头|落地|租车|提车|取车)/
/** 飞西宁 says where the trip begins once it is told through which part of the country it goes. */
const flies = /飞$/

const isMeeting = (start: string, end: string) => before.test(start) || after.test(end)

/** 西宁租车 is no word against 西宁. */
export const meetsAt = (text: string, { start, end }: Mention) => isMeeting(text.slice(0, start), text.slice(end))

/** The cities that the name stands for. */
const citiesOf = (named: Named): City[] => named.kind === 'region' ? named.cities : named.kind === 'sight' ? [cityOf(named.sight.city_code)] : named.kind === 'city' || named.kind === 'town' ? [named.city] : []
const isTown = ({ kind }: Named) => kind === 'city' || kind === 'town'

/** 成都进出，川西5天: the town where a round begins and ends. Nobody stays for that, as long as there is anything else to go to. */
export function gatewayOf(text: string, places: readonly Place[]): Place | undefined {
  return places.find((place) => {
    const { named, at, word = '', days } = place
    const [start, end] = [text.slice(0, at), text.slice(at + word.length)]
    const others = places.filter(other => other !== place && !(other.named.kind === 'sight' && citiesOf(other.named)[0] === citiesOf(named)[0]))
    const isTold = isMeeting(start, end) || (flies.test(start) && others.some(other => other.named.kind === 'region'))
    return isTown(named) && !days && isTold && others.length > 0
  })
}

/** 广州进出，张家界4天: he comes from another part of the country. */
export function homeAt(gateway: Place | undefined, places: readonly Place[]): City | undefined {
  const [city] = gateway ? citiesOf(gateway.named) : []
  return places.some(place => place !== gateway && citiesOf(place.named).some(({ province }) => province === city?.province)) ? undefined : city
}

/** 丹寨 is a county, of which the best place stands for the whole. */
const isCounty = ({ named, word }: Aim) => named.kind === 'sight' && !!word && named.sight.district.startsWith(word)

/** 云南的大理, 广东潮汕 and 第一次来云南，昆明5天: the province only tells where that is, and nobody wants to go round it. */
export function withoutAddresses(aims: readonly Aim[], text: string, days = Infinity): Aim[] {
  return aims.filter((aim) => {
    if (aim.named.kind !== 'region')
      return true
    const whole = citiesOf(aim.named)
    const within = aims.filter(other => other !== aim && (other.named.kind !== 'sight' || isCounty(other)) && citiesOf(other.named).every(city => whole.includes(city)))
    const [first] = within
    const isOne = first && within.every(({ named }) => citiesOf(named)[0] === citiesOf(first.named)[0])
    // 长白山延吉: one goes up the mountain, too.
    const isAddress = first && !aim.word?.endsWith('山') && ['', '的', '省'].some(joint => text.includes(`${aim.word}${joint}${first.word}`))
    return !(isOne && (isAddress || first.named.kind === 'region' || (first.days ?? 0) >= days))
  })
}
