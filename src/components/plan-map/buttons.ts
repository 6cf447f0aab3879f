/*
 * Turns the state of a plan's map into descriptions of the buttons beside it. Texts and `on` are
 * read from the state when a function is called and don't change afterwards, so the list has to be
 * built again after a change, while `run` works on the live state. What needs the map itself goes
 * through the optional `view`; without one those steps do nothing.
 */
import type { Component } from 'vue'
import type { PlanMapState } from './usePlanMap'
import IconMix from '~icons/lucide/layers-2'
import IconMine from '~icons/lucide/locate-fixed'
import IconPlace from '~icons/lucide/map-pin'
import IconLine from '~icons/lucide/route'
import IconWords from '~icons/lucide/text-quote'
import IconFood from '~icons/lucide/utensils'

export interface MapButton {
  text: string
  icon: Component
  /** Lit while what it switches is on. */
  on?: boolean
  run: () => unknown
}

/** What every map of a plan offers. */
export function usualButtons(map: PlanMapState, view?: { refreshMap: () => void, userLocation: () => unknown }): MapButton[] {
  function abbreviationChange() {
    // The state comes out of `proxyRefs`, so a plain assignment sets the ref behind it.
    map.abbreviationShow = !map.abbreviationShow
    // Comes after the switch, so that the map is redrawn with the new value.
    view?.refreshMap()
  }

  return [
    { text: map.abbreviationShow ? '详细' : '缩略', icon: IconWords, on: map.abbreviationShow, run: abbreviationChange },
    { text: '连线', icon: IconLine, on: map.linkShow, run: () => { map.linkShow = !map.linkShow } },
    { text: '我的', icon: IconMine, run: () => view?.userLocation() },
  ]
}

/** Which stops it shows. */
export function classButtons(map: PlanMapState): MapButton[] {
  // The mix has a flag of its own, so its button can be lit together with one of the other two.
  // Food stays unlit when `classChange` finds no food stop and leaves `classCurrent` at 0.
  return [
    { text: '地点>', icon: IconPlace, on: !map.classCurrent, run: () => map.classChange('location') },
    { text: '美食>', icon: IconFood, on: map.classCurrent === 1, run: () => map.classChange('delicacy') },
    { text: '混合', icon: IconMix, on: map.mixShow, run: map.mixShowChange },
  ]
}
