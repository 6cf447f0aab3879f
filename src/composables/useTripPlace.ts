import type { TripPlace } from '@contract/records/place'
import { position } from '@/kit'
import { map } from '@/utils/core/fun'
import { usePlacePick } from './usePick'

export const nowhere: TripPlace = { province_name: '', city_name: '', area_name: '', address: '', address_name: '', latitude: '', longitude: '' }

/**
 * Where something was: as the phone finds it, as the user picks it, or left out.
 * A `precise` one keeps the address beside the name. What is found late never takes the place of what he has chosen.
 */
export function useTripPlace(place: () => TripPlace, change: (fields: Partial<TripPlace>) => void, { precise = false } = {}) {
  let isChosen = false

  /** Says what stands at the position; a name that is there already stays. */
  async function name() {
    const found = await map.gpsDecode(Number(place().latitude), Number(place().longitude))
    if (found.code !== 1 || isChosen)
      return
    const { province, city, district } = found.data
    change({ province_name: province, city_name: city, area_name: district, address: found.address || found.title, address_name: place().address_name || found.title })
  }

  async function find() {
    if (isChosen || place().longitude !== '')
      return
    const here = await position()
    if (!here.ok || isChosen)
      return
    change(here.value)
    await name()
  }

  const choose = usePlacePick(({ title = '', address, province = '', city = '', district = '', location }) => {
    isChosen = true
    change({
      ...{ address_name: title, address: (precise && address) || title, province_name: province, city_name: city, area_name: district },
      latitude: Number(location?.lat) || '',
      longitude: Number(location?.lng) || '',
    })
  })

  function clear(fields: Partial<TripPlace> = nowhere) {
    isChosen = true
    change(fields)
  }

  /** For the next record: where the phone is counts again. */
  const begin = () => { isChosen = false }

  return { name, find, choose: () => choose(), clear, begin }
}
