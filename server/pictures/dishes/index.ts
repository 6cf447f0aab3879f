import type { Art } from '../art'
import { startArt } from '../art'
import * as sweet from './sweet'
import { drawCounter, drawTable } from './table'
import * as warm from './warm'

const dishes = {
  noodles: warm.noodles,
  hotpot: warm.hotpot,
  dumplings: warm.dumplings,
  buns: warm.buns,
  soup: warm.soup,
  rice: warm.rice,
  platter: warm.platter,
  fish: warm.fish,
  skewers: warm.skewers,
  wok: warm.wok,
  stew: warm.stew,
  pastry: sweet.pastry,
  bread: sweet.bread,
  tea: sweet.tea,
  fruit: sweet.fruit,
  dessert: sweet.dessert,
  milkTea: art => sweet.drink(art, 'milk'),
  beer: art => sweet.drink(art, 'beer'),
  wine: art => sweet.drink(art, 'wine'),
  iceCream: sweet.iceCream,
  seafood: sweet.seafood,
  box: art => sweet.gift(art, 'box'),
  jar: art => sweet.gift(art, 'jar'),
} satisfies Record<string, (art: Art) => void>

export type DishKind = keyof typeof dishes

export const dishKinds = Object.keys(dishes) as DishKind[]

/** Drawn from the side, not from above. */
const upright = new Set<DishKind>(['milkTea', 'beer', 'wine', 'jar'])

/** A dish on its table; the same seed always gives the same one. */
export function drawDish(seed: string, kind: DishKind) {
  const art = startArt({ seed: `${kind} ${seed}`, aspect: 1, reach: 246 })
  if (upright.has(kind))
    drawCounter(art)
  else drawTable(art)
  dishes[kind](art)
  return art.canvas.toString()
}
