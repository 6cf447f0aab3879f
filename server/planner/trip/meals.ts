import type { ProposalItem } from '@contract/records/proposal'
import type { Dish } from '../../services/gazetteer/tables'
import type { Wish } from '../wish'
import { pictures } from '../../pictures/urls'
import { dishes } from '../../services/gazetteer/tables'

type Food = Extract<ProposalItem, { type: 'food' }>

export function foodOf(list: readonly Dish[]): Food {
  return { type: 'food', list: list.map(({ id, name, price }) => ({ name, price, image: pictures.food(id) })) }
}

/** Serves the dishes of a city over the meals of a stay; none comes twice before all have come. */
export class Kitchen {
  readonly #own: Dish[]
  readonly #most: number
  #fresh: Dish[]
  #meals: number

  constructor(cityCode: string, { purse, likes }: Wish, meals: number) {
    const dear = purse.comfort === 'plain' ? 100 : Infinity
    this.#own = dishes.filter(dish => dish.city_code === cityCode)
    this.#fresh = this.#own.filter(({ kind, price }) => kind !== '特产' && price <= dear)
    this.#most = likes.some(({ name }) => name === '美食小吃') ? 3 : 2
    this.#meals = meals
  }

  /** Small things at noon, a proper dish in the evening. */
  serve(meal: 'lunch' | 'dinner'): Food | undefined {
    if (!this.#fresh.length)
      this.#fresh = this.#own.filter(({ kind }) => kind !== '特产')
    const size = Math.min(Math.max(Math.ceil(this.#fresh.length / Math.max(this.#meals--, 1)), 1), this.#most)
    const isProper = (dish: Dish) => Number(dish.kind === '正餐')
    const [first, ...others] = this.#fresh.toSorted((a, b) => meal === 'dinner' ? isProper(b) - isProper(a) : isProper(a) - isProper(b))
    if (!first)
      return undefined
    // One big dish is enough for a table.
    const served = [first, ...others.toSorted((a, b) => isProper(a) - isProper(b)).slice(0, size - 1)]
    this.#fresh = this.#fresh.filter(dish => !served.includes(dish))
    return foodOf(served)
  }

  /** To take home. */
  presents(): Food | undefined {
    const presents = this.#own.filter(({ kind }) => kind === '特产')
    return presents.length ? foodOf(presents.slice(0, 2)) : undefined
  }
}
