import type { City } from '@contract/records/city'
import type { Aim, Place } from './aims'
import { citiesOf } from './aims'

/** 成都进出，川西5天 and 成都进成都出: the town where a round begins and ends. Nobody stays for that, as long as there is anything else to go to. */
export const gatewayOf = (places: readonly Place[]): Place | undefined => places.find(({ word, role, days }) => !days && (role === 'g' || (role === 'i' && places.some(other => other.role === 'o' && other.word === word))) && places.some(other => other.word !== word))

/** 广州进出，张家界4天: he comes from another part of the country. */
export function homeAt(gateway: Place | undefined, places: readonly Place[]): City | undefined {
  const [city] = gateway ? citiesOf(gateway.named) : []
  return places.some(place => (place.word !== gateway?.word || place.role === '+') && citiesOf(place.named).some(({ province }) => province === city?.province)) ? undefined : city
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
