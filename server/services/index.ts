import { localGeocoder } from './geocoder'
import { localPictures } from './pictureLookup'
import { localPlaces } from './places'
import { localRouter } from './routes'
import { localWeather } from './weather'

/**
 * What this server asks of the world outside. Each answers from the bundled facts;
 * a provider of the same interface takes its place here.
 */
export const services = {
  geocoder: localGeocoder,
  places: localPlaces,
  router: localRouter,
  weather: localWeather,
  pictures: localPictures,
}
