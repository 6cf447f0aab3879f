import type L from 'leaflet'
import type { ShallowRef } from 'vue'
import type { MapMarker, Padding } from './types'
import { onUpdated, watch } from 'vue'
import { sidesOf } from './types'

const sides = ['top', 'bottom', 'right', 'left'] as const
type Side = typeof sides[number]

interface Box { left: number, top: number, right: number, bottom: number }
export interface Spot { x: number, y: number, pin: number, width: number, height: number }

/** Between a callout and its pin, as the style has it. */
const GAP = 4

function boxAt({ x, y, pin, width, height }: Spot, side: Side): Box {
  const [left, top] = {
    top: [x - width / 2, y - pin - GAP - height],
    bottom: [x - width / 2, y + GAP],
    right: [x + pin / 2 + GAP, y - pin / 2 - height / 2],
    left: [x - pin / 2 - GAP - width, y - pin / 2 - height / 2],
  }[side] as [number, number]
  return { left, top, right: left + width, bottom: top + height }
}

const meet = (a: Box, b: Box) => a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom

const isWithin = (box: Box, view: Box) => box.left >= view.left && box.right <= view.right && box.top >= view.top && box.bottom <= view.bottom

/**
 * Where each callout has room without covering another one or somebody else's pin, in view if possible; nowhere
 * for some. The first ones choose first. What has no pin is nothing but its callout, above its point, and moves
 * among the others without disturbing them.
 */
export function arrange(spots: readonly Spot[], view: Box): (Side | undefined)[] {
  const pins = spots.map(({ x, y, pin }) => ({ left: x - pin / 2, top: y - pin, right: x + pin / 2, bottom: y }))
  const taken: Box[] = []
  return spots.map((spot, own) => {
    if (!spot.pin)
      return 'top'
    const free = sides.filter((side) => {
      const box = boxAt(spot, side)
      return !taken.some(other => meet(box, other)) && !pins.some((pin, at) => at !== own && meet(box, pin))
    })
    const side = free.find(side => isWithin(boxAt(spot, side), view)) ?? free[0]
    if (side)
      taken.push(boxAt(spot, side))
    return side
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

/** Keeps callouts apart at every zoom: they stand at any side of their pin, and are `crowded` where there is no room. */
export function useCallouts<Marker extends MapMarker>(map: ShallowRef<L.Map | undefined>, drawn: ReadonlyMap<Marker['id'], { layer: L.Marker, element: HTMLElement }>, covered: () => Padding) {
  /** Sizes are known until something is drawn anew: to ask for them costs a layout. */
  let callouts: { layer: L.Marker, callout: HTMLElement, pin: number, width: number, height: number }[] = []

  function measure() {
    const found = [...drawn.values()].flatMap(({ layer, element }) => {
      const callout = element.querySelector<HTMLElement>('.map-callout')
      return callout?.firstElementChild ? { layer, callout } : []
    })
    found.forEach(({ callout, layer }) => {
      callout.classList.remove('crowded')
      hide(layer, false)
    })
    callouts = found.map(({ layer, callout }) =>
      ({ layer, callout, pin: (layer.getIcon().options.iconSize as L.PointTuple)[1], width: callout.firstElementChild!.clientWidth, height: callout.firstElementChild!.clientHeight }))
  }

  function spread() {
    const on = map.value
    if (!on)
      return
    const { x, y } = on.getSize()
    const [top, right, bottom, left] = sidesOf(covered())
    const spots = callouts.map(({ layer, callout: _, ...size }) => ({ ...on.latLngToContainerPoint(layer.getLatLng()), ...size }))
    const places = arrange(spots, { left, top, right: x - right, bottom: y - bottom })
    const shown: Spot[] = []
    callouts.forEach(({ callout, layer }, at) => {
      const spot = spots[at]!
      const side = places[at]
      const hidden = !side && isCovered(spot, shown)
      if (!hidden)
        shown.push(spot)
      callout.dataset.side = side ?? 'top'
      callout.classList.toggle('crowded', !side)
      hide(layer, hidden)
    })
  }

  function redraw() {
    measure()
    spread()
  }

  onUpdated(redraw)
  watch(map, on => on?.on('zoomend viewreset', spread))
}
