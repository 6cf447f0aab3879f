export interface TileSource {
  /** With {x}, {y}, {z} and perhaps {s}. */
  url: string
  datum: 'GCJ-02' | 'WGS-84'
  maxZoom?: number
  attribution?: string
}

let source: TileSource | undefined

export const tileSource = () => source

/** For maps created from now on; without one, a map draws coast, provinces and cities by itself. */
export function setTileSource(tiles: TileSource | undefined) {
  source = tiles
}
