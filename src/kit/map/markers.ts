import type { ShallowRef } from 'vue'
import type { MapPoint } from './datum'
import type { MapMarker } from './types'
import L from 'leaflet'
import { shallowReactive, watch } from 'vue'
import { sized } from '../media/sized'
import { toMap } from './datum'

/**
 * Without a layer of its own: a moving map would have to put hundreds of them together for every frame.
 * Hidden ones stay behind until they are seen again.
 */
const Pin = L.Marker.extend({
  _setPos(this: L.Marker & { _zIndex: number, _resetZIndex: () => void }, { x, y }: L.Point) {
    const icon = this.getElement()
    if (icon && !icon.classList.contains('hidden'))
      icon.style.transform = `translate(${x}px, ${y}px)`
    this._zIndex = y
    this._resetZIndex()
  },
}) as unknown as typeof L.Marker

interface Drawn<Marker> { marker: Marker, layer: L.Marker, element: HTMLElement }

/** Keeps a layer a marker, by id: what changed is moved or redrawn, so that open callouts stay as they are. */
export function useMarkers<Marker extends MapMarker>(map: ShallowRef<L.Map | undefined>, markers: () => Marker[], tapped: (id: Marker['id']) => void) {
  const drawn = shallowReactive(new Map<Marker['id'], Drawn<Marker>>())

  function iconOf({ icon, number, width = icon ? 32 : 0, height = width }: Marker, element: HTMLElement) {
    // A picture for each number would be a document of its own to the browser: a thousand of them hold it up for seconds.
    element.dataset.number = String(number ?? '')
    element.style.backgroundImage = icon ? `url(${JSON.stringify(sized(icon, width, height))})` : ''
    return L.divIcon({ className: 'map-marker', html: element, iconSize: [width, height], iconAnchor: [width / 2, height] })
  }

  function draw(marker: Marker, on: L.Map): Drawn<Marker> {
    const element = document.createElement('div')
    element.style.cssText = 'width:100%;height:100%;background:center/contain no-repeat'
    const layer = new Pin(toMap(marker), { icon: iconOf(marker, element), interactive: !marker.still, keyboard: !marker.still }).addTo(on)
    layer.on('click', () => tapped(marker.id))
    layer.getElement()?.setAttribute('aria-label', marker.name ?? '地图标记')
    return { marker, layer, element }
  }

  /** Glides to a new place within a second, as a person or a car moves. */
  function slide({ layer }: Drawn<Marker>, to: MapPoint) {
    const element = layer.getElement()
    element?.classList.add('sliding')
    layer.setLatLng(toMap(to))
    setTimeout(() => element?.classList.remove('sliding'), 1000)
  }

  function update(known: Drawn<Marker>, marker: Marker): Drawn<Marker> {
    const old = known.marker
    if (old.latitude !== marker.latitude || old.longitude !== marker.longitude)
      marker.glides ? slide(known, marker) : known.layer.setLatLng(toMap(marker))
    if (old.icon !== marker.icon || old.number !== marker.number || old.width !== marker.width || old.height !== marker.height)
      known.layer.setIcon(iconOf(marker, known.element))
    known.layer.setZIndexOffset(marker.raised ? 1e5 : 0)
    return { ...known, marker }
  }

  watch(() => [map.value, markers()] as const, ([on, wanted]) => {
    if (!on)
      return
    const ids = new Set(wanted.map(marker => marker.id))
    for (const [id, { layer }] of drawn) {
      if (!ids.has(id)) {
        layer.remove()
        drawn.delete(id)
      }
    }
    for (const marker of wanted) {
      const known = drawn.get(marker.id)
      if (known?.marker !== marker)
        drawn.set(marker.id, known ? update(known, marker) : draw(marker, on))
    }
  }, { deep: 1, flush: 'post' })

  return { drawn }
}
