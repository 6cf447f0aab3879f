import type { DishKind } from './dishes'
import { dishKinds, drawDish } from './dishes'
import { hash } from './random'
import { drawScene } from './scene'
import { sceneKinds } from './scenes'

export function drawPlace(id: string, aspect?: number) {
  return drawScene(id, sceneKinds[hash(id) % sceneKinds.length] ?? 'lake', aspect)
}

export function drawFood(id: string, aspect?: number) {
  const kind: DishKind = dishKinds[hash(id) % dishKinds.length] ?? 'rice'
  return drawDish(id, kind, aspect)
}
