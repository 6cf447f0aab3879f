/*
 * Joins the trips of six regions into one list, with `minnan` first and `south` last.
 */
import type { Trip } from '../guide'
import { central } from './central'
import { jiangnan } from './jiangnan'
import { minnan } from './minnan'
import { north } from './north'
import { south } from './south'
import { southwest } from './southwest'

export const trips: Trip[] = [...minnan, ...jiangnan, ...southwest, ...north, ...central, ...south]
