import type { Person } from '@contract/records/user'
import { storage } from '@/kit'
import { api } from '@/utils/core/fun'

declare module '@/kit/storage/keys' {
  interface Stored {
    /** Who travels in the trips that were opened last, for moments without a line. */
    travellers: { planId: number, people: Person[] }[]
  }
}

const MOST_PLANS = 5

export const knownTravellers = (planId: number): Person[] => (storage.get('travellers') || []).find(trip => trip.planId === planId)?.people ?? []

export function keepTravellers(planId: number, people: Person[]) {
  const trips = (storage.get('travellers') || []).filter(trip => trip.planId !== planId)
  storage.set('travellers', [{ planId, people }, ...trips].slice(0, MOST_PLANS))
}

/** Expenses are written down where there is no line, also by who has never opened their form before. */
export async function meetTravellers(planId: number) {
  const reply = await api.ownPost('plan/Friend', 'getPlanUserList', { plan_id: planId })
  if (reply.code === 1)
    keepTravellers(planId, reply.data.map(({ userInfo }) => userInfo))
}
