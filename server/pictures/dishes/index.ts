/*
 * Turns a seed and a dish kind into the finished SVG text of one square picture. drawDish starts
 * an Art, paints the table or counter, lets the chosen entry of `dishes` draw on top and returns
 * the canvas as a string. Drawing functions with variants appear under several kinds, each passing
 * its own arguments.
 */
import type { Art } from '../art'
import { startArt } from '../art'
import * as larder from './larder'
import * as meat from './meat'
import * as sea from './sea'
import * as sweet from './sweet'
import { drawCounter, drawTable } from './table'
import * as warm from './warm'

/**
 * `satisfies` checks the entries but keeps their exact names, so DishKind below is the list of
 * these keys. With a plain Record annotation it would widen to any string. An added kind seen from
 * the side must also go into `upright`.
 */
const dishes = {
  noodles: warm.noodles,
  hotpot: warm.hotpot,
  dumplings: warm.dumplings,
  buns: warm.buns,
  soup: art => warm.soup(art),
  beanCurd: art => warm.soup(art, 'curd'),
  meatballs: art => warm.soup(art, ['#d98a54', '#94502f']),
  fishBalls: art => warm.soup(art, ['#fffdf6', '#ecd5b0']),
  rice: warm.rice,
  wok: art => warm.wok(art),
  tofu: art => warm.wok(art, true),
  greens: warm.greens,
  stew: warm.stew,
  skewers: warm.skewers,
  slices: art => meat.platter(art),
  rolls: art => meat.platter(art, true),
  sausages: meat.sausages,
  porkCubes: meat.porkCubes,
  roastBird: art => meat.bird(art),
  boiledBird: art => meat.bird(art, true),
  chops: meat.chops,
  fish: sea.fish,
  prawns: art => sea.shrimps(art),
  shelledShrimps: art => sea.shrimps(art, true),
  crabs: sea.crabs,
  shells: sea.shells,
  pastry: sweet.pastry,
  bread: sweet.bread,
  dessert: sweet.dessert,
  iceCream: sweet.iceCream,
  goldenFruit: art => sweet.fruit(art, 'gold'),
  redFruit: art => sweet.fruit(art, 'red'),
  plums: art => sweet.fruit(art, 'plum'),
  greenFruit: art => sweet.fruit(art, 'green'),
  nuts: art => sweet.fruit(art, 'brown', true),
  redBerries: art => sweet.fruit(art, 'red', true),
  darkBerries: art => sweet.fruit(art, 'plum', true),
  tea: sweet.tea,
  hotDrink: sweet.hotDrink,
  milkTea: art => sweet.drink(art, 'milk'),
  juice: art => sweet.drink(art, 'juice'),
  berryJuice: art => sweet.drink(art, 'berries'),
  milk: art => sweet.drink(art, 'white'),
  beer: art => sweet.drink(art, 'beer'),
  wine: art => sweet.drink(art, 'wine'),
  riceWine: sweet.riceWine,
  box: art => sweet.gift(art, 'box'),
  jar: art => sweet.gift(art, 'jar'),
  present: sweet.present,
  cereals: art => larder.grain(art, ['#fbf3dc', '#f6ecd6']),
  millet: art => larder.grain(art, ['#f0c65c', '#e8b860']),
  beans: art => larder.grain(art, ['#8fae5c', '#b5523c', '#e0b070']),
  mushrooms: larder.mushrooms,
  eggs: larder.eggs,
  twists: larder.twists,
  feast: larder.feast,
  covered: larder.covered,
} satisfies Record<string, (art: Art) => void>

export type DishKind = keyof typeof dishes

/** Drawn from the side, not from above. */
const upright = new Set<DishKind>(['milkTea', 'juice', 'berryJuice', 'milk', 'beer', 'wine', 'riceWine', 'jar'])

/** A dish on its table; the same seed always gives the same one. */
export function drawDish(seed: string, kind: DishKind) {
  // The kind is part of the seed, so one name drawn as two kinds gets separate chances. The
  // picture reaches from -246 to 246 both ways, which the fixed sizes in the drawing functions
  // count on.
  const art = startArt({ seed: `${kind} ${seed}`, aspect: 1, reach: 246 })
  if (upright.has(kind))
    drawCounter(art)
  else drawTable(art)
  // This has to follow the table, because later shapes cover earlier ones.
  dishes[kind](art)
  return art.canvas.toString()
}
