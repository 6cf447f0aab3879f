/*
 * Lists the open car orders, or changes the state, driver or route of one, as the first word says.
 * Without a change or a usable number it answers undefined.
 */
import type { Command } from '../command'
import { changeCarOrder, openCarOrders } from '../../data/journeys/cars'
import { numberOf, table } from '../command'

/**
 * Keep these in the order of their numbers: the list finds the word by position, so state 2 is
 * "waiting".
 */
const states = { unpaid: 0, route: 1, waiting: 2, driving: 3, done: 4 } as const

export const carsCommand: Command = {
  usage: {
    'cars': 'lists the cars that users have asked for',
    'cars waiting 7': 'how far order 7 is: unpaid, route, waiting, driving or done',
    'cars driver 7 陈师傅': 'names its driver; "cars way 7 …" its route',
  },
  async run({ db }, deed, id, ...words) {
    if (!deed)
      return table((await openCarOrders(db)).map(row => [row.id, Object.keys(states)[row.state]!, row.day, row.car, row.name, row.phone, row.driver, row.route]), 'No cars are wanted.')
    const text = words.join(' ')
    // "cars driver 7" without a name makes no change, so nothing is overwritten with an empty
    // text.
    const change = deed in states ? { state: states[deed as keyof typeof states] } : text && deed === 'driver' ? { driver: text } : text && deed === 'way' ? { route: text } : undefined
    return change && numberOf(id) ? (await changeCarOrder(db, numberOf(id), change) ? `Car order ${id}: done.` : `There is no car order ${id}.`) : undefined
  },
}
