import type { Settings } from '../settings'
import { settings } from '../settings'
import { localPlaces } from './gazetteer/places'
import { localGeocoder } from './geocoder'
import { onlinePictures } from './online/pictures'
import { onlinePlaces } from './online/places'
import { onlineRouter } from './online/routes'
import { onlineWeather } from './online/weather'
import { localPictures } from './pictureLookup'
import { localRouter } from './routes'
import { localWeather } from './weather'

/**
 * What this server asks of the world outside. Each answers from the bundled facts, unless a setting names a service:
 * that one is asked first, and the facts answer for it when it can't.
 */
export function servicesFor({ placesUrl, routesUrl, routesGap, weatherUrl, picturesUrl }: Pick<Settings, 'placesUrl' | 'routesUrl' | 'routesGap' | 'weatherUrl' | 'picturesUrl'>) {
  return {
    ...placesUrl ? onlinePlaces(placesUrl) : { geocoder: localGeocoder, places: localPlaces },
    router: routesUrl ? onlineRouter(routesUrl, routesGap) : localRouter,
    weather: weatherUrl ? onlineWeather(weatherUrl) : localWeather,
    pictures: URL.canParse(picturesUrl) ? onlinePictures(picturesUrl) : localPictures,
  }
}

export const services = servicesFor(settings)
