import type { Random } from './random'
import { mix } from './colour'

/** The hour and the weather: everything in a picture takes its colours through them. */
export interface Light {
  /** From the zenith down to the horizon. */
  sky: readonly [string, string, string]
  sun: string
  /** What far things fade into. */
  haze: string
  /** What things in shadow, and the nearest ones, turn to. */
  shade: string
  /** How much of the shade lies on everything. */
  dim: number
  night: boolean
}

export const lights = {
  dawn: { sky: ['#8fb0dc', '#f2c9c4', '#fff0d4'], sun: '#fff6df', haze: '#f3d3cb', shade: '#4a4f80', dim: 0.16, night: false },
  morning: { sky: ['#62b3e4', '#abdcf0', '#f3faee'], sun: '#fffdf0', haze: '#d3ebee', shade: '#1f5a74', dim: 0.04, night: false },
  noon: { sky: ['#3f97e0', '#86c8f3', '#e4f5fa'], sun: '#ffffff', haze: '#c4e3f2', shade: '#1d4a7a', dim: 0, night: false },
  golden: { sky: ['#efb795', '#fbd8a8', '#fff5d8'], sun: '#fffbe0', haze: '#fadcaa', shade: '#6a4052', dim: 0.14, night: false },
  sunset: { sky: ['#6a5aa6', '#e98a90', '#ffd09a'], sun: '#fff0c4', haze: '#f2a98f', shade: '#3b2a5c', dim: 0.3, night: false },
  dusk: { sky: ['#27356c', '#7c68a8', '#f7b5a2'], sun: '#ffe6cc', haze: '#a88bb6', shade: '#20224e', dim: 0.4, night: true },
  night: { sky: ['#0e1a40', '#213a70', '#5379ad'], sun: '#fdf6dc', haze: '#4a6da3', shade: '#0c1638', dim: 0.54, night: true },
  mist: { sky: ['#b4cbd0', '#dbe7e2', '#f7f5ea'], sun: '#fffdf4', haze: '#e6eee8', shade: '#35606a', dim: 0.12, night: false },
} as const satisfies Record<string, Light>

export type Hour = keyof typeof lights

/** What grows, by the time of the year. */
export interface Season {
  leaf: string
  grass: string
  bloom: string
  snow: boolean
}

const spring: Season = { leaf: '#6fb36b', grass: '#9ccb74', bloom: '#ffb9cb', snow: false }
const summer: Season = { leaf: '#3f9a6c', grass: '#79bd6a', bloom: '#fff2c9', snow: false }
const autumn: Season = { leaf: '#e08a45', grass: '#d9b560', bloom: '#f4603f', snow: false }
const winter: Season = { leaf: '#6f9aa3', grass: '#e9f1f5', bloom: '#ffffff', snow: true }

export function seasonFor(random: Random, cold: boolean): Season {
  return random.pick(cold ? [spring, summer, autumn, winter] : [spring, summer, summer, autumn])
}

/** A thing's own colour as it looks in this light, `distance` from 0 (near) to 1 (lost in the haze). */
export function seen(light: Light, colour: string, distance: number) {
  return mix(mix(colour, light.shade, light.dim), light.haze, distance)
}

/** Lit windows in the evening. */
export const lamp = '#ffd27a'
