import type { MapPoint } from './datum'

export interface MapMarker extends MapPoint {
  id: string | number
  /** A picture's address; without one only the callout shows. */
  icon?: string
  /** Stands on the icon, white. */
  number?: number
  /** What it is, for those who don't see the map. */
  name?: string
  /** Of the icon, in px. */
  width?: number
  height?: number
  /** Another position is reached within a second, as a person or a car moves. */
  glides?: boolean
  /** What the user is looking for: it stands above the others, and its callout has the first choice of room. */
  raised?: boolean
  /** How large its callout is, in px. Where hundreds tell it, only those are made that find room. */
  callout?: { width: number, height: number }
  /** A mere mark: nothing happens when it is tapped. */
  still?: boolean
}

export interface MapLine {
  points: MapPoint[]
  color?: string
  /** In px. */
  width?: number
  arrowLine?: boolean
  dotted?: boolean
}

export interface Region { centre: MapPoint, zoom: number }

/** In px: all sides alike, or top, right, bottom, left. */
export type Padding = number | [top: number, right: number, bottom: number, left: number]

export const sidesOf = (padding: Padding) => typeof padding === 'number' ? [padding, padding, padding, padding] as const : padding
