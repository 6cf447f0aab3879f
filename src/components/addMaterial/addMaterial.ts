import type { PlanItemRecord } from '@contract/records/plan'
import { api } from '@/utils/core/fun'

/** Where materials lie: in a group of the user's own library ("0" is the one that everybody has), or with a plan. */
export interface Library {
  groupId?: string
  planId?: string
}

/** Stores an item in a library: under its `key` once, however often it is sent. `tip` tells the user of a refusal. */
export function addMaterial({ groupId, planId }: Library, components_json: Partial<PlanItemRecord>, { tip, key }: { tip?: boolean, key?: string } = {}) {
  const material = { components_type: components_json.type!, components_json, key }
  return groupId !== undefined
    ? api.loginPost('plan/material/Oneself', 'addData', { group_id: groupId, ...material }, tip)
    : api.loginPost('plan/material/Cache', 'addData', { plan_id: planId!, ...material }, tip)
}
