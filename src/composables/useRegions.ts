import type { AreaOption, AreaTree } from '@contract/calls/address'
import { shallowRef } from 'vue'
import { named } from '@/utils/core/fun'

const toOptions = (options: AreaOption[] = []) => options.map(({ label }) => ({ text: label, value: label }))

/** Wheels of provinces, cities and districts, each of which follows from the one before it. */
export function useRegions({ whole }: { /** Stands before a city's districts and means all of it. */ whole?: string } = {}) {
  const tree = shallowRef<AreaTree>()

  /** False when the line is lost. */
  async function load(): Promise<boolean> {
    const reply = tree.value ? undefined : await named('address.area')
    if (reply?.code === 1)
      tree.value = reply.data
    return tree.value !== undefined
  }

  function columns([province, city]: string[]) {
    const { provinceData = [], cityData = [], areaData = [] } = tree.value ?? {}
    const at = Math.max(0, provinceData.findIndex(({ label }) => label === province))
    const cities = cityData[at] ?? []
    const areas = areaData[at]?.[Math.max(0, cities.findIndex(({ label }) => label === city))]
    return [toOptions(provinceData), toOptions(cities), [...whole ? [{ text: whole, value: '' }] : [], ...toOptions(areas)]]
  }

  return { load, columns }
}
