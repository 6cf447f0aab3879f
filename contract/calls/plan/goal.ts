/*
 * Declares the calls that read, store and remove checklist templates. A stored one needs a trimmed
 * title and 1 to 500 entries, so an empty list is refused.
 */
import type { InventoryEntry } from '../../records/plan'
import { z } from 'zod'
import { call, id, page, search } from '../../call'

/**
 * Entries are bare strings, while editData takes objects with `name` and `isOk`: a preset must be
 * converted before it can be kept.
 */
export interface PresetList { name: string, data_json: string[] }
export interface ListTemplate { id: number, name: string, data_json: InventoryEntry[] }

/** Checklists to begin with: some for everybody, and those that a user has kept. */
export const planGoalCalls = {
  'plan/Goal getSysList': call({}).answers<PresetList[]>(),
  'plan/Goal getList': call({ page, search }).answers<ListTemplate[]>(),
  'plan/Goal editData': call({
    model: z.object({
      name: z.string().trim().min(1, '请填写标题').max(100),
      data_json: z.array(z.object({ name: z.string().max(500), isOk: z.boolean() })).min(1, '请先添加待办事项').max(500),
    }),
  }).answers<number>(),
  'plan/Goal removeData': call({ id }).answers<boolean>(),
}
