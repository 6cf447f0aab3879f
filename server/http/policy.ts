import type { Settings } from '../settings'
import { storePrefix } from '../services/bucket'
import { earlyPlan } from './earlyPlan'

/** The host of an address, with `*` for a part that a template leaves open, such as t{s}; nothing for an address on this server. */
const hostOf = (address: string) => /^https?:\/\/[^/]+/.exec(address)?.[0].replace(/[^/.]*\{\w+\}[^/.]*/, '*') ?? ''

/** What the app's pages may load and reach: this server, its object store and the map's tiles. Web pages that the app shows stand in frames. */
export function contentPolicy(settings: Pick<Settings, 'bucket' | 'bucketRegion' | 'mapTiles'>): string {
  const store = hostOf(storePrefix(settings))
  const sources: Record<string, string[]> = {
    'default-src': ['\'self\''],
    'script-src': ['\'self\'', earlyPlan.hash],
    // Widgets place themselves by inline styles.
    'style-src': ['\'self\'', '\'unsafe-inline\''],
    'font-src': ['\'self\'', 'data:'],
    'img-src': ['\'self\'', 'data:', 'blob:', store, hostOf(settings.mapTiles)],
    'media-src': ['\'self\'', 'blob:', store],
    'connect-src': ['\'self\'', 'blob:', store],
    'frame-src': ['\'self\'', 'https:'],
    'frame-ancestors': ['\'self\''],
    'object-src': ['\'none\''],
    'base-uri': ['\'none\''],
    'form-action': ['\'self\''],
  }
  return Object.entries(sources).map(([kind, allowed]) => [kind, ...allowed.filter(Boolean)].join(' ')).join('; ')
}
