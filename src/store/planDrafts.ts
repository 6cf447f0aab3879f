import type { DayStructure, PlanRecord } from '@contract/records/plan'
import { bigStorage } from '@/kit'

/** What a plan is beside its days. */
export type PlanHead = Omit<PlanRecord, 'id' | 'day' | 'plan_json'>

/** What was changed in an editor and isn't on the server yet. */
export interface PlanDraft {
  /** -1 for a plan that was never saved. */
  id: number
  /** Names the editing, at the server too. */
  key: string
  /** The changed fields alone: others may have been changed by somebody else meanwhile. */
  head: Partial<PlanHead>
  /** Absent while no day was changed. */
  days?: DayStructure[]
  /** Of the stored days that these were made from. */
  version?: number
  /** Unix seconds. */
  time: number
}

type DraftName = `plan-draft:${string}`

declare module '@/kit/storage/keys' {
  interface BigStored {
    [name: DraftName]: PlanDraft
  }
}

/** What an account has left unsaved on this phone; the next user never meets it. */
export function draftsOf(user: number) {
  const all = `plan-draft:${user}:` as const
  const nameOf = ({ id, key }: Pick<PlanDraft, 'id' | 'key'>): DraftName => `${all}${id > 0 ? id : key}`

  return {
    /** The draft of a plan, or of a new one by its editing's key. */
    read: async (plan: Pick<PlanDraft, 'id' | 'key'>): Promise<PlanDraft | undefined> => await bigStorage.get(nameOf(plan)) || undefined,
    /** Whether the phone has kept it. */
    write: (draft: PlanDraft): Promise<boolean> => bigStorage.set(nameOf(draft), draft),
    remove: (plan: Pick<PlanDraft, 'id' | 'key'>) => bigStorage.remove(nameOf(plan)),
    /** The latest first. */
    async list(): Promise<PlanDraft[]> {
      const names = (await bigStorage.keys()).filter((name): name is DraftName => name.startsWith(all))
      const drafts = await Promise.all(names.map(name => bigStorage.get(name)))
      return drafts.filter(draft => draft !== '').sort((a, b) => b.time - a.time)
    },
  }
}
