import { z } from 'zod'
import { latitude, longitude } from './call'

const name = z.string().max(200)
const empty = z.literal('')

/** Where an expense, a moment or a mood belongs, as a `TripPlace`; empty where it belongs nowhere. */
export const tripPlaceFields = {
  province_name: name,
  city_name: name,
  area_name: name,
  address: name,
  address_name: name,
  latitude: z.union([empty, latitude]),
  longitude: z.union([empty, longitude]),
}
