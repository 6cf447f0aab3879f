import type { City } from '@contract/records/city'
import type { Named } from '../names'
import type { Aim } from './aims'
import { cityOf } from '../../services/gazetteer/cities'

type Place = Aim & { at: number }

const before = /(?:落地|降落|飞[到抵]|集合地?点?[是：:]?)$/
const after = /^市?(?:进出|集合|碰头|落地|租车|提车|取车)/

const cityOfAim = (named: Named): City | undefined => named.kind === 'city' || named.kind === 'town' ? named.city : undefined
const provincesOf = (named: Named) => (named.kind === 'region' ? named.cities : named.kind === 'sight' ? [cityOf(named.sight.city_code)] : [cityOfAim(named) ?? []].flat()).map(({ province }) => province)

/** 成都进出，川西5天: the town where a round begins and ends. Nobody stays for that, as long as there is anything else to go to. */
export function gatewayOf(text: string, places: readonly Place[]): Place | undefined {
  return places.find((place) => {
    const { named, at, word = '', days } = place
    const city = cityOfAim(named)
    const isOther = (other: Place) => other !== place && !(other.named.kind === 'sight' && other.named.sight.city_code === city?.code)
    return city && !days && (before.test(text.slice(0, at)) || after.test(text.slice(at + word.length))) && places.some(isOther)
  })
}

/** 广州进出，张家界4天: he comes from another part of the country. */
export function homeAt(gateway: Place | undefined, places: readonly Place[]): City | undefined {
  const city = gateway && cityOfAim(gateway.named)
  return places.some(place => place !== gateway && provincesOf(place.named).includes(city?.province ?? '')) ? undefined : city
}

/** 云南的大理, and 第一次来云南，昆明5天: the province only tells where that is, and nobody wants to go round it. */
export function withoutAddresses(aims: readonly Aim[], text: string, days?: number): Aim[] {
  // 丹寨 is a county, of which the best place stands for the whole.
  const cityOfAim = ({ named, word }: Aim) => named.kind === 'city' || named.kind === 'town' ? named.city : named.kind === 'sight' && word && named.sight.district.startsWith(word) ? cityOf(named.sight.city_code) : undefined
  return aims.filter(({ named, word = '' }) => {
    if (named.kind !== 'region')
      return true
    const within = aims.filter(aim => named.cities.some(({ code }) => code === cityOfAim(aim)?.code))
    const [first] = within
    const isOne = first && within.every(aim => cityOfAim(aim) === cityOfAim(first))
    return !isOne || !(text.includes(`${word}${first.word}`) || text.includes(`${word}的${first.word}`) || text.includes(`${word}省${first.word}`) || (first.days && first.days >= (days ?? Infinity)))
  })
}
