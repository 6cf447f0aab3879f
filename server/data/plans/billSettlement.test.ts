/*
 * Checks the reckoning of debts between travellers, from single expenses up to the sums shown to a
 * user. Small helpers turn letters into ids and cents into the input of relationsOf, and
 * `balances` boils the result down to one figure per person. Fixed cases come first, then the
 * amounts in yuan, then random books that have to add up to zero.
 */
import type { GivenMoney, SharedExpenses } from './billSettlement'
import { expect, it } from 'vitest'
import { openOf, relationsOf, sumRelations, toAmounts } from './billSettlement'

const people = ['A', 'B', 'C', 'D']
/**
 * A is 1 and D is 4; a name that isn't in `people` would become 0.
 */
const idOf = (name: string) => people.indexOf(name) + 1

/** In cents: who paid how much, and for whom. */
function paid(payer: string, price: number, sharers: string): SharedExpenses {
  // Each letter is one sharer. 10000 for three gives 3333 each, and the cent left over is in
  // nobody's share. No sharers would mean a division by zero.
  return { payerId: idOf(payer), sharers: [...sharers].map(idOf), share: Math.floor(price / sharers.length) }
}
const gave = (payer: string, receiver: string, price: number, waiting = 0): GivenMoney => ({ payerId: idOf(payer), receiverId: idOf(receiver), price, waiting })

function balances(shared: SharedExpenses[], transfers: GivenMoney[]): number[] {
  // Reckons each person from his own side, so a debt has to come out alike for both. Above zero he
  // is owed money.
  return people.map(name => [...relationsOf(idOf(name), shared, transfers).values()].reduce((sum, relation) => sum + openOf(relation), 0))
}

/**
 * The shares are 3333 and 1250, with a cent left over each time.
 */
const threeFriends = [paid('A', 10000, 'ABC'), paid('B', 2501, 'AC')]

// In the last case A gets 2083 from B and 1333 from C, together 3416. B owes A 2083 and gets 1250
// from C: -833. C owes 1333 and 1250: -2583.
it.each([
  ['a payer who takes part bears the cent that is left', [paid('A', 10000, 'ABC')], [], [6666, -3333, -3333, 0]],
  ['a payer who takes no part bears it too', [paid('A', 100, 'BCD')], [], [99, -33, -33, -33]],
  ['an expense for oneself', [paid('A', 500, 'A')], [], [0, 0, 0, 0]],
  ['an expense of less than a cent each', [paid('A', 2, 'ABC')], [], [0, 0, 0, 0]],
  ['debts in both directions', [paid('A', 3000, 'AB'), paid('B', 1000, 'AB')], [], [1000, -1000, 0, 0]],
  ['a debt that is paid', [paid('A', 3000, 'AB')], [gave('B', 'A', 1500)], [0, 0, 0, 0]],
  ['more given than was owed', [paid('A', 3000, 'AB')], [gave('B', 'A', 2000)], [-500, 500, 0, 0]],
  ['three friends and a part payment', threeFriends, [gave('C', 'A', 2000)], [3416, -833, -2583, 0]],
])('%s', (_, shared, transfers, expected) => expect(balances(shared, transfers)).toEqual(expected))

it('tells each pair what is open between them, and sums it up', () => {
  const relations = relationsOf(idOf('A'), threeFriends, [gave('C', 'A', 2000)])
  expect(toAmounts(relations.get(idOf('B'))!)).toEqual({ need_give_you: 33.33, you_need_give: 12.5, aaInfo: { needGetMoney: 20.83, needPayMoney: 0, finishGetMoney: 0, finishPayMoney: 0, waitingMoney: 0 } })
  expect(toAmounts(relations.get(idOf('C'))!).aaInfo).toEqual({ needGetMoney: 13.33, needPayMoney: 0, finishGetMoney: 20, finishPayMoney: 0, waitingMoney: 0 })
  expect(sumRelations([...relations.values()])).toEqual({ getAAMoneyAll: 66.66, myPayAll: 66.66, payAAMoneyAll: 12.5, notGetMoney: 34.16, notPayMonet: 0, finishGetMoney: 20, finishPayAAMoneyAll: 0, waitingMoney: 0, claimedMoney: 0 })

  // Money that still waits leaves the debt as it is: 3333 and 1250 stay open, 45.83 in yuan.
  const ofC = relationsOf(idOf('C'), threeFriends, [gave('C', 'A', 0, 2000)])
  expect(sumRelations([...ofC.values()])).toMatchObject({ notPayMonet: 45.83, waitingMoney: 20 })
})

it('leaves nothing over, whoever paid what for whom', () => {
  // A fixed seed gives the same books in each run, so a failure can be repeated.
  let seed = 7
  const random = (below: number) => (seed = seed * 48271 % 2147483647) % below
  const somebody = () => people[random(people.length)]!
  for (let round = 0; round < 200; round++) {
    const shared = Array.from({ length: random(20) }, () => paid(somebody(), 1 + random(99999), people.filter(() => random(2)).join('') || 'A'))
    // A transfer to oneself would count as received but never as given, and the sum would miss
    // zero.
    const transfers = Array.from({ length: random(5) }, () => gave(somebody(), somebody(), 1 + random(9999))).filter(({ payerId, receiverId }) => payerId !== receiverId)
    expect(balances(shared, transfers).reduce((sum, balance) => sum + balance)).toBe(0)
  }
})
