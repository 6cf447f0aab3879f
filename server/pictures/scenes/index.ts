import type { Art } from '../art'
import type { Hour } from '../light'
import * as city from './city'
import * as nature from './nature'
import * as shore from './shore'
import * as town from './town'

interface Scene {
  draw: (art: Art) => void
  hours: readonly Hour[]
  /** Whether snow and autumn come there. */
  cold?: boolean
}

const day = ['morning', 'noon', 'golden', 'dawn', 'sunset'] as const
const evening = ['sunset', 'dusk', 'night', 'dusk', 'golden'] as const
const any = ['morning', 'noon', 'golden', 'dawn', 'sunset', 'dusk', 'night'] as const
const soft = ['mist', 'dawn', 'morning', 'golden', 'sunset', 'noon'] as const

export const scenes = {
  mountains: { draw: nature.mountains, hours: soft, cold: true },
  snow: { draw: nature.snowMountain, hours: ['morning', 'noon', 'golden', 'dawn', 'sunset', 'night'], cold: true },
  karst: { draw: nature.karst, hours: soft },
  desert: { draw: nature.desert, hours: ['golden', 'sunset', 'noon', 'dusk', 'dawn'] },
  grassland: { draw: nature.grassland, hours: day },
  terraces: { draw: nature.terraces, hours: soft },
  waterfall: { draw: nature.waterfall, hours: ['morning', 'mist', 'noon', 'golden'] },
  bamboo: { draw: nature.bamboo, hours: ['morning', 'noon', 'golden', 'mist'] },
  park: { draw: nature.park, hours: day, cold: true },
  beach: { draw: shore.beach, hours: ['noon', 'morning', 'golden', 'sunset', 'dusk', 'dawn'] },
  island: { draw: shore.island, hours: ['noon', 'morning', 'golden', 'sunset', 'dawn'] },
  lake: { draw: shore.lake, hours: soft, cold: true },
  wetland: { draw: shore.wetland, hours: soft },
  street: { draw: town.street, hours: any },
  canal: { draw: town.canal, hours: any },
  village: { draw: town.village, hours: soft, cold: true },
  highTown: { draw: town.highTown, hours: any },
  temple: { draw: town.temple, hours: soft, cold: true },
  pagoda: { draw: town.pagoda, hours: any, cold: true },
  palace: { draw: town.palace, hours: any, cold: true },
  gate: { draw: town.gate, hours: any },
  greatWall: { draw: town.greatWall, hours: soft, cold: true },
  garden: { draw: town.garden, hours: soft },
  fortress: { draw: town.fortress, hours: any },
  grotto: { draw: town.grotto, hours: ['golden', 'noon', 'morning', 'sunset', 'dusk'] },
  nightMarket: { draw: town.nightMarket, hours: ['night', 'dusk'] },
  skyline: { draw: art => city.skyline(art), hours: evening },
  pearl: { draw: art => city.skyline(art, 'pearl'), hours: evening },
  waist: { draw: art => city.skyline(art, 'waist'), hours: evening },
  overlook: { draw: art => city.overlook(art), hours: any },
  themePark: { draw: city.themePark, hours: any },
  station: { draw: city.station, hours: any },
  airport: { draw: city.airport, hours: ['golden', 'sunset', 'dawn', 'morning', 'dusk'] },
  museum: { draw: city.museum, hours: any },
  bridge: { draw: city.bridge, hours: any },
  church: { draw: art => city.dome(art, 'church'), hours: day, cold: true },
  mosque: { draw: art => city.dome(art, 'mosque'), hours: any },
  onion: { draw: art => city.dome(art, 'onion'), hours: any, cold: true },
  cableCar: { draw: city.cableCar, hours: soft, cold: true },
  zoo: { draw: city.zoo, hours: ['morning', 'noon', 'golden'] },
  aquarium: { draw: city.aquarium, hours: ['noon'] },
  square: { draw: city.square, hours: any },
} as const satisfies Record<string, Scene>

export type SceneKind = keyof typeof scenes

export const sceneKinds = Object.keys(scenes) as SceneKind[]
export const isSceneKind = (kind: unknown): kind is SceneKind => typeof kind === 'string' && Object.hasOwn(scenes, kind)
