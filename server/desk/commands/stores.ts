/*
 * Lists the unverified shops, or sets or takes back the mark of one. Without a verdict it only
 * reads.
 */
import type { Command } from '../command'
import { unverifiedStores, verifyStore } from '../../data/places/stores'
import { numberOf, table } from '../command'

export const storesCommand: Command = {
  usage: {
    'stores': 'lists the shops that users handed in and nobody has verified',
    'stores verify 7': 'marks shop 7, any of them, as a verified one',
    'stores doubt 7': 'takes that mark back',
  },
  async run({ db }, verdict, id) {
    if (!verdict)
      return table((await unverifiedStores(db)).map(row => [row.id, row.name, row.realname, row.phone, row.city, row.district, row.address]), 'No shops are waiting.')
    if ((verdict !== 'verify' && verdict !== 'doubt') || !numberOf(id))
      return undefined
    // Both verdicts are one call: "stores doubt 7" passes false for shop 7, and a false answer
    // means that there is no such shop.
    return await verifyStore(db, numberOf(id), verdict === 'verify') ? `Shop ${id}: done.` : `There is no shop ${id}.`
  },
}
