export { setTileSource } from './datum'
export type { MapPoint, TileSource } from './datum'
export { default as MapView } from './MapView.vue'
export type { MapLine, MapMarker, Padding, Region } from './types'
