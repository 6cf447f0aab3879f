import type { Point } from '@contract/records/point'
import type { PictureLookup, PictureShelf, WantedPicture } from '../pictureLookup'
import { distance } from '@contract/records/point'
import { z } from 'zod'
import { resolveCity, shortName } from '../gazetteer/cities'
import { localPictures } from '../pictureLookup'
import { fromOutside } from './datum'
import { within } from './patience'
import { wayTo } from './way'

const page = z.object({
  type: z.string(),
  coordinates: z.object({ lat: z.number(), lon: z.number() }).optional(),
  thumbnail: z.object({ source: z.url() }).optional(),
  originalimage: z.object({ width: z.number() }).optional(),
})
type Page = z.infer<typeof page>

const DAY = 86_400_000
/** The app takes its waiting text away after 3 s. */
const SOON = 2600
/** In metres: a page may stand for a whole mountain, but every other town has a 中山公园. */
const NEAR = 10_000

/** Files of this folder are free for everybody; others may not be. */
const freeFile = /^\/wikipedia\/commons\/(?:thumb\/)?\w\/\w\w\/([^/]+)(?:\/.+)?(?<=\.(?:jpe?g|png|gif|webp))$/i

/** Photographs of places from an open encyclopedia, copied into our own store. */
export function onlinePictures(address: string): PictureLookup {
  const { ask, fetchPicture } = wayTo('Photographs (PICTURES_URL)', { holds: DAY })
  const hosts = new Set(['upload.wikimedia.org', new URL(address).host])

  async function copy({ thumbnail, originalimage }: Page, shelf: PictureShelf): Promise<string | undefined> {
    const source = thumbnail!.source
    const { host, pathname } = new URL(source)
    const [, file] = freeFile.exec(pathname) ?? []
    if (!file || !hosts.has(host))
      return undefined
    const before = await shelf.copyOf(source)
    if (before)
      return before
    // The page shows its picture 330 px wide, which a phone's screen blurs.
    const sharper = (originalimage?.width ?? 0) > 960 ? await fetchPicture(source.replace(/\/\d+px-/, '/960px-')) : undefined
    const picture = sharper ?? await fetchPicture(source)
    return picture && shelf.keep(source, picture, `https://commons.wikimedia.org/wiki/File:${file}`)
  }

  async function photograph({ name, city }: WantedPicture, point: Point, shelf: PictureShelf): Promise<string | undefined> {
    const title = name.replace(/[（(].*/, '').trim()
    const town = resolveCity(city)
    for (const wanted of title ? [title, ...town ? [`${title} (${shortName(town)})`] : []] : []) {
      const found = await ask(`${address}/${encodeURIComponent(wanted.replaceAll(' ', '_'))}`, page)
      if (found?.type === 'standard' && found.thumbnail && found.coordinates && distance(point, fromOutside([found.coordinates.lon, found.coordinates.lat])) < NEAR)
        return copy(found, shelf)
    }
  }

  return {
    async find(wanted, shelf) {
      const { point } = wanted
      const url = point && shelf && await within(SOON, photograph(wanted, point, shelf))
      return url ? { url, stored: true } : localPictures.find(wanted)
    },
  }
}
