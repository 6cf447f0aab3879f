import { hash } from '../chance'
import { dishes, sights } from '../services/gazetteer/tables'
import { drawDish } from './dishes'
import { kindOfDish, sceneOfPlace } from './kinds'
import { drawScene } from './scene'

const sightsById = new Map(sights.map(sight => [String(sight.id), sight]))
const dishesById = new Map(dishes.map(dish => [String(dish.id), dish]))

/** A place that the gazetteer doesn't know is drawn too: as one of the landscapes that suit anywhere. */
export function drawPlace(id: string) {
  const sight = sightsById.get(id)
  return drawScene(id, sceneOfPlace(sight ?? { id: hash(id), name: '', label: '' }), { warm: !sight || sight.latitude < 31 })
}

export function drawFood(id: string) {
  const dish = dishesById.get(id)
  return drawDish(id, dish ? kindOfDish(dish) : 'covered')
}
