import type { Point } from '@contract/records/point'
import type { ProposalItem } from '@contract/records/proposal'
import type { Dish, Shop } from '../../services/gazetteer/tables'
import type { Wish } from '../wish'
import { distance } from '@contract/records/point'
import { pictures } from '../../pictures/urls'
import { dishes, shops } from '../../services/gazetteer/tables'

type Food = Extract<ProposalItem, { type: 'food' }>
export type Meal = '早餐' | '午餐' | '晚餐'

export function foodOf(list: readonly Dish[], title?: string): Food {
  return { type: 'food', title, list: list.map(({ id, name, price }) => ({ name, price, image: pictures.food(id) })) }
}

/** Nobody goes farther out of his way for a table. */
const ON_THE_WAY = 2000

/** Which kinds make each meal, the best first. Sweets and bites come beside them. */
const courses: Record<Meal, Dish['kind'][]> = { 早餐: ['早餐'], 午餐: ['小吃', '正餐'], 晚餐: ['正餐', '小吃'] }

/** Serves the dishes of a city over the meals of a stay; none comes twice before all have come. */
export class Kitchen {
  readonly #own: Dish[]
  readonly #shops: Shop[]
  readonly #most: number
  #fresh: Set<Dish>
  #meals: number

  constructor(cityCode: string, { purse, likes }: Wish, meals: number) {
    const dear = purse.comfort === 'plain' ? 100 : Infinity
    this.#own = dishes.filter(({ city_code, kind, price }) => city_code === cityCode && (kind === '特产' || price <= dear))
    this.#shops = shops.filter(({ city_code }) => city_code === cityCode)
    this.#fresh = new Set(this.#own)
    this.#most = likes.some(({ name }) => name === '美食小吃') ? 3 : 2
    this.#meals = meals
  }

  #take(kinds: readonly Dish['kind'][], near: readonly Point[]): Dish | undefined {
    const all = this.#own.filter(({ kind }) => kinds.includes(kind))
    // Nobody needs the same breakfast again to be told of it.
    if (kinds !== courses.早餐 && !all.some(dish => this.#fresh.has(dish)))
      all.forEach(dish => this.#fresh.add(dish))
    const rank = (dish: Dish) => kinds.indexOf(dish.kind) * 2 - Number(!!this.#sellerOf([dish], near))
    const [dish] = all.filter(dish => this.#fresh.has(dish)).sort((a, b) => rank(a) - rank(b))
    if (dish)
      this.#fresh.delete(dish)
    return dish
  }

  #sellerOf(list: readonly Dish[], near: readonly Point[]): Shop | undefined {
    const away = (shop: Shop) => Math.min(...near.map(point => distance(point, shop)))
    return this.#shops.filter(shop => list.some(({ id }) => shop.dishes.split(',').includes(String(id))) && away(shop) < ON_THE_WAY).sort((a, b) => away(a) - away(b))[0]
  }

  /** What people eat there at that hour, and where, if somebody on the way has it. */
  serve(meal: Meal, near: readonly Point[]): Food | undefined {
    const first = this.#take(courses[meal], near) ?? (meal === '早餐' ? undefined : this.#take(['早餐', '点心'], near))
    if (!first)
      return undefined
    const left = this.#own.filter(dish => this.#fresh.has(dish) && ['小吃', '点心'].includes(dish.kind)).length
    const isMore = meal === '早餐' || (left > 0 && left >= this.#meals--)
    const more = isMore ? Array.from({ length: this.#most - 1 }, () => this.#take(meal === '早餐' ? courses.早餐 : ['点心', '小吃'], near)) : []
    const served = [...new Set([first, ...more.filter(dish => dish !== undefined)])]
    const seller = this.#sellerOf(served, near)
    return foodOf(served, seller ? `${meal} · ${seller.name}` : meal)
  }

  /** To take home. */
  presents(): Food | undefined {
    const presents = this.#own.filter(({ kind }) => kind === '特产')
    return presents.length ? foodOf(presents.slice(0, 2), '伴手礼') : undefined
  }
}
