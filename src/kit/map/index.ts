export type { MapPoint } from './datum'
export { default as MapView } from './MapView.vue'
export type { MapLine, MapMarker, Padding, Region } from './types'
