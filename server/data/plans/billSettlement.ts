import type { AaRelation, AaSummary } from '@contract/calls/plan/billTransfers'

// Everything here is reckoned in whole cents: yuan with decimals would not add up to zero.

/** Expenses that one person paid for the same people: what each of these bears of them, all together. */
export interface SharedExpenses { payerId: number, sharers: number[], share: number }

/** What one traveller gave another, as far as it counts. */
export interface GivenMoney { payerId: number, receiverId: number, price: number, /** The receiver hasn't said yet whether it came. */ waiting: number }

/** How somebody stands with one of the others. */
export interface Relation {
  /** What he paid for the other, and the other for him. */
  lent: number
  borrowed: number
  /** What the other gave him, and he the other. */
  received: number
  given: number
  /** What he says he gave, until the other confirms it. */
  waiting: number
  /** What the other says he gave, until he confirms it himself. */
  claimed: number
}

export const nothing: Relation = { lent: 0, borrowed: 0, received: 0, given: 0, waiting: 0, claimed: 0 }

/** Somebody's relations to all with whom he has shared or settled anything, by their ids. */
export function relationsOf(me: number, shared: SharedExpenses[], transfers: GivenMoney[]): Map<number, Relation> {
  const relations = new Map<number, Relation>()
  function add(other: number, column: keyof Relation, cents: number) {
    const relation = relations.get(other) ?? { ...nothing }
    relation[column] += cents
    relations.set(other, relation)
  }
  for (const { payerId, sharers, share } of shared) {
    if (payerId === me)
      sharers.filter(id => id !== me).forEach(id => add(id, 'lent', share))
    else if (sharers.includes(me))
      add(payerId, 'borrowed', share)
  }
  for (const { payerId, receiverId, price, waiting } of transfers) {
    if (receiverId === me) {
      add(payerId, 'received', price)
      add(payerId, 'claimed', waiting)
    }
    else if (payerId === me) {
      add(receiverId, 'given', price)
      add(receiverId, 'waiting', waiting)
    }
  }
  return relations
}

/** What is open between two: above zero the other has to pay. Debts in both directions cancel out, or nobody could ever settle them. */
export function openOf({ lent, borrowed, received, given }: Relation): number {
  return lent - borrowed - received + given
}

const yuan = (cents: number) => cents / 100

export function toAmounts(relation: Relation): Pick<AaRelation, 'need_give_you' | 'you_need_give' | 'aaInfo'> {
  const open = openOf(relation)
  return {
    need_give_you: yuan(relation.lent),
    you_need_give: yuan(relation.borrowed),
    aaInfo: {
      needGetMoney: yuan(Math.max(0, open)),
      needPayMoney: yuan(Math.max(0, -open)),
      finishGetMoney: yuan(relation.received),
      finishPayMoney: yuan(relation.given),
      waitingMoney: yuan(relation.waiting),
    },
  }
}

/** Each figure is the sum of its column. */
export function sumRelations(relations: Relation[]): AaSummary {
  const sum = (column: (relation: Relation) => number) => yuan(relations.reduce((total, relation) => total + column(relation), 0))
  const lent = sum(({ lent }) => lent)
  return {
    getAAMoneyAll: lent,
    payAAMoneyAll: sum(({ borrowed }) => borrowed),
    myPayAll: lent,
    notPayMonet: sum(relation => Math.max(0, -openOf(relation))),
    notGetMoney: sum(relation => Math.max(0, openOf(relation))),
    finishPayAAMoneyAll: sum(({ given }) => given),
    finishGetMoney: sum(({ received }) => received),
    waitingMoney: sum(({ waiting }) => waiting),
    claimedMoney: sum(({ claimed }) => claimed),
  }
}
