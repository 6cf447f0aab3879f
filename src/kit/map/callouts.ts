import type L from 'leaflet'
import type { ShallowRef } from 'vue'
import type { MapMarker, Padding } from './types'
import { onUpdated, shallowReactive, watch } from 'vue'
import { sidesOf } from './types'

/** A side of the pin, and how far above or below it the callout is moved along, as a share of its width. */
const places = [['top', 0], ['bottom', 0], ['right', 0], ['left', 0], ['top', 0.4], ['top', -0.4], ['bottom', 0.4], ['bottom', -0.4]] as const
type Place = typeof places[number]

interface Box { left: number, top: number, right: number, bottom: number }
export interface Spot { x: number, y: number, pin: number, width: number, height: number }

/** Between a callout and its pin, as the style has it. */
const GAP = 4

function boxAt({ x, y, pin, width, height }: Spot, [side, shift]: Place): Box {
  const [left, top] = {
    top: [x + (shift - 0.5) * width, y - pin - GAP - height],
    bottom: [x + (shift - 0.5) * width, y + GAP],
    right: [x + pin / 2 + GAP, y - pin / 2 - height / 2],
    left: [x - pin / 2 - GAP - width, y - pin / 2 - height / 2],
  }[side] as [number, number]
  return { left, top, right: left + width, bottom: top + height }
}

const meet = (a: Box, b: Box) => a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom

const isWithin = (box: Box, view: Box) => box.left >= view.left && box.right <= view.right && box.top >= view.top && box.bottom <= view.bottom

/**
 * Where each callout has room without covering another one or somebody else's pin, and in view if its own pin is;
 * nowhere for some. The first ones choose first. What has no pin is nothing but its callout, above its point, and moves
 * among the others without disturbing them.
 */
export function arrange(spots: readonly Spot[], view: Box): (Place | undefined)[] {
  // A number on a pin stands out a little.
  const pins = spots.map(({ x, y, pin }) => ({ left: x - pin / 2, top: y - pin - GAP, right: x + pin / 2, bottom: y }))
  const taken: Box[] = []
  return spots.map((spot, own) => {
    if (!spot.pin)
      return places[0]
    const free = places.filter((place) => {
      const box = boxAt(spot, place)
      return !taken.some(other => meet(box, other)) && !pins.some((pin, at) => at !== own && meet(box, pin))
    })
    const place = isWithin(pins[own]!, view) ? free.find(place => isWithin(boxAt(spot, place), view)) : free[0]
    if (place)
      taken.push(boxAt(spot, place))
    return place
  })
}

/** A pin so near to an earlier one, in px, can't be told from it. */
const NEAR = 8

/** Pins that would only lie on others: many of them make a map slow. Whatever has a callout is seen. */
function isCovered({ x, y, pin }: Spot, shown: readonly Spot[]): boolean {
  return pin > 0 && shown.some(other => Math.abs(other.x - x) < NEAR && Math.abs(other.y - y) < NEAR)
}

function hide(layer: L.Marker, hidden: boolean) {
  const icon = layer.getElement()
  if (!icon || icon.classList.contains('hidden') === hidden)
    return
  icon.classList.toggle('hidden', hidden)
  // It has to catch up with the map.
  layer.setLatLng(layer.getLatLng())
}

/** Keeps callouts apart wherever the map goes: they stand at any side of their pin, and are `crowded` where there is no room. */
export function useCallouts<Marker extends MapMarker>(map: ShallowRef<L.Map | undefined>, drawn: ReadonlyMap<Marker['id'], { marker: Marker, layer: L.Marker, element: HTMLElement }>, covered: () => Padding) {
  /** Sizes are known until something is drawn anew: to ask for them costs a layout. */
  let callouts: { id: Marker['id'], layer: L.Marker, callout?: HTMLElement, pin: number, width: number, height: number }[] = []
  /** Of those that tell their size, whose have been made. */
  const made = shallowReactive(new Set<Marker['id']>())

  function measure() {
    const sorted = [...drawn.values()].sort((a, b) => Number(b.marker.raised ?? false) - Number(a.marker.raised ?? false))
    const found = sorted
      .map(({ marker, layer, element }) => ({ marker, layer, callout: element.querySelector<HTMLElement>('.map-callout') ?? undefined }))
      .filter(({ marker, callout }) => marker.callout || callout?.firstElementChild)
    found.filter(({ marker }) => !marker.callout).forEach(({ callout, layer }) => {
      callout!.classList.remove('crowded')
      hide(layer, false)
    })
    callouts = found.map(({ marker, layer, callout }) => {
      const { width, height } = marker.callout ?? { width: callout!.firstElementChild!.clientWidth, height: callout!.firstElementChild!.clientHeight }
      return { id: marker.id, layer, callout, pin: (layer.getIcon().options.iconSize as L.PointTuple)[1], width, height }
    })
  }

  function spread() {
    const on = map.value
    if (!on)
      return
    const { x, y } = on.getSize()
    const [top, right, bottom, left] = sidesOf(covered())
    const spots = callouts.map(({ layer, pin, width, height }) => ({ ...on.latLngToContainerPoint(layer.getLatLng()), pin, width, height }))
    const found = arrange(spots, { left, top, right: x - right, bottom: y - bottom })
    const shown: Spot[] = []
    callouts.forEach(({ id, callout, layer }, at) => {
      const spot = spots[at]!
      const place = found[at]
      const hidden = !place && isCovered(spot, shown)
      if (!hidden)
        shown.push(spot)
      hide(layer, hidden)
      if (!callout) {
        if (place)
          made.add(id)
        return
      }
      const [side, shift] = place ?? places[0]
      callout.dataset.side = side
      callout.style.setProperty('--shift', `${shift * spot.width}px`)
      callout.classList.toggle('crowded', !place)
    })
  }

  function redraw() {
    // Out of sight nothing has a size: whoever shows the map again says so. To ask lays out all pins, also those to be hidden.
    const isKnown = [...drawn.values()].every(({ marker }) => marker.callout)
    if (!isKnown && !map.value?.getContainer().clientHeight)
      return
    measure()
    spread()
  }

  onUpdated(redraw)
  watch(map, on => on?.on('moveend', spread))
  watch(() => sidesOf(covered()).join(), spread)
  return { made, redraw }
}
