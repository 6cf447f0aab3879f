import type { Point } from '@contract/records/point'
import { pictures } from '../pictures/urls'
import { cities, resolveCity, shortName } from './gazetteer/cities'
import { dishes, sights } from './gazetteer/tables'

export interface WantedPicture { name: string, city?: string, point?: Point }

/** Where pictures from the web are kept, with the page that names author and licence. */
export interface PictureShelf {
  copyOf: (webImage: string) => Promise<string | undefined>
  /** Nothing when there is no room. */
  keep: (webImage: string, file: Buffer, credit: string) => Promise<string | undefined>
}

export interface PictureLookup {
  /** A picture for a place, a dish or the name of a plan; `stored` tells whether it is one of our own files. Without a shelf, only what is here counts. */
  find: (wanted: WantedPicture, shelf?: PictureShelf) => Promise<{ url: string, stored: boolean } | undefined>
}

/** Looks among the pictures that this server draws. */
export const localPictures: PictureLookup = {
  async find({ name, city }) {
    const url = name.trim() ? sightPicture(name, city) ?? dishPicture(name) ?? cityPicture(`${name} ${city ?? ''}`) : undefined
    return url ? { url, stored: true } : undefined
  },
}

function sightPicture(name: string, city?: string): string | undefined {
  const code = resolveCity(city)?.code
  const named = sights.filter(sight => sight.name === name || (name.length > 1 && sight.name.includes(name)) || (sight.name.length > 2 && name.includes(sight.name)))
  const found = named.find(sight => sight.city_code === code) ?? (code ? undefined : named[0])
  return found && pictures.place(found.id)
}

function dishPicture(name: string): string | undefined {
  const found = dishes.find(dish => dish.name === name) ?? dishes.find(dish => name.includes(dish.name) || (name.length > 1 && dish.name.includes(name)))
  return found && pictures.food(found.id)
}

/** The best known place of the city that the text speaks of. */
function cityPicture(text: string): string | undefined {
  const city = cities.find(city => text.includes(shortName(city)))
  const [best] = sights.filter(sight => sight.city_code === city?.code).sort((a, b) => b.hot - a.hot)
  return best && pictures.place(best.id)
}
