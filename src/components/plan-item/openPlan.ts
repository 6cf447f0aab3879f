import { push } from '@/kit'

let tapped = { id: 0, image: '' }

/** Opens a plan from its card, whose cover stands there until the plan has come. */
export function openPlan(plan: { id: number, image: string }) {
  tapped = plan
  return push(`/pages/travels/info?id=${plan.id}`)
}

export const tappedCover = (id: number | string) => tapped.id === Number(id) ? tapped.image : ''
