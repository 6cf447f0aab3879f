import type { DayStructure, LocationValue, PlanItemRecord } from '@contract/records/plan'
import { tools } from '@/utils/core/fun'

export type PlaceItem = PlanItemRecord<'location'>

export interface GuideCell {
  place: PlaceItem
  /** Counted from 0, for a grid of four columns. */
  row: number
  column: number
  /** Where the next place of the day lies; the last one has none. */
  next?: 'right' | 'left' | 'down'
  /** Kilometres to the next place, when both are on the map. */
  distance?: string
}

const PER_ROW = 4

/** The places that a day is made of, without what is linked to them. */
export function placesOf(day: DayStructure): PlaceItem[] {
  return day.componentList.filter(item => item.type === 'location')
}

/** The cities that a day passes through, in order; staying in one names it once. */
export function citiesOf(places: PlaceItem[]): string[] {
  return places
    .flatMap(({ value }) => value.data.city || [])
    .filter((city, index, cities) => city !== cities[index - 1])
}

/** The places as a snake: to the right, down, to the left, down. */
export function layGuide(places: PlaceItem[], distances = true): GuideCell[] {
  return places.map((place, index) => {
    const row = Math.floor(index / PER_ROW)
    const step = index % PER_ROW
    const forward = row % 2 === 0
    const cell: GuideCell = { place, row, column: forward ? step : PER_ROW - 1 - step }
    const following = places[index + 1]
    if (following) {
      cell.next = step === PER_ROW - 1 ? 'down' : forward ? 'right' : 'left'
      cell.distance = distances ? kilometres(place.value, following.value) : undefined
    }
    return cell
  })
}

/** Coordinates that nobody knows are stored as empty text or as zeros. */
const isOnMap = ({ latitude, longitude }: LocationValue) => Number(latitude) !== 0 || Number(longitude) !== 0

function kilometres(from: LocationValue, to: LocationValue): string | undefined {
  if (!isOnMap(from) || !isOnMap(to))
    return undefined
  const [a, b, c, d] = [from.latitude, from.longitude, to.latitude, to.longitude].map(Number) as [number, number, number, number]
  return (tools.calcDistanceLine(a, b, c, d) / 1000).toFixed(2)
}
