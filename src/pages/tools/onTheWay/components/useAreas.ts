import type { MapMarker } from '@/kit/map'
import { ref, shallowRef } from 'vue'
import { useRecord } from '@/composables/useRecord'
import { api } from '@/utils/core/fun'

interface Area { name: string, latitude: number, longitude: number, plan_count: number }

export interface AreaPin extends MapMarker, Area {
  name: string
  type: 'province' | 'urban'
  /** Of a province. */
  areaId?: number
}

function toPin({ name, latitude, longitude, plan_count }: Area, type: AreaPin['type'], areaId?: number): AreaPin {
  return { id: `${type} ${name}`, type, areaId, name, latitude, longitude, plan_count, icon: `/static/images/marker/${type === 'urban' ? 'city' : type}.svg`, width: 20, height: 20 }
}

/** The provinces with their plans, and the cities of the one that was opened last. */
export function useAreas() {
  const pins = shallowRef<AreaPin[]>([])
  const isHide = ref(false)

  const { reload: loadProvinces } = useRecord(() => api.post('plan/Area', 'getProvinceList'), (provinces) => {
    pins.value = provinces.map(province => toPin(province, 'province', province.id))
  })

  /** Answers the cities, for the map to show them. */
  async function openProvince({ areaId }: AreaPin): Promise<AreaPin[]> {
    const reply = await api.post('plan/Area', 'getCityList', { pid: areaId! })
    if (reply.code !== 1)
      return []
    const cities = reply.data.map(city => toPin(city, 'urban'))
    // A city that is a province has its pin already.
    if (cities.length > 1)
      pins.value = [...pins.value.filter(pin => pin.type === 'province'), ...cities]
    return cities
  }

  return { pins, isHide, loadProvinces, openProvince }
}
