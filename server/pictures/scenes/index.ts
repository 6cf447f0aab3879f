/*
 * Joins the scene functions of the neighbouring modules into one table, keyed by name, with the
 * hours that suit each scene and whether it can be cold. A smaller table holds the scenes that fit
 * a trip of any kind; the full one spreads it in and adds more particular places. The type of
 * valid names, the two lists of names and the guard for unknown input all derive from these
 * tables, so a new entry reaches them without further edits. Nothing is painted until the draw of
 * an entry is called with an art.
 */
import type { Art } from '../art'
import type { Hour } from '../light'
import * as city from './city'
import * as domes from './domes'
import * as fun from './fun'
import * as gardens from './gardens'
import { museum } from './museum'
import * as nature from './nature'
import * as palaces from './palaces'
import * as shore from './shore'
import * as stone from './stone'
import * as temples from './temples'
import * as town from './town'
import * as travel from './travel'
import * as wild from './wild'

export interface Scene {
  /**
   * Takes the art alone. A function with a second parameter is wrapped in an arrow that fixes it,
   * which is how church, mosque and onion are three entries over the one function dome.
   */
  draw: (art: Art) => void
  /**
   * Readonly, because several entries share the same list below: a change to it through one scene
   * would change the hours of the others.
   */
  hours: readonly Hour[]
  /** Whether snow and autumn come there. */
  cold?: boolean
}

/**
 * With as const the entries stay literal names in a readonly tuple. Without it the list would
 * widen to string[], too loose for a union of hours.
 */
const day = ['morning', 'noon', 'golden', 'dawn', 'sunset'] as const
/**
 * Dusk stands here twice, so an even pick from the list gives it two times in five, and each of
 * the others one time in five.
 */
const evening = ['sunset', 'dusk', 'night', 'dusk', 'golden'] as const
/**
 * TypeScript gives the word any its special meaning in types alone, so it can serve as the name of
 * a value.
 */
const any = ['morning', 'noon', 'golden', 'dawn', 'sunset', 'dusk', 'night'] as const
const soft = ['mist', 'dawn', 'morning', 'golden', 'sunset', 'noon'] as const

/** What also stands for a trip of which nothing is known. Covers are chosen from it by their number: another one here would change them all. */
const anywhere = {
  mountains: { draw: nature.mountains, hours: soft, cold: true },
  cloudSea: { draw: nature.cloudSea, hours: soft, cold: true },
  pillars: { draw: nature.pillars, hours: soft, cold: true },
  snow: { draw: nature.snowMountain, hours: ['morning', 'noon', 'golden', 'dawn', 'sunset', 'night'], cold: true },
  karst: { draw: nature.karst, hours: soft },
  desert: { draw: nature.desert, hours: ['golden', 'sunset', 'noon', 'dusk', 'dawn'] },
  grassland: { draw: nature.grassland, hours: day },
  terraces: { draw: nature.terraces, hours: soft },
  waterfall: { draw: nature.waterfall, hours: ['morning', 'mist', 'noon', 'golden'] },
  bamboo: { draw: nature.bamboo, hours: ['morning', 'noon', 'golden', 'mist'] },
  park: { draw: nature.park, hours: day, cold: true },
  beach: { draw: shore.beach, hours: ['noon', 'morning', 'golden', 'sunset', 'dusk', 'dawn'] },
  beachFromAbove: { draw: shore.beachFromAbove, hours: ['noon'] },
  lighthouse: { draw: shore.lighthouse, hours: any },
  island: { draw: shore.island, hours: ['noon', 'morning', 'golden', 'sunset', 'dawn'] },
  lake: { draw: shore.lake, hours: soft, cold: true },
  wetland: { draw: shore.wetland, hours: soft },
  shopfronts: { draw: town.shopfronts, hours: any },
  street: { draw: town.street, hours: any },
  canal: { draw: town.canal, hours: any },
  village: { draw: town.village, hours: soft, cold: true },
  highTown: { draw: town.highTown, hours: any },
  temple: { draw: temples.temple, hours: soft, cold: true },
  mountainTemple: { draw: temples.mountainTemple, hours: soft, cold: true },
  templeWall: { draw: temples.templeWall, hours: day, cold: true },
  pagoda: { draw: temples.pagoda, hours: any, cold: true },
  palace: { draw: palaces.palace, hours: any, cold: true },
  moat: { draw: palaces.moat, hours: any, cold: true },
  roundHall: { draw: palaces.roundHall, hours: any, cold: true },
  gate: { draw: palaces.gate, hours: any },
  greatWall: { draw: stone.greatWall, hours: soft, cold: true },
  garden: { draw: gardens.garden, hours: soft },
  moonGate: { draw: gardens.moonGate, hours: soft },
  fortress: { draw: stone.fortress, hours: any },
  grotto: { draw: stone.grotto, hours: ['golden', 'noon', 'morning', 'sunset', 'dusk'] },
  nightMarket: { draw: town.nightMarket, hours: ['night', 'dusk'] },
  skyline: { draw: art => city.skyline(art), hours: evening },
  pearl: { draw: art => city.skyline(art, 'pearl'), hours: evening },
  waist: { draw: art => city.skyline(art, 'waist'), hours: evening },
  overlook: { draw: art => city.overlook(art), hours: any },
  themePark: { draw: fun.themePark, hours: any },
  station: { draw: travel.station, hours: any },
  railway: { draw: travel.railway, hours: any, cold: true },
  airport: { draw: travel.airport, hours: ['golden', 'sunset', 'dawn', 'morning', 'dusk'] },
  aboveClouds: { draw: travel.aboveClouds, hours: ['dawn', 'morning', 'golden', 'sunset', 'noon', 'dusk'] },
  cabinWindow: { draw: travel.cabinWindow, hours: ['dawn', 'golden', 'sunset', 'noon', 'dusk'] },
  museum: { draw: museum, hours: any },
  bridge: { draw: city.bridge, hours: any },
  church: { draw: art => domes.dome(art, 'church'), hours: day, cold: true },
  mosque: { draw: art => domes.dome(art, 'mosque'), hours: any },
  onion: { draw: art => domes.dome(art, 'onion'), hours: any, cold: true },
  cableCar: { draw: travel.cableCar, hours: soft, cold: true },
  panda: { draw: art => fun.zoo(art, 'panda'), hours: ['morning', 'noon', 'golden'] },
  giraffe: { draw: art => fun.zoo(art, 'giraffe'), hours: ['morning', 'noon', 'golden'] },
  aquarium: { draw: fun.aquarium, hours: ['noon'] },
  square: { draw: city.square, hours: any },
} as const satisfies Record<string, Scene>

/**
 * Scenes added here can be asked for by name but stay out of the general pool above. The spread
 * comes first, so the pool's names lead in the order of keys, and a name repeated below would
 * replace the pool's entry. The check with satisfies tests each entry against Scene, yet keeps the
 * exact names, which a plain Record<string, Scene> annotation would lose.
 */
export const scenes = {
  ...anywhere,
  ridges: { draw: wild.ridges, hours: soft },
  wildLake: { draw: art => wild.wildLake(art), hours: soft, cold: true },
  highLake: { draw: art => wild.wildLake(art, true), hours: ['noon', 'morning', 'golden', 'dawn'] },
  coast: { draw: wild.coast, hours: ['noon', 'morning', 'golden', 'dawn', 'sunset'] },
  townLake: { draw: art => shore.lake(art, true), hours: soft, cold: true },
  river: { draw: wild.river, hours: soft, cold: true },
  cave: { draw: stone.cave, hours: ['night'] },
  ruins: { draw: stone.ruins, hours: day },
  stele: { draw: stone.stele, hours: ['morning', 'noon', 'golden', 'mist'] },
  stoneBridge: { draw: town.stoneBridge, hours: soft },
  manor: { draw: town.manor, hours: any, cold: true },
  hotSpring: { draw: gardens.hotSpring, hours: ['morning', 'golden', 'dusk', 'mist'], cold: true },
  stage: { draw: fun.stage, hours: ['night'] },
} as const satisfies Record<string, Scene>

/**
 * The union of all names in the table. Renaming a key makes each typed use of the old name fail to
 * compile.
 */
export type SceneKind = keyof typeof scenes

/**
 * Object.keys is typed as string[], hence the cast. The names come in the order they are written,
 * the general pool first.
 */
export const sceneKinds = Object.keys(scenes) as SceneKind[]
/**
 * The cast holds because the full table spreads in all of this one, so each name here is also a
 * SceneKind.
 */
export const kindsAnywhere = Object.keys(anywhere) as SceneKind[]
/**
 * The test for a string comes first, since hasOwn turns its key into one and would accept ['lake']
 * as 'lake'. Looking at own keys alone turns down inherited names such as 'toString', which the in
 * operator would let through.
 */
export const isSceneKind = (kind: unknown): kind is SceneKind => typeof kind === 'string' && Object.hasOwn(scenes, kind)
