import type { PlanItemRecord } from '@contract/records/plan'
import type { Stop } from './stops'
import type { MapMarker } from '@/kit/map'
import { computed, proxyRefs, ref } from 'vue'
import { toast } from '@/kit'
import { gatherStops } from './stops'
import { useLines } from './useLines'

export interface StopMarker extends MapMarker {
  stop: Stop
  /** In a red badge; an empty one is grey. */
  badge?: number | ''
}

const icons = { place: 'place', linked: 'link', food: 'food' }

/** Stops without a position have no marker. */
export function markersOf(stops: readonly Stop[], badgeOf: (stop: Stop, at: number) => StopMarker['badge'] = () => undefined): StopMarker[] {
  return stops.filter(stop => stop.point).map((stop, at) =>
    ({ ...stop.point!, id: stop.id, name: stop.name, stop, badge: badgeOf(stop, at), icon: `/static/images/marker/${icons[stop.kind]}.svg`, width: 20, height: 20 }))
}

/** What a plan's map shows of the given items, as the buttons beside it have it. */
export function usePlanMap(items: () => readonly PlanItemRecord[], isShown: () => boolean, noFood = '该天暂无美食地点') {
  /** Places or food, on the map and in the list. */
  const classCurrent = ref<0 | 1>(0)
  /** Both on the map, whatever the list shows. */
  const mixShow = ref(false)
  /** The choice of these is open. */
  const classMode = ref(false)
  /** Callouts with their names alone. */
  const abbreviationShow = ref(false)

  const classData = computed(() => gatherStops(items()))
  const { linkShow, lineMode, ways, lines } = useLines(() => classData.value.places, isShown)

  const markers = computed(() => {
    const { places, linked, food } = classData.value
    const shown = mixShow.value ? [...places, ...linked, ...food] : classCurrent.value ? food : [...places, ...linked]
    return markersOf(shown, ({ kind }, at) => kind === 'place' ? at + 1 : undefined)
  })

  function classChange(kind: 'location' | 'delicacy') {
    if (kind === 'location')
      classCurrent.value = 0
    else if (classData.value.food.length)
      classCurrent.value = 1
    else
      toast(noFood)
    classMode.value = false
  }

  function mixShowChange() {
    mixShow.value = !mixShow.value
    classMode.value = false
  }

  return proxyRefs({ classCurrent, mixShow, classMode, abbreviationShow, classData, linkShow, lineMode, ways, lines, markers, classChange, mixShowChange })
}

export type PlanMapState = ReturnType<typeof usePlanMap>
