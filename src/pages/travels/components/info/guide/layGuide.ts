import type { DayStructure, LocationValue, PlanItemRecord } from '@contract/records/plan'
import { pointOf } from '@contract/records/point'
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

function kilometres(from: LocationValue, to: LocationValue): string | undefined {
  const [a, b] = [pointOf(from), pointOf(to)]
  return a && b && (tools.calcDistanceLine(a.latitude, a.longitude, b.latitude, b.longitude) / 1000).toFixed(2)
}
