import type { Specialty } from '@contract/calls/city'
import { pictures } from '../../pictures/urls'
import { dishes, shops } from './tables'

/** Sold by so many shops of its city, a dish counts as hot. */
const HOT = 3

const sellers = new Map<string, number>()
for (const dish of shops.flatMap(shop => shop.dishes.split(',')))
  sellers.set(dish, (sellers.get(dish) ?? 0) + 1)

/** What a city is known for: "food" to eat there, "snacks" to take home, everything without a group. */
export function specialties(cityCode: string, group?: string): Specialty[] {
  return dishes
    .filter(dish => dish.city_code === cityCode && (!group || (dish.kind === '特产') === (group === 'snacks')))
    .map(({ id, name, note }) => ({ id, name, note, image: pictures.food(id), is_hot: (sellers.get(String(id)) ?? 0) >= HOT }))
}
